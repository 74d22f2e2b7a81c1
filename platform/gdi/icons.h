// Icons and cursors.
#pragma once

#include "platform/gdi/objects.h"
#include "platform/gdi/pictures.h"

namespace Layer {

struct Icon : ObjectOf<Kind::Icon> {
    Sprite sprite;
    int systemNumber = 0; // the IDC_ number of a cursor without pixels, which the desktop draws
};

// Null for an unknown handle.
std::shared_ptr<Icon> FindIcon(HICON handle);

bool DrawSprite(HDC dc, int x, int y, const Sprite& sprite);

}
