// Rectangles, fonts, outlines and colours of a panel, which its items refer to.
#pragma once

#include "kest/main/windows/vare/core/places.h"

#include <string>
#include <string_view>
#include <vector>

struct VARE_PANEL;
class PanelRecord;

struct VARE_RECT {
    Scaled<RECT> rect;
    BYTE penColor = 0, fillColor = 0; // indexes
};

struct VARE_FONT {
    std::string face;
    Scaled<SIZE> size; // of a character
    int weight = FW_NORMAL;
    bool isItalic = false, isUnderlined = false;
    HFONT font = nullptr; // in the current size; deleted with this record

    VARE_FONT() = default;
    VARE_FONT(const VARE_FONT&) = delete;
    VARE_FONT(VARE_FONT&& other) noexcept;
    ~VARE_FONT();
};

// An outline that hotspots refer to.
struct VARE_OBJECT {
    struct Point {
        double x, y;
    };
    std::vector<Point> points;
};

void IBISfileLoadRect(PanelRecord& record, VARE_RECT& rect, VARE_PANEL& panel);
void IBISfileLoadFont(PanelRecord& record, VARE_FONT& font, VARE_PANEL& panel);
void IBISfileLoadObject(PanelRecord& record, VARE_OBJECT& object, VARE_PANEL& panel);
void IBISfileLoadColor(PanelRecord& record, VARE_PANEL& panel); // into its customColors

void RescaleRect(VARE_RECT& rect, const VARE_PANEL& panel);
void RescaleFont(VARE_FONT& font, const VARE_PANEL& panel); // makes it anew

void IBISwriteColors(std::string& file, const VARE_PANEL& panel);
void IBISwriteRects(std::string& file, const VARE_PANEL& panel);
void IBISwriteFonts(std::string& file, const VARE_PANEL& panel);
void IBISwriteObjects(std::string& file, const VARE_PANEL& panel);

HFONT IBIScreateFont(const VARE_FONT& font); // in its current size; the caller deletes it

// The font that a field such as "@FONT_002" names; null for any other field.
VARE_FONT* FontNamedBy(std::string_view field, VARE_PANEL& panel);
// The item's own font, or without one the panel's first; null when the panel has none.
const VARE_FONT* FontOrFirst(const VARE_FONT* font, const VARE_PANEL& panel);
