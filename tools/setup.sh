# Sourced by ./play and ./check: installs what is missing on Debian 12, and builds.

play_packages=(g++ cmake ninja-build pkg-config ccache libphysfs-dev libcurl4-openssl-dev libsdl2-dev libgles-dev
  libegl-dev libgl1-mesa-dri libglm-dev libimgui-dev libbullet-dev librecast-dev libopenal-dev libstb-dev
  libboost1.81-dev nlohmann-json3-dev libpugixml-dev libsqlite3-dev zlib1g-dev libzip-dev libfmt-dev fonts-roboto
  fonts-font-awesome)
check_packages=(libgtest-dev libbenchmark-dev libcpp-httplib-dev clang-format)

install_missing() {
  local missing=() package
  for package in "$@"; do
    [ "$(dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null)" = installed ] || missing+=("$package")
  done
  [ ${#missing[@]} -eq 0 ] && return
  local as_root=()
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null || { echo "Please install as root: apt-get install ${missing[*]}" >&2; exit 1; }
    as_root=(sudo)
  fi
  echo "Installing ${missing[*]}"
  "${as_root[@]}" apt-get update -qq
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" \
    >/dev/null || { echo "Installing failed." >&2; exit 1; }
}

# build FOLDER "TARGETS" [cmake options, used when the folder is new]
build() {
  local folder=$1 targets=$2
  shift 2
  [ -f "$folder/build.ninja" ] || cmake -G Ninja -S . -B "$folder" "$@" >/dev/null || exit 1
  # shellcheck disable=SC2086
  ninja -C "$folder" $targets || { echo "The build failed." >&2; exit 1; }
}
