// Where every drawing call ends: runs of pixels go through the clip region into one row operation.
#pragma once

#include "platform/gdi/context.h"
#include "platform/gdi/rasterops.h"

namespace Layer {

// The pixels left ... right - 1 of a row.
struct Run {
    int y, left, right;
};

// Pixel values that repeat in both directions.
struct Pattern {
    int width, height;
    std::vector<uint32_t> values;
    POINT anchor; // its first pixel, on the surface
};

struct Ink {
    int table = copyTable; // a truth table of ink and target
    uint32_t value = 0;
    std::shared_ptr<const Pattern> pattern; // in place of the value
    bool isNothing = false;

    // The pattern's or the value's pixels for part of a row.
    void ReadRow(int x, int y, int count, uint32_t* values) const;
};

// A context while one operation draws: it and its surface stay locked, and the surface's owner is told at the
// end what has changed.
class Canvas : public LockedContext {
public:
    // source: another surface that the operation reads.
    explicit Canvas(HDC dc, Surface* source = nullptr);
    ~Canvas();

    Ink PenInk() const;
    Ink BrushInk() const;
    Ink InkOf(const Brush& brush, int table = copyTable) const;
    Ink InkOf(COLORREF color, int table = copyTable) const { return { table, context->ValueFor(color) }; }

    // All in the surface's coordinates.
    void Paint(std::span<const Run> runs, const Ink& ink);
    void Paint(const RECT& rect, const Ink& ink);
    // One row of source values, left ... right - 1. The operation: a truth table of pattern, source, target.
    void PaintValues(
        int y, int left, int right, const uint32_t* values, int operation, const Ink& brush = {});
    std::span<const pixman_box32_t> BoxesFrom(int y) const { return context->drawable.BoxesFrom(y); }
    pixman_box32_t Extents() const;
    // Call it after writing pixels without Paint.
    void Touch(int left, int top, int right, int bottom);

private:
    void PaintRun(int y, int left, int right, const Ink& ink);

    std::unique_lock<std::mutex> surfaceGuard, sourceGuard;
    RECT changed = { INT32_MAX, INT32_MAX, INT32_MIN, INT32_MIN };
};

}
