#!/bin/sh
# Runs a Windows program without a screen: wine.sh PROGRAM.exe ARGUMENTS...   (ctest uses it too)
# With random addresses Wine's heap lies on a page that it needs once in some thousand starts, and it ends without a word.
# Containers may forbid fixed ones.
[ -n "${TREMLOX_FIXED_ADDRESSES:-}" ] || ! setarch -R true 2> /dev/null || TREMLOX_FIXED_ADDRESSES=1 exec setarch -R "$0" "$@"
here=$(cd "$(dirname "$0")/.." && pwd)
export WINEPREFIX="$here/.deps/wine" WINEDEBUG="${WINEDEBUG:--all}" WINEDLLOVERRIDES="mscoree,mshtml,winemenubuilder.exe="
[ -e "$WINEPREFIX/ready" ] || { mkdir -p "$WINEPREFIX"; (flock 9; [ -e "$WINEPREFIX/ready" ] || {
  wineboot -i
  wine reg add 'HKCU\Software\Wine\X11 Driver' /v Managed /d N /f                      # or each closing window waits 2 s for a window manager
  wine reg add 'HKCU\Software\Wine\WineDbg' /v ShowCrashDialog /t REG_DWORD /d 0 /f    # or a crash waits for a click instead of ending
  wineserver -w
  for f in "$WINEPREFIX"/drive_c/users/*/*; do [ -L "$f" ] && rm "$f" && mkdir "$f"; done   # Documents etc. were links into the real home
  touch "$WINEPREFIX/ready"; }) 9> "$WINEPREFIX/lock" > /dev/null 2>&1; }
[ -n "$DISPLAY" ] || exec xvfb-run -a "$0" "$@"
wine cmd /c exit > /dev/null 2>&1 < /dev/null   # starts Wine's services: with a display, or windows stay empty
[ ! -t 1 ] || exec wine "$@"
# Not into the caller's pipe: a service that the program starts would keep it open until Wine's last program ends
output=$(mktemp)
wine "$@" > "$output" 2>&1
result=$?
cat "$output"; rm "$output"
exit $result
