// How an edit's text falls into lines, and where each character stands.
#pragma once

#include <string_view>
#include <vector>
#include <wingdi.h>

namespace Layer {

struct EditLine {
    size_t start, end; // without the line break
};

class EditLines {
public:
    EditLines();
    ~EditLines();
    EditLines(const EditLines&) = delete;

    void SetFont(HFONT font);
    int LineHeight() const { return lineHeight; }

    // Lines end at the text's line breaks, and when a width is given also before a word that would exceed it.
    void Lay(std::string_view text, bool hasBreaks, int width);
    const std::vector<EditLine>& All() const { return lines; }
    size_t LineOf(size_t position) const;

    // The ends of the characters, from the text's start. Tabs reach to their next stop.
    std::vector<INT> Ends(std::string_view text) const;
    int Width(std::string_view text) const;

private:
    HDC dc; // to measure on
    int lineHeight = 0, tabWidth = 0;
    std::vector<EditLine> lines = { { 0, 0 } };
};

}
