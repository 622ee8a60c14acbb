#!/bin/sh
# Static Windows libraries from Debian source packages, into .deps/windows
set -eu
cd "$(dirname "$0")/.."
root=$PWD prefix=$PWD/.deps/windows work=$PWD/.deps/work host=x86_64-w64-mingw32
cmp -s tools/windows-deps.sh "$prefix/stamp" && exit   # this very script has made them
echo "Building the libraries for Windows"
mkdir -p "$prefix/include" "$prefix/lib/cmake" "$work/src" "$work/apt/lists/partial" "$work/apt/cache/archives/partial"
cd "$work"
# An apt configuration of its own: the machine's lists stay as they are, and root is not needed
apt-get indextargets 'Created-By: Packages' 'Origin: Debian' --format 'deb-src $(REPO_URI) $(RELEASE) $(COMPONENT)' | sort -u > apt/sources
release=$(apt-get indextargets 'Label: Debian' --format '$(CODENAME)' | sort | head -1)
printf '%s\n' "Dir::Etc::sourcelist \"$work/apt/sources\";" 'Dir::Etc::sourceparts "-";' 'APT::Sandbox::User "";' \
  "Dir::State::lists \"$work/apt/lists\";" "Dir::Cache \"$work/apt/cache\";" > apt/conf
(cd src && export APT_CONFIG="$work/apt/conf" && apt-get update && for p in libpng1.6 libjpeg-turbo flac sqlite3 musl; do
  # a mirror may lack the sources of the security suite: then the last point release's
  ls -d $p-*/ || apt-get source $p || apt-get source $p/$release || exit; done) > apt.log 2>&1 || { tail apt.log; exit 1; }
lib() { # SOURCE TARGET CMAKE-OPTIONS...
  src=$1 target=$2; shift 2; b=b-$(basename "$src")
  { cmake -S "$src" -B "$b" -G Ninja -DCMAKE_BUILD_TYPE=Release -DCMAKE_TOOLCHAIN_FILE="$root/cmake/windows.cmake" \
    -DCMAKE_INSTALL_PREFIX="$prefix" -DBUILD_SHARED_LIBS=OFF "$@" && cmake --build "$b" --target "$target"; } > "$b.log" 2>&1 || { tail -40 "$b.log"; exit 1; }
}
# zlib: the static library alone, or CMake prefers the DLL's
cp $(dpkg -L libz-mingw-w64-dev | grep "/$host/.*\.h$") "$prefix/include"; cp $(dpkg -L libz-mingw-w64-dev | grep "/$host/lib/libz\.a$") "$prefix/lib"
(mkdir -p b-sqlite && cd b-sqlite && make -f ../src/sqlite3-*/Makefile.linux-gcc TOP="$(echo ../src/sqlite3-*)" sqlite3.c > log 2>&1 &&
  cp sqlite3.h "$prefix/include" && $host-gcc-posix -O2 -DSQLITE_ENABLE_FTS5 -c sqlite3.c && $host-ar rcs "$prefix/lib/libsqlite3.a" sqlite3.o) & sqlite=$!
lib src/libpng1.6-* install -DPNG_SHARED=OFF -DPNG_TESTS=OFF
lib src/libjpeg-turbo-* jpeg-static -DENABLE_SHARED=OFF -DWITH_TURBOJPEG=OFF -DWITH_SIMD=OFF
(cd src/libjpeg-turbo-* && cp jpeglib.h jpegint.h jmorecfg.h jerror.h "$prefix/include"); cp b-libjpeg-turbo-*/libjpeg.a "$prefix/lib"
# JUCE includes jpeglib.h inside a namespace and needs a `boolean` there, whatever the Windows headers have declared before
sed '/__RPCNDR_H__/d; /^typedef unsigned char boolean;/{n;d}' b-libjpeg-turbo-*/jconfig.h > "$prefix/include/jconfig.h"
lib src/flac-* install -DWITH_OGG=OFF -DBUILD_CXXLIBS=OFF -DBUILD_PROGRAMS=OFF -DBUILD_EXAMPLES=OFF -DBUILD_TESTING=OFF -DBUILD_DOCS=OFF \
  -DINSTALL_MANPAGES=OFF -DWITH_STACK_PROTECTOR=OFF -DWITH_FORTIFY_SOURCE=OFF
lib "$(dpkg -L googletest | grep '/src/googletest$')" install
# MinGW's sin, exp, log and pow are slow x87 code: musl's instead
(mkdir -p b-math && cd b-math && m=$(echo ../src/musl-*) && cp $m/arch/generic/fp_arch.h . &&
  printf '#define __LITTLE_ENDIAN 1234\n#define __BIG_ENDIAN 4321\n#define __BYTE_ORDER 1234\n' > endian.h &&
  printf '#include <stdint.h>\n#include <math.h>\n#define hidden\n#define weak __attribute__((weak))\n' > features.h &&
  $host-gcc-posix -O2 -std=c99 -ffp-contract=off -fno-builtin -D_GNU_SOURCE -include ./features.h -I. -I$m/src/internal -c $m/src/math/__*.c $m/src/math/*_data.c \
  $(for f in sin cos tan asin acos atan atan2 sinh cosh tanh exp exp2 expm1 log log2 log10 log1p pow cbrt hypot; do echo $m/src/math/$f.c $m/src/math/${f}f.c; done) &&
  rm -f __fpclassify* __signbit* && $host-ar rcs "$prefix/lib/libfastmath.a" *.o)
ln -sfn "$(dirname "$(dpkg -L juce-modules-source | grep 'JUCEConfig.cmake$')")" "$prefix/lib/cmake/JUCE"   # where find_package looks
"$root/tools/wine.sh" cmd /c exit   # makes Wine's folder
wait $sqlite; cp "$root/tools/windows-deps.sh" "$prefix/stamp"
