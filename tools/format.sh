#!/bin/sh
# Lists each line that is not formatted as .clang-format says; `tools/format.sh -i` formats all files
cd "$(dirname "$0")/.."
[ "${1:-}" = -i ] || set -- --dry-run --Werror
files=$(git ls-files '*.cpp' '*.h') || exit   # git refuses a folder that belongs to somebody else
echo "$files" | xargs -P "$(nproc)" -n 20 clang-format "$@"
