#include "platform/ole/cursors.h"

#include <ole2.h>
#include <span>
#include <string_view>

#include "platform/gdi/icons.h"

namespace Layer {

using Art = std::span<const std::string_view>; // '#' is black, '.' white

// clang-format off
constexpr std::string_view arrowWithBox[] = {
    "#",
    "##",
    "#.#",
    "#..#",
    "#...#",
    "#....#",
    "#.....#",
    "#......#",
    "#.......#",
    "#....#####",
    "#..#..#",
    "#.# #..#",
    "##  #..#",
    "     #..#",
    "     ####",
    "   #.#.#.#.#.#.#",
    "   .           .",
    "   #           #",
    "   .           .",
    "   #           #",
    "   .#.#.#.#.#.#.",
};
constexpr std::string_view plus[] = {
    "#########",
    "#.......#",
    "#...#...#",
    "#...#...#",
    "#.#####.#",
    "#...#...#",
    "#...#...#",
    "#.......#",
    "#########",
};
constexpr std::string_view bentArrow[] = {
    "#########",
    "#.......#",
    "#..####.#",
    "#...###.#",
    "#..####.#",
    "#.##..#.#",
    "#.#.....#",
    "#.......#",
    "#########",
};
// clang-format on

static void Stamp(Sprite& sprite, Art art, POINT corner)
{
    for (std::string_view row : art) {
        uint32_t* pixel = &sprite.pixels[size_t(corner.y++ * sprite.width + corner.x)];
        for (char mark : row)
            *pixel++ = mark == '#' ? 0xFF000000 : mark == '.' ? 0xFFFFFFFF : 0;
    }
}

static HCURSOR MakeCursor(Art badge)
{
    constexpr int side = 32;
    auto cursor = std::make_shared<Icon>();
    cursor->isPermanent = true;
    cursor->sprite = { side, side, {}, std::vector<uint32_t>(side * side) };
    Stamp(cursor->sprite, arrowWithBox, {});
    Stamp(cursor->sprite, badge, { 12, 18 });
    return HCURSOR(AddGraphic(std::move(cursor)));
}

HCURSOR DragCursor(DWORD effect)
{
    static const HCURSOR move = MakeCursor({}), copy = MakeCursor(plus), link = MakeCursor(bentArrow);
    if (effect == DROPEFFECT_NONE)
        return LoadCursorA(nullptr, IDC_NO);
    return effect & DROPEFFECT_LINK ? link : effect & DROPEFFECT_COPY ? copy : move;
}

}
