# Functions that play, test, bench and the scripts in art share: they install system packages and build the game.

program=artifacts/bin/App/release/Tumblix
export DOTNET_NOLOGO=1

# The built program finds .NET only where a package has installed it. If it was unpacked elsewhere, DOTNET_ROOT has to say where.
dotnet=$(dirname "$(readlink -f "$(command -v dotnet)")")
if [ -d "$dotnet/host/fxr" ]; then export DOTNET_ROOT=${DOTNET_ROOT:-$dotnet}; fi

# Installs missing Debian packages as root. For other users, prints the command that does, and exits. Does nothing on other systems.
need() {
    command -v dpkg-query >/dev/null || return 0
    local missing=() package log
    for package in "$@"; do
        # The package may also be installed for a second architecture, so check the one that counts.
        dpkg-query -W -f='${db:Status-Status} ${Architecture}\n' "$package" 2>/dev/null | grep -qE "^installed (all|$(dpkg --print-architecture))$" || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return 0
    if [ "$(id -u)" = 0 ]; then
        echo "Installing ${missing[*]} ..." >&2
        log=$(mktemp)
        { apt-get update -qq && DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}"; } >"$log" 2>&1 || { cat "$log" >&2; rm -f "$log"; exit 1; }
        rm -f "$log"
    else
        echo "Some system packages are missing. Install them with:" >&2
        if command -v sudo >/dev/null; then
            echo "  sudo apt-get install ${missing[*]}" >&2
        else
            echo "  su - -c 'apt-get install ${missing[*]}'" >&2
        fi
        exit 1
    fi
}

# Installs the packages that .NET needs to build and to download libraries, those that the game needs to draw, even without a display, and
# any others that are given.
need_basics() {
    # The name of the ICU package contains its version, which differs between systems. icu-devtools always depends on the right one.
    local icu=icu-devtools
    compgen -G '/usr/lib/*/libicuuc.so.*' >/dev/null && icu=
    need $icu ca-certificates libegl1 libgl1 libgl1-mesa-dri "$@"
}

# Builds a project or solution. Prints only errors.
build() {
    command -v dotnet >/dev/null || { echo "The .NET 10 SDK is missing, or not in the PATH: https://dotnet.microsoft.com/download" >&2; exit 1; }
    [ -x $program ] && echo "Building ..." >&2 || echo "Building for the first time. This takes a few minutes ..." >&2
    local log
    log=$(mktemp)
    dotnet build "$1" -c Release -v quiet -nologo -clp:NoSummary >"$log" 2>&1 || { awk '!seen[$0]++' "$log" >&2; rm -f "$log"; exit 1; }
    rm -f "$log"
}

# Builds the game if a source file is newer than the program.
build_game() {
    if [ ! -x $program ] || [ -n "$(find src Directory.*.props -newer $program.dll \( -name '*.cs' -o -name '*.csproj' -o -name '*.props' -o -name '*.glsl' \) -print -quit)" ]; then
        build src/App/App.csproj
        touch $program.dll
    fi
}
