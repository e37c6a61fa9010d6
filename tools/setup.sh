# Sourced by ./play, ./test and ./bench: makes sure that the .NET SDK and the few system libraries are there.
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 MSBUILDDISABLENODEREUSE=1

if ! command -v dotnet >/dev/null; then
  echo "Fieldmark needs the .NET 10 SDK: https://dotnet.microsoft.com/download" >&2
  exit 1
fi

# On Debian and its relatives the missing packages can be named and installed; elsewhere a desktop has them.
if command -v dpkg-query >/dev/null; then
  missing=()
  for package in libegl1 libgl1 libgl1-mesa-dri libfontconfig1 "$@"; do
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
  done
  ls /usr/lib/*/libicuuc.so.* >/dev/null 2>&1 || missing+=("$(apt-cache search --names-only '^libicu[0-9]+$' | cut -d' ' -f1 | sort | tail -n 1)")
  if [ ${#missing[@]} -gt 0 ]; then
    install="apt-get install -y --no-install-recommends ${missing[*]}"
    if [ "$(id -u)" = 0 ]; then
      { apt-get update && DEBIAN_FRONTEND=noninteractive $install; } >&2 || exit 1
    elif sudo -n true 2>/dev/null; then
      { sudo apt-get update && sudo DEBIAN_FRONTEND=noninteractive $install; } >&2 || exit 1
    else
      echo "Some system packages are missing. Please run: sudo $install" >&2
      exit 1
    fi
  fi
fi

# Everything that opens a window without a screen needs a private runtime folder.
if [ -z "${XDG_RUNTIME_DIR:-}" ] || [ ! -w "$XDG_RUNTIME_DIR" ]; then
  XDG_RUNTIME_DIR=$(mktemp -d)
  export XDG_RUNTIME_DIR
fi
