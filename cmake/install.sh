# Sourced by run, bench and test: installs the packages that are missing, and what only tests need.
missing=()
for package in $(cat packages.txt) ${test_packages:-}; do
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'install ok installed' || missing+=("$package")
done
if [ ${#missing[@]} -gt 0 ]; then
    echo "Installing: ${missing[*]}"
    as_root=; [ "$(id -u)" = 0 ] || as_root=sudo
    if ! { $as_root apt-get update -qq && DEBIAN_FRONTEND=noninteractive $as_root apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null; }; then
        echo "Could not install them. On a Debian or Ubuntu machine, install these by hand and try again: ${missing[*]}" >&2
        exit 1
    fi
fi
