#!/bin/sh
# Draws the codes that lead to the game's pages. Needs the package qrencode; give the pages' addresses if they change.
cd "$(dirname "$0")/.."
mkdir -p data/images
qrencode -t PNG -s 8 -m 2 -l M -o data/images/qr_for_zuvi.png "${1:-https://talvo.example/zuvi}"
qrencode -t PNG -s 8 -m 2 -l M -o data/images/qr_for_mewlo.png "${2:-https://talvo.example/mewlo}"
