// What the printer's driver makes a document of. Places and sizes are dots from the page's upper left corner.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>
#include <windef.h>

namespace Layer {

constexpr int dotsPerInch = 300;

struct PrintedText {
    std::string text; // UTF-8
    std::vector<POINT> places; // of its letters, on the baseline
    std::string fontFile;
    double em = 0, widthFactor = 1, cosine = 1, sine = 0;
    uint32_t color = 0; // 0x00RRGGBB
    RECT clip = {};
};

struct PrintedPage {
    const uint32_t* pixels = nullptr; // 0x00RRGGBB, of the whole page; the texts are printed over it
    RECT drawn = {}; // the part of it that isn't empty
    std::vector<PrintedText> texts;
};

class PageWriter {
public:
    virtual ~PageWriter() = default;
    virtual void Add(const PrintedPage& page) = 0;
    virtual std::string Finish() = 0; // the document as a PDF; empty when it couldn't be made
};

// The driver's own export, beside EXTDEVICEMODE; the caller owns what it gives.
using OpenPagesFunction = PageWriter*(int width, int height, const char* titleInUtf8);

}
