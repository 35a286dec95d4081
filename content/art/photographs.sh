#!/bin/sh
# Photographs the Heralds and the board for the title and the loading screens, after their figurines have changed. Needs ImageMagick and a built game.
set -e
cd "$(dirname "$0")/../.."
to=content/art/ui/bg/Loading_HR
work=$(mktemp -d)
trap 'rm -r "$work"' EXIT
mkdir -p "$to"
./play --demo HeraldsAtTable --shot "$work/title.png" --size 3200x1800 --data "$work"
convert "$work/title.png" -resize 2400 -strip content/art/ui/pictures/title.png
for picture in Lesson:lesson BoardReady:board_ready; do
    ./play --demo "${picture%:*}" --shot "$work/board.png" --size 3200x1800 --data "$work"
    convert "$work/board.png" -resize 1920 -strip "content/art/ui/bg/${picture#*:}.png"
done

for map in 1 2 3; do
    ./play --demo "Map$map" --shot "$work/map.png" --size 2080x1200 --data "$work"
    convert "$work/map.png" -crop 2080x996+0+58 +repage -resize 1160 -strip "content/art/ui/atlas/Ui_Map/map_$map.png"
done

for heralds in "1101 1201 1301 1401 1501" "1102 1202 1302 1402 1502" "1103 1203 1303 1403 1503"; do
    for back in Black White; do
        HERALDS=$heralds ./play --demo "PortraitsOn$back" --shot "$work/$back.png" --size 5400x2160 --data "$work"
    done
    # what differs between the two is what one can see through
    convert "$work/White.png" "$work/Black.png" -alpha off -compose MinusSrc -composite -colorspace Gray -negate "$work/alpha.png"
    convert "$work/Black.png" "$work/alpha.png" -alpha off -compose DivideSrc -composite "$work/color.png"
    convert "$work/color.png" "$work/alpha.png" -alpha off -compose CopyOpacity -composite "$work/all.png"
    x=0
    for herald in $heralds; do
        convert "$work/all.png" -crop "1080x1080+$x+0" +repage -posterize 64 -strip "$to/${herald}_left.png"
        convert "$work/all.png" -crop "1080x1080+$x+1080" +repage -posterize 64 -strip "$to/${herald}_right.png"
        x=$((x + 1080))
    done
done
