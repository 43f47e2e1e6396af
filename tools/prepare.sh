# Functions for run, test and bench: install packages, create local settings, build. Source this file in the root of the checkout.

install_packages() {
  local missing
  missing=$({ dpkg-query -W -f '${Package} ${db:Status-Abbrev}\n' $(cat packages.txt) 2>/dev/null || true; } |
    awk '$2 == "ii" {print $1}' | sort -u | comm -13 - <(sort -u packages.txt))  # dpkg-query fails for unknown packages
  [ -z "$missing" ] && return
  local admin=""
  [ "$(id -u)" = 0 ] || admin=sudo
  echo "Installing: $(echo $missing)"
  $admin apt-get update -q >/dev/null
  DEBIAN_FRONTEND=noninteractive $admin apt-get install -qy --no-install-recommends $missing >/dev/null
}

# Adds the secrets that are missing in settings.local, which git ignores, with random values.
make_settings() {
  local name length
  touch settings.local
  chmod 600 settings.local
  while read -r name length; do
    grep -q "^$name=" settings.local || echo "$name=$(head -c 256 /dev/urandom | base64 -w0 | tr -dc A-Za-z0-9 | head -c "$length")" >>settings.local
  done <tools/secrets.txt
}

# list_edited FOLDER: lists files that are new or changed since the last commit in FOLDER/edited. CMakeLists.txt compiles them separately.
list_edited() {
  mkdir -p "$1"
  { git diff --name-only HEAD -- src tests; git ls-files --others --exclude-standard -- src tests; } >"$1/edited.new" 2>/dev/null || true
  cmp -s "$1/edited.new" "$1/edited" || cp "$1/edited.new" "$1/edited"
}

# build KIND TARGET...: KIND is "release" or "test" (with sanitizers).
build() {
  local kind=$1
  shift
  install_packages
  make_settings
  export CCACHE_BASEDIR=$PWD CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1
  export CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
  list_edited "build/$kind"
  [ -f "build/$kind/build.ninja" ] || cmake -S . -B "build/$kind" -G Ninja -DKIND="$kind" >/dev/null
  cmake --build "build/$kind" --target "$@"
}
