#!/bin/sh
# Creates the pictures of Heralds and boards for the title and the loading screens from screenshots. Run it after their figures have changed.
# Needs ImageMagick and a game that has been built.
set -e
cd "$(dirname "$0")/../.."
to=content/art/ui/bg/Loading_HR
work=$(mktemp -d)
trap 'rm -r "$work"' EXIT
mkdir -p "$to"
./play --demo HeraldsAtTable --shot "$work/title.png" --size 3200x1800 --data "$work"
convert "$work/title.png" -resize 2400 -strip content/art/ui/pictures/title.png
for picture in PhotographDemo.Lesson:lesson BoardReady:board_ready; do
    ./play --demo "${picture%:*}" --shot "$work/board.png" --size 3200x1800 --data "$work"
    convert "$work/board.png" -resize 1920 -strip "content/art/ui/bg/${picture#*:}.png"
done

for map in 1 2 3; do
    ./play --demo "Map$map" --shot "$work/map.png" --size 2080x1200 --data "$work"
    convert "$work/map.png" -crop 2080x996+0+58 +repage -resize 1160 -strip "content/art/ui/atlas/Ui_Map/map_$map.png"
done

# photograph <position> <file>: cuts one figure out of all.png. Tall figures are scaled down until they fit. The feet of all figures are at the same height.
photograph() {
    convert "$work/all.png" -crop "1080x1350+$1" +repage "$work/one.png"
    top=$(convert "$work/one.png" -alpha extract -threshold 5% -format '%@' info: | sed 's/.*+//')
    tall=$(((1350 - top - 70) * 108 / 100))
    [ $tall -gt 1080 ] || tall=1080
    convert "$work/one.png" -background none -gravity South -splice "0x$((80 * tall / 1080 - 80))" -extent "${tall}x$tall" -resize 1080x1080 -posterize 64 -strip "$2"
}

for heralds in "1101 1201 1301 1401 1501" "1102 1202 1302 1402 1502" "1103 1203 1303 1403 1503"; do
    for back in Black White; do
        HERALDS=$heralds ./play --demo "PortraitsOn$back" --shot "$work/$back.png" --size 5400x2700 --data "$work"
    done
    # The pictures on black and on white differ where the figures are transparent. This gives the alpha channel.
    convert "$work/White.png" "$work/Black.png" -alpha off -compose MinusSrc -composite -colorspace Gray -negate -level 2%,100% "$work/alpha.png"
    convert "$work/Black.png" "$work/alpha.png" -alpha off -compose DivideSrc -composite "$work/color.png"
    convert "$work/color.png" "$work/alpha.png" -alpha off -compose CopyOpacity -composite "$work/all.png"
    x=0
    for herald in $heralds; do
        photograph "$x+0" "$to/${herald}_left.png"
        photograph "$x+1350" "$to/${herald}_right.png"
        convert "$work/all.png" -crop "1080x1080+$x+270" +repage "$work/$herald.png"
        x=$((x + 1080))
    done
done

# The round pictures of their faces, which are shown beside names. The list below has the centre and the width of each head, and the two colours
# of the background.
while read -r herald x y size light dark; do
    half=$((size / 2))
    convert -size 240x240 "radial-gradient:$light-$dark" \
        \( "$work/$herald.png" -background none -gravity NorthWest -splice 200x200 -crop "${size}x$size+$((x + 200 - half))+$((y + 200 - half))" +repage -resize 240x240 \) -gravity Center -composite \
        \( -size 240x240 xc:black -fill white -draw "circle 120,120 120,12" \) -alpha off -compose CopyOpacity -composite -compose Over \
        -fill none -stroke "#2b1710" -strokewidth 22 -draw "circle 120,120 120,12" \
        \( -size 240x240 "gradient:#fbe39c-#8f5f1c" \( -size 240x240 xc:black -fill none -stroke white -strokewidth 14 -draw "circle 120,120 120,12" \) -alpha off -compose CopyOpacity -composite \) -compose Over -composite -posterize 64 -strip "content/art/ui/atlas/Ui_Common/face_$herald.png"
done <<HEADS
1101 540 320 500 #f4f8fa #a9c4da
1102 500 290 500 #f4f8fa #a9c4da
1103 590 280 480 #f4f8fa #a9c4da
1201 555 240 430 #a8e4f4 #2a7fae
1202 555 255 430 #a8e4f4 #2a7fae
1203 540 280 460 #a8e4f4 #2a7fae
1301 640 640 660 #c8b4d8 #5c4a6a
1302 640 660 660 #c8b4d8 #5c4a6a
1303 650 660 680 #c8b4d8 #5c4a6a
1401 600 350 540 #ffd08a #c05a30
1402 600 350 540 #ffd08a #c05a30
1403 600 350 520 #ffd08a #c05a30
1501 545 370 550 #dcf0a0 #6a9838
1502 560 350 550 #dcf0a0 #6a9838
1503 580 350 570 #dcf0a0 #6a9838
HEADS
