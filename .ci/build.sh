# For ./play and ./check: Build PRESET TARGET... installs what is missing and builds.

Packages=(g++ cmake ninja-build ccache pkg-config libsdl2-dev libsdl2-image-dev libsdl2-ttf-dev libbox2d-dev
          libopenal-dev libvorbis-dev nlohmann-json3-dev libgles-dev libegl1 libgl1-mesa-dri
          libdecor-0-plugin-1-cairo fonts-lxgw-wenkai libgtest-dev libgmock-dev)

Install() {
  local installed missing=() package sudo=
  installed=" $(dpkg-query -W -f='${db:Status-Status}:${Package} ' "${Packages[@]}" 2>/dev/null || true) "
  for package in "${Packages[@]}"; do
    [[ $installed == *" installed:$package "* ]] || missing+=("$package")
  done
  [ ${#missing[@]} -gt 0 ] || return 0
  echo "Installing: ${missing[*]}"
  [ "$(id -u)" = 0 ] || sudo=sudo
  { $sudo apt-get update -qq && $sudo env DEBIAN_FRONTEND=noninteractive \
      apt-get install -y -qq --no-install-recommends "${missing[@]}"; } >/dev/null || {
    echo "That failed. Who may install packages can do it with: apt-get update && apt-get install ${missing[*]}" >&2
    exit 1
  }
  rm -f build/*/CMakeCache.txt   # look for the libraries again
}

Build() {
  Install
  local cache="build/$1/CMakeCache.txt"
  # In a folder that was moved or copied it leads to the old one.
  [ "$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$cache" 2>/dev/null)" -ef . ] || rm -f "$cache"
  [ -f "$cache" ] && [ -f "build/$1/build.ninja" ] || cmake --preset "$1"
  cmake --build --preset "$1" --target "${@:2}"
}
