// Icons and cursors.
#pragma once

#include "platform/gdi/objects.h"
#include "platform/gdi/pictures.h"

namespace Layer {

struct Icon : ObjectOf<Kind::Icon> {
    Sprite sprite;
    int systemNumber = 0; // of a cursor that the desktop has, 32512 for the arrow; such a one has no pixels
};

// Null for an unknown handle.
std::shared_ptr<Icon> FindIcon(HICON handle);

bool DrawSprite(HDC dc, int x, int y, const Sprite& sprite);

}
