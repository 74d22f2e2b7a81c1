// What the splash shows beside its progress bar: background, the module's name, title and percentage.
#pragma once

#include <string>
#include <vector>

#include "bootscreen/bootoptions.h"

// A picture that can be drawn on.
class DrawnPicture {
public:
    DrawnPicture() = default;
    DrawnPicture(const DrawnPicture&) = delete;
    ~DrawnPicture();
    void Take(HBITMAP newPicture);
    operator HDC() const { return dc; }

private:
    HDC dc = nullptr;
    HBITMAP picture = nullptr;
    HGDIOBJ unusedPicture = nullptr;
};

class BootPicture {
public:
    ~BootPicture();

    bool Load(const BootOptions& newOptions);
    SIZE Size() const { return size; }
    POINT BarPlace() const { return barPlace; } // below the module's line, when there is one

    // Answers which parts have changed.
    std::vector<RECT> Draw(const std::string& moduleName, int percent);
    void CopyTo(HDC dc, const RECT& part) const;

    std::string title;

private:
    // A text that replaces the one shown before, on white or on the background.
    struct TextLine {
        bool isOnWhite = false;
        std::string text = {};
        RECT place = {};
    };
    RECT Measure(const std::string& text, HFONT font, int left, int top) const;
    void Replace(TextLine& line, const std::string& text, HFONT font, RECT place, COLORREF color);

    BootOptions options;
    SIZE size {};
    POINT barPlace {};
    DrawnPicture background, shown;
    HFONT smallFont = nullptr, titleFont = nullptr;
    TextLine moduleLine { true }, titleLine, percentLine { true };
    std::vector<RECT> changes;
};
