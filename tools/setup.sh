# Sourced by ./play, ./test and ./bench: makes sure that the .NET SDK and the few system libraries are there.
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 MSBUILDDISABLENODEREUSE=1

sdk=$(dotnet --list-sdks 2>/dev/null | grep '^10\.' | tail -1)
if [ -z "$sdk" ]; then
  echo "Fieldmark needs the .NET 10 SDK: https://dotnet.microsoft.com/download" >&2
  exit 1
fi
# Built programs look for .NET in the usual places only. The command may be a script that lies elsewhere, but it knows the place:
# "10.0.100 [/place/sdk]".
sdk=${sdk#*\[}
export DOTNET_ROOT=${sdk%/sdk\]}

# On Debian and its relatives the missing packages can be named and installed; elsewhere a desktop has them.
if command -v dpkg-query >/dev/null; then
  missing=()
  for package in ca-certificates libegl1 libgl1 libgl1-mesa-dri ${also_needed[@]+"${also_needed[@]}"}; do
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
  done
  # These carry their version in their name, and apt takes a pattern for it.
  ls /usr/lib/*/libicuuc.so.* >/dev/null 2>&1 || missing+=("'^libicu[0-9]+\$'")
  ls /usr/lib/*/libssl.so.* >/dev/null 2>&1 || missing+=("'^libssl[0-9]+(t64)?\$'")
  if [ ${#missing[@]} -gt 0 ]; then
    install="apt-get update && DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends ${missing[*]}"
    if [ "$(id -u)" = 0 ]; then
      sh -c "$install" >&2 || exit 1
    elif command -v sudo >/dev/null && { sudo -n true 2>/dev/null || [ -t 0 ]; }; then
      echo "Installing what is missing: ${missing[*]}" >&2
      sudo sh -c "$install" >&2 || exit 1
    else
      printf 'Some system packages are missing. Please run this once:\n\n  sudo sh -c "%s"\n\n' "${install//\$/\\\$}" >&2
      exit 1
    fi
  fi
fi

# Everything that opens a window without a screen needs a private runtime folder.
if [ -z "${XDG_RUNTIME_DIR:-}" ] || [ ! -w "$XDG_RUNTIME_DIR" ]; then
  export XDG_RUNTIME_DIR=$PWD/artifacts/runtime
  mkdir -p -m 700 "$XDG_RUNTIME_DIR"
fi

# Where the finished game lies. It is compiled ahead, which halves the time it takes to start.
game=artifacts/game/Fieldmark

# only_one NUMBER FILE: waits until nobody else in this folder does the same. It lasts until file NUMBER is closed or the script
# ends, so whatever may live longer is started without that file.
only_one() {
  mkdir -p artifacts
  eval "exec $1>artifacts/$2"
  # Systems without the tool do without it.
  command -v flock >/dev/null && ! flock -n "$1" && echo "Waiting for somebody else in this folder" >&2 && flock "$1"
  return 0
}

# build PROJECT [FOLDER...]: builds in Release unless nothing in src and these folders has changed since the last time,
# for asking the build tool alone takes seconds.
build() {
  local project=$1 stamp="artifacts/built/${1//\//-}" sources output how=build
  shift
  [ "$project" = src/Desktop ] && how="publish -p:LeaveContent=true -o $(dirname $game)"
  # The benchmarks measure such code as players get.
  [ "$project" = benchmarks ] && how="publish -p:LeaveContent=true -o artifacts/bench"
  only_one 8 build.lock
  sources=$(find src "$@" ./*.props ./*.slnx global.json \( -name obj -o -name bin \) -prune -o -type f -exec cksum {} + | sort | cksum)
  if [ "$sources" != "$(cat "$stamp" 2>/dev/null)" ]; then
    if [ -e src/Engine/obj/project.assets.json ]; then
      echo "Building" >&2
    else
      echo "The first start fetches the libraries (about 0.3 GB, once) and builds everything. That takes a minute or so." >&2
    fi
    output=$(dotnet $how "$project" -c Release -v quiet 2>&1 8>&- 9>&-) || { echo "$output" >&2; exit 1; }
    mkdir -p artifacts/built
    echo "$sources" >"$stamp"
  fi
  exec 8>&-
}
