// Where pixels live: a top-level window's picture or a bitmap.
#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <vector>
#include <windef.h>

#include "platform/gdi/region.h"

namespace Layer {

// Rows run from top to bottom. 32 bits a pixel hold 0x00RRGGBB.
struct Surface {
    int width, height, bitsPerPixel;
    int rowBytes;
    std::vector<uint8_t> storage;
    uint8_t* bits; // in storage, or the caller's memory
    std::mutex lock; // held by each drawing operation, never while a window procedure runs
    std::function<void(const RECT&)> drawn; // told after each operation which rectangle changed
};

std::shared_ptr<Surface> MakeSurface(int width, int height, int bitsPerPixel);

// A context that draws into part of a surface: its 0,0 lies at origin, nothing is drawn outside visible
// (both in the surface's coordinates).
HDC OpenContext(std::shared_ptr<Surface> surface, POINT origin, const Region& visible);
void CloseContext(HDC dc);

}
