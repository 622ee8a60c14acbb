#!/bin/sh
# Installs the Debian packages that the build and the tests need: packages.sh [windows]
# Returns at once when all are there.
set -eu
packages="clang-format cmake fonts-dejavu-core fst-dev g++ git juce-modules-source libasound2-dev
  libbenchmark-dev libcurl4-gnutls-dev libfftw3-dev libflac-dev libfreetype-dev libgl-dev
  libgtest-dev libjpeg-dev libpng-dev libsqlite3-dev libxcursor-dev libxinerama-dev libxrandr-dev
  libzita-convolver-dev ninja-build pkg-config sqlite3 xauth xvfb"
[ "${1:-}" != windows ] || packages="$packages dpkg-dev g++-mingw-w64-x86-64-posix
  libz-mingw-w64-dev make tcl wine wine64"

installed=" $(dpkg-query -W -f '${db:Status-Status}:${Package} ' $packages 2> /dev/null || true)"
missing=
for package in $packages; do
  case "$installed" in *" installed:$package "*) ;; *) missing="$missing $package" ;; esac
done
[ -n "$missing" ] || exit 0

echo "Installing Debian packages:$missing"
as_root=
if [ "$(id -u)" != 0 ]; then
  command -v sudo > /dev/null || { echo "There is no sudo here: first run, as root, $(realpath "$0") $*" >&2; exit 1; }
  as_root=sudo
fi
$as_root apt-get update -q > /dev/null
$as_root env DEBIAN_FRONTEND=noninteractive \
  apt-get install -qy --no-install-recommends $missing > /dev/null < /dev/null
