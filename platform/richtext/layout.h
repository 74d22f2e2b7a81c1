// Where the letters of a whole text stand, in pixels from its top left corner, and their drawing.
#pragma once

#include "platform/richtext/text.h"

namespace Layer::Rich {

struct Line {
    size_t first, end; // with the blanks or the mark that end it
    int top, ascent, height;

    int Bottom() const { return top + height; }
};

struct Frame {
    int width = 0;
    bool wraps = true;
    BYTE quality = DEFAULT_QUALITY; // of the fonts

    bool operator==(const Frame&) const = default;
};

struct Colors {
    COLORREF text, selected, selectedGround;
};

class Layout {
public:
    Layout(const Text& text, const Frame& frame);

    const Frame frame;

    const std::vector<Line>& Lines() const { return lines; }
    SIZE Size() const { return { widest, lines.back().Bottom() }; }
    size_t LineOf(size_t position) const;
    size_t LineAt(int y) const; // the nearest
    int LeftOf(size_t position) const { return lefts[position]; }
    size_t PositionAt(size_t line, int x) const; // where a click at x puts the caret

    // Draws over what is there, with the text's corner at the origin. Lines that can't be seen are left out.
    void Draw(HDC dc, POINT origin, const RECT& visible, Range selection, const Colors& colors) const;

private:
    size_t Fill(size_t first, const ParaFormat& paragraph, int left, int right); // answers the line's end
    void AddLine(size_t first, size_t end, WORD alignment, int right);
    void DrawRun(HDC dc, POINT origin, const Line& line, Range run) const;

    const Text& text; // a layout ends when its text changes
    std::vector<Line> lines;
    std::vector<int> lefts, widths; // of each letter
    int widest = 0;
};

}
