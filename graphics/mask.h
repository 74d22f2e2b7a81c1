// Drawing a picture without the pixels of exactly one colour, through a mask that is made once.
#pragma once

#include "graphics/owned.h"

#include <optional>

struct Area {
    int x, y, width, height;
};

class ExactMask {
public:
    ExactMask(GpBitmap* picture, SIZE size, COLORREF key);

    void SetBackground(GpBitmap* canvas, SIZE size);
    bool IsReady() const { return background.has_value(); }
    void Draw(HWND window, SIZE client, const Area& to, const Area& from) const;

private:
    Sheet cutOut; // black in place of the key
    Sheet mask; // white where the key is, black elsewhere
    std::optional<Sheet> background, work;
};
