// Pictures in files and resources: BMP, PNG and ICO.
#pragma once

#include <optional>
#include <span>
#include <vector>
#include <wingdi.h>

#include "platform/gdi/surface.h"

namespace Layer {

// Pixels 0xAARRGGBB from the top; transparent ones are 0.
struct Sprite {
    int width = 0, height = 0;
    POINT hotSpot = {};
    std::vector<uint32_t> pixels;
};

// Null for what isn't a picture, is damaged or ends too early.
std::shared_ptr<Surface> ReadBitmapPicture(std::span<const uint8_t> file);
// Of an ICO file the picture that comes nearest to the wanted width.
std::optional<Sprite> ReadSprite(std::span<const uint8_t> file, int wantedWidth);

}
