#!/bin/bash
# Takes the pictures that the chapters, the films and the gallery show: tools/take_pictures.sh [NAME...]
# Each is a moment after the beginning of that chapter, with all colours; build the release preset first.
cd "$(dirname "$0")/.."
folder=data/art/pictures
mkdir -p $folder
colored=$(mktemp -d)
trap 'rm -r "$colored"' EXIT
cp -r data/. "$colored"
python3 - "$colored/scenes/Boot.json" <<'END'
import json, sys
boot = json.load(open(sys.argv[1]))
main = next(o for o in boot["objects"] if "ChapterManager" in o)
for chapter in main["ChapterManager"]["m_Checkpoints"]:
    chapter.update({"m_" + color: True for color in ("Red", "Green", "Blue", "Yellow", "Lilac", "Black")})
json.dump(boot, open(sys.argv[1], "w"))
END
for name in "${@:-Lighthouse Bridge Desert Forest Tower Cave Lake Islands}"; do
  for chapter in $name; do
    ./build/release/talvo --headless --frames 130 --size 960x540 --data "$colored" --chapter "$chapter" --screenshot "$folder/$chapter.png" >/dev/null
  done
done
