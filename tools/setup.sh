# Sourced by ./play and ./check: installs what is missing on Debian 12, and builds.

set -o pipefail

play_packages=(g++ cmake ninja-build pkg-config ccache ca-certificates libphysfs-dev libcurl4-openssl-dev libsdl2-dev
  libgles-dev libegl-dev libgl1-mesa-dri libglm-dev libimgui-dev libbullet-dev librecast-dev libopenal-dev libstb-dev
  libboost1.81-dev nlohmann-json3-dev libpugixml-dev libsqlite3-dev zlib1g-dev libzip-dev libfmt-dev fonts-roboto
  fonts-font-awesome libnotify-bin)
check_packages=(libgtest-dev libbenchmark-dev libcpp-httplib-dev clang-format)

install_missing() {
  local installed missing=() package as_root=() log
  command -v apt-get >/dev/null || { echo "This is no Debian 12: install by hand what the build misses." >&2; return; }
  installed=$(dpkg-query -W -f='${db:Status-Status} ${Package}\n' "$@" 2>/dev/null)
  for package in "$@"; do
    grep -qxF "installed $package" <<<"$installed" || missing+=("$package")
  done
  [ ${#missing[@]} -eq 0 ] && return
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null || { echo "Please install as root: apt-get install ${missing[*]}" >&2; exit 1; }
    as_root=(sudo)
  fi
  echo "Installing ${missing[*]}"
  log=$(mktemp)
  if ! { "${as_root[@]}" apt-get update -qq
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -q --no-install-recommends \
      -o DPkg::Lock::Timeout=120 -o APT::Status-Fd=1 "${missing[@]}"; } 2>&1 | tee "$log" | show_progress; then
    grep '^E: ' "$log" >&2 || tail -n 20 "$log" >&2
    echo "Installing failed. Is there a network?" >&2
    exit 1
  fi
  rm -f "$log"
}

show_progress() { # of apt-get, on one line of the terminal
  local kind percent what
  while IFS=: read -r kind _ percent what; do
    [[ -t 1 && $kind == ??status ]] && printf '\r\e[K[%d%%] %s' "${percent%.*}" "$what"
  done
  [ -t 1 ] && printf '\r\e[K'
  return 0
}

# build FOLDER "TARGETS" [cmake options, used when the folder is new]
build() {
  local folder=$1 targets=$2
  shift 2
  # A copied folder would go on building the sources it was copied from.
  local source
  source=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null)
  [ -z "$source" ] || [ "$source" -ef . ] || rm -rf "$folder"
  [ -f "$folder/build.ninja" ] || cmake -G Ninja -S . -B "$folder" "$@" >/dev/null || exit 1
  # shellcheck disable=SC2086
  (cd "$folder" && exec ninja $targets) || { echo "The build failed." >&2; exit 1; }
}
