#!/bin/sh
# Makes the PNG files from their sources in tools/pictures. They are checked in, so the build needs
# neither this script nor its two programs (Debian: librsvg2-bin, imagemagick).
set -eu
cd "$(dirname "$0")/.."

# render SOURCES DESTINATION. A palette is enough for these pictures, at a fraction of the size.
render() {
  for source in "$1"/*.svg; do
    drawn=$(mktemp)
    rsvg-convert "$source" > "$drawn"
    convert "png:$drawn" -alpha off +dither -treedepth 8 -colors 256 -strip -quality 90 \
      "png8:$2/$(basename "$source" .svg).png"
    rm "$drawn"
  done
}

render tools/pictures/library assets/images
render tools/pictures/packs factory/pictures
