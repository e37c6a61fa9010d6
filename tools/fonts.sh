#!/usr/bin/env bash
# Makes content/fonts again from the published font packages. Needs npm and woff2_decompress (Debian: woff2).
# Where a package has one file for the whole family we take that; the others come as one file a script.
set -euo pipefail
cd "$(dirname "$0")/.."
mkdir -p content/fonts
target=$PWD/content/fonts
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
cd "$work"

fetch() { # scope, package: unpacks it into a folder named after the package's last part
  [ -d "$1/$2" ] && return
  mkdir -p "$1/$2"
  tar xzf "$(npm pack --silent "$1/$2" | tail -n 1)" -C "$1/$2" --strip-components=1
}

whole() { # package, file inside it, our name
  fetch @expo-google-fonts "$1"
  cp "@expo-google-fonts/$1/$2" "$target/$3.ttf"
  cp "@expo-google-fonts/$1/LICENSE_FONT" "$target/$1.licence.txt"
}

script() { # package, script, weight, our name
  fetch @fontsource "$1"
  local file="@fontsource/$1/files/$1-$2-$3-normal"
  woff2_decompress "$file.woff2"
  cp "$file.ttf" "$target/$4.ttf"
}

rm -f "$target"/*.ttf "$target"/*.licence.txt

whole dela-gothic-one 400Regular/DelaGothicOne_400Regular.ttf dela-gothic-one
whole sofia-sans-extra-condensed 900Black/SofiaSansExtraCondensed_900Black.ttf sofia-sans-extra-condensed-900
for weight in 700 800; do
  for part in latin latin-ext cyrillic cyrillic-ext greek; do
    script sofia-sans-condensed $part $weight sofia-sans-condensed-$weight-$part
  done
done
cp @fontsource/sofia-sans-condensed/LICENSE "$target/sofia-sans-condensed.licence.txt"

# The whole Chinese file is the net under all others: it also has the rare characters and the symbols that they lack.
whole noto-sans-sc 700Bold/NotoSansSC_700Bold.ttf noto-sans-sc-700
whole noto-sans-arabic 700Bold/NotoSansArabic_700Bold.ttf noto-sans-arabic-700
whole noto-sans-arabic 900Black/NotoSansArabic_900Black.ttf noto-sans-arabic-900
# Players write their names in these scripts too; one weight is enough for them.
whole noto-sans-hebrew 700Bold/NotoSansHebrew_700Bold.ttf noto-sans-hebrew-700
whole noto-sans-thai 700Bold/NotoSansThai_700Bold.ttf noto-sans-thai-700
whole noto-sans-devanagari 700Bold/NotoSansDevanagari_700Bold.ttf noto-sans-devanagari-700
script noto-sans-sc chinese-simplified 900 noto-sans-sc-900
for weight in 700 900; do
  script noto-sans-jp japanese $weight noto-sans-jp-$weight
  script noto-sans-kr korean $weight noto-sans-kr-$weight
done
# The three share one copyright and licence, which only the packages of whole families give in full.
mv "$target/noto-sans-sc.licence.txt" "$target/noto-sans-jp-kr-sc.licence.txt"
