// Where pixels live: a top-level window's picture or a bitmap.
#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <windef.h>

#include "platform/gdi/pixels.h"
#include "platform/gdi/region.h"

namespace Layer {

// Rows of a window's surface run from top to bottom, 32 bits a pixel hold 0x00RRGGBB.
struct Surface : Pixels {
    std::vector<uint8_t> storage;
    std::mutex lock; // held by each drawing operation, never while a window procedure runs
    // Told after each operation which rectangle changed, still under the lock: it may only take note.
    std::function<void(const RECT&)> drawn;
};

// Null when the size is impossible.
std::shared_ptr<Surface> MakeSurface(int width, int height, int bitsPerPixel);

// Lays the rows out from bottom to top, as owners of the memory may expect.
void KeepBottomUp(Surface& surface);

// A context that draws into part of a surface: its 0,0 lies at origin, nothing is drawn outside visible
// (both in the surface's coordinates).
HDC OpenContext(std::shared_ptr<Surface> surface, POINT origin, const Region& visible);
// The same context after its window was moved, covered, uncovered or given to another parent. Whoever keeps
// it goes on drawing with the pens, clip region and origin that he has set.
void RetargetContext(HDC dc, std::shared_ptr<Surface> surface, POINT origin, const Region& visible);
void CloseContext(HDC dc);

}
