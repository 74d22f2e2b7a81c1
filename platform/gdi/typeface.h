// A face at one size: its measures and its characters' pixels.
#pragma once

#include <array>
#include <atomic>
#include <memory>
#include <string>
#include <wingdi.h>

#include "platform/gdi/canvas.h"

struct FT_FaceRec_;
struct FT_SizeRec_;

namespace Layer {

// Positions count from the pen's place on the baseline, rows downwards.
struct Glyph {
    int left = 0, top = 0, width = 0, height = 0;
    std::vector<Run> runs; // aliased
    std::vector<uint8_t> coverage; // smooth: 0 ... 255 for each pixel
};

class Typeface {
public:
    // The same one for the same description, for as long as the program runs.
    static std::shared_ptr<Typeface> For(const LOGFONTA& description);

    const TEXTMETRICA& Metrics() const { return metrics; }
    int Advance(char character) const
    {
        const int known = advances[uint8_t(character)];
        return known >= 0 ? known : MeasureAdvance(character);
    }
    const Glyph& At(char character, bool isSmooth);
    // Of the direction in which the text runs.
    double Cosine() const { return cosine; }
    double Sine() const { return sine; }
    bool IsTurned() const { return sine != 0 || cosine != 1; }
    // For those who draw its letters by themselves.
    const std::string& File() const { return file; }
    int Em() const { return pixels; }
    double WidthFactor() const { return widthFactor; }

    explicit Typeface(const LOGFONTA& description);

private:
    void Measure(const LOGFONTA& description, int height);
    int MeasureAdvance(char character) const;
    std::unique_ptr<Glyph> Draw(char character, bool isSmooth);

    std::string file;
    FT_FaceRec_* face = nullptr; // null when the font isn't installed: texts are invisible then
    FT_SizeRec_* size = nullptr; // the face at this size: its hints are worked out once
    int pixels = 0; // of the em square
    double widthFactor = 1, cosine = 1, sine = 0;
    TEXTMETRICA metrics = {};
    // -1 until somebody asks: most fonts write few letters, or none.
    mutable std::array<std::atomic<int>, 256> advances;
    std::array<std::atomic<const Glyph*>, 512> glyphs = {}; // aliased, then smooth
};

}
