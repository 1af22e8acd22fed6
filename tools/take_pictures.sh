#!/bin/bash
# Takes the pictures that the chapters and the gallery show: tools/take_pictures.sh [NAME...]
# Each is a moment after the beginning of that chapter; build the release preset first.
cd "$(dirname "$0")/.."
folder=data/art/pictures
mkdir -p $folder
for name in "${@:-Lighthouse Bridge Desert Forest Tower Cave Lake Islands}"; do
  for chapter in $name; do
    ./build/release/talvo --headless --frames 90 --size 960x540 --chapter "$chapter" --screenshot "$folder/$chapter.png" >/dev/null
  done
done
