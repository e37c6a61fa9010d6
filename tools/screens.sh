#!/usr/bin/env bash
# Plays the game, and saves the pictures that the README shows to docs/screens.jpg.
source "$(dirname "$(readlink -f "$0")")/setup.sh"
build tests/Game.Tests tests
exec tests/Game.Tests/bin/Release/net10.0/Fieldmark.Game.Tests -noLogo -explicit only -class "*.ReadmePictures"
