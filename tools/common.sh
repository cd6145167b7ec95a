# Shared by the commands play, test and bench: system packages and the build.

program=artifacts/bin/App/release/Tumblix

# Installs the named Debian packages that are missing, or tells how to.
need() {
    command -v dpkg-query >/dev/null || return 0
    local missing=() package
    for package in "$@"; do
        [ "$(dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null)" = installed ] || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return 0
    if [ "$(id -u)" = 0 ]; then
        echo "Installing ${missing[*]} ..." >&2
        { apt-get update -qq && DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}"; } >/tmp/tumblix-packages.log 2>&1 ||
            { cat /tmp/tumblix-packages.log >&2; exit 1; }
    else
        echo "Some system packages are missing. Install them with:" >&2
        echo "  sudo apt-get install ${missing[*]}" >&2
        exit 1
    fi
}

# What drawing needs, with or without a screen.
need_drawing() { need libegl1 libgl1 libgl1-mesa-dri; }

# Builds the given project or solution, showing only what went wrong.
build() {
    local log
    log=$(mktemp)
    dotnet build "$1" -c Release -v quiet -nologo -clp:NoSummary >"$log" 2>&1 || { sort -u "$log" >&2; rm -f "$log"; exit 1; }
    rm -f "$log"
}

# Builds the game when a source is newer than the program.
build_game() {
    if [ ! -x $program ] || [ -n "$(find src Directory.*.props -newer $program.dll \( -name '*.cs' -o -name '*.csproj' -o -name '*.props' -o -name '*.glsl' \) -print -quit)" ]; then
        echo "Building ..." >&2
        build src/App/App.csproj
        touch $program.dll
    fi
}
