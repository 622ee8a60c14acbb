#!/bin/sh
# Lists each line that is not formatted as .clang-format says; `tools/format.sh -i` formats all files
cd "$(dirname "$0")/.."
[ "${1:-}" = -i ] || set -- --dry-run --Werror
git ls-files -z '*.cpp' '*.h' | xargs -0 -r -P "$(nproc)" -n 20 clang-format "$@"
