#!/usr/bin/env bash
# Makes src/Art/Resources/icons.txt again from the published icon package: one icon a line, its name and its outline. Needs npm.
# To add an icon, add its name below. The bold weight is for arrows and other thin signs, the fill weight for everything else.
set -euo pipefail
cd "$(dirname "$0")/../src/Art/Resources"

fill="anchor acorn arrow-fat-down arrow-fat-up arrows-clockwise axe barbell bell bird boat bridge butterfly camera cards
castle-turret cat chat-circle-text check-circle check-fat clock clock-countdown cloud-lightning coins compass-rose copy
crown-simple dog eye feather fire fish-simple flag-checkered flag-pennant flower-lotus footprints gear-six gift globe grains
hand-palm hand-pointing handbag heart horse hourglass-simple-medium identification-card image info key leaf lifebuoy
lighthouse lightning link list-checks lock-key lock-key-open magnet-straight medal megaphone-simple moon-stars mountains
newspaper package paper-plane-tilt pause paw-print pencil-simple play play-circle printer question rabbit ranking recycle
sailboat shield shield-chevron shuffle snowflake soccer-ball sparkle speaker-high stack star star-four storefront sun swap
sword tag target train translate trash tree-evergreen trophy truck user user-circle users users-three warning waves
wifi-slash windmill x-circle music-notes battery-medium scroll"
bold="arrow-down arrow-left arrow-right arrow-up arrow-u-up-left arrows-left-right caret-down caret-left caret-right caret-up
crosshair-simple dots-three funnel-simple magnifying-glass minus plus sort-ascending wind x"

work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
tar xzf "$work/$(npm pack --silent --pack-destination "$work" @phosphor-icons/core | tail -n 1)" -C "$work"
cp "$work/package/LICENSE" icons.licence.txt

outline() { # weight, name
  printf '%s\t%s\n' "$2" "$(grep -o ' d="[^"]*"' "$work/package/assets/$1/$2-$1.svg" | sed 's/ d="//; s/"//' | tr -d '\n')"
}
{
  for name in $fill; do outline fill "$name"; done
  for name in $bold; do outline bold "$name"; done
} | sort > icons.txt
