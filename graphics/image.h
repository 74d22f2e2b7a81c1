// The record of a loaded picture.
#pragma once

#include "graphics/graphics.h"
#include "graphics/mask.h"
#include "graphics/owned.h"

#include <optional>
#include <vector>

struct Dimension {
    GUID id;
    int frames;
};

// A decoded file; without a bitmap when decoding failed.
struct Picture {
    int FrameCount(int dimension) const;
    void SelectFrame(int dimension, int frame) const; // a frame that doesn't exist is ignored

    Bitmap bitmap;
    int width = 0, height = 0;
    std::vector<Dimension> dimensions;
};

struct ColorKey {
    bool isUsed = false;
    COLORREF color = 0;
    int tolerance = 0;
};

struct Movement {
    POINT start {}, target {}, current {};
    POINT origin {}; // of the window in its parent, at the start: when the parent scrolls, so does the path
    SIZE size {};
    int step = 0; // pixels a tick
    bool loops = false;
    ColorKey key;
};

struct YLPE_GraphicsEvImage {
    YLPE_GraphicsEvEffect effect; // must come first: see its type

    SIZE ScaledSize() const; // cut down to whole pixels
    void GrowCanvas(SIZE wanted);
    void ShowCanvas(SIZE part) const;

    Picture picture;
    double scaleX = 1, scaleY = 1;
    int activeFrame = 0;

    UINT_PTR timer = 0;
    int interval = 0; // ms
    Movement movement;

    HWND window = nullptr;
    Graphics windowGraphics;

    // The double buffer: pictures are put together here and reach the window in one piece, without flicker.
    Bitmap canvas;
    Graphics canvasGraphics;
    SIZE canvasSize {};

    Bitmap background;
    CachedBitmap cachedBackground;
    std::optional<ExactMask> mask;
};

SIZE ClientSize(HWND window);

// For drawing without the key's colours, at an opacity from 0 to 1.
Attributes MakeAttributes(const ColorKey& key, float opacity = 1);
void DrawPart(const Graphics& target, const Bitmap& bitmap, const Area& to, const Area& from,
    const Attributes& attributes = nullptr);
