// Named strings that a panel draws itself.
#pragma once

#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/places.h"

#include <optional>
#include <string>
#include <string_view>

struct VARE_PANEL;
struct VARE_FONT;
class PanelRecord;

struct VARE_TEXT {
    std::string name;
    std::string text; // at most 255 characters
    Scaled<POINT> position;
    VARE_FONT* font = nullptr;
    BYTE color = 0;
    std::optional<COLORREF> customColor; // set while the program runs
    bool isClipped = false;
    Scaled<RECT> clip;
};

void IBISfileLoadText(PanelRecord& record, VARE_TEXT& text, VARE_PANEL& panel);
void IBISfileSaveTexts(std::string& file, const VARE_PANEL& panel);
void RescaleText(VARE_TEXT& text, const VARE_PANEL& panel);
void DrawTextItem(const VARE_TEXT& text, const VARE_PANEL& panel, HDC dc);

VARE_TEXT* IBISfindText(Text panel, Text text);
int IBISsetText(VARE_PANEL* root, Text panel, Text text, Text string);
const char* IBISgetText(VARE_PANEL* root, Text panel, Text text);
int IBISredrawTexts(Text panel);
int IBISinvalidateText(Text panel, Text text, bool erase); // paints it at once, always over its background
int IBISgetTextPos(Text panel, Text text, int* x, int* y);
int IBISsetTextPos(Text panel, Text text, int x, int y, bool redraw); // false leaves it to the next painting
int IBISgetTextRect(Text panel, Text text, RECT* rect);
int IBISsetTextColorRef(Text panel, Text text, COLORREF color); // the colour before, or -1
int IBISsetTextColorName(Text panel, Text text, Text color);

// Texts in panel files: what separates fields is written with a backslash.
std::string IBISescapeText(std::string_view text);
std::string IBISunescapeText(std::string_view text);
