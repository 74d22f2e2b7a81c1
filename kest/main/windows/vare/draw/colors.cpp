#include "kest/main/windows/vare/draw/colors.h"

#include "kest/components/print.h"
#include "kest/main/windows/vare/core/panel.h"
#include "kest/main/windows/vare/files/record.h"

struct NamedColor {
    const char* name;
    COLORREF color;
};

// By index. An item that names no colour has 0, a highlight 8.
static constexpr NamedColor colors[] = {
    { "BLACK", 0x000000 },
    { "GRAY", 0x909090 },
    { "BLUE", 0xFF0000 },
    { "GREEN", 0x339900 },
    { "CYAN", 0xFFFF00 },
    { "RED", 0x0000FF },
    { "MAGENTA", 0xFF00FF },
    { "BROWN", 0x3366CC },
    { "YELLOW", 0x00FFFF },
    { "WHITE", 0xFFFFFF },
    { "AMBER", 0x007EFA },
    { "LTGRAY", 0xC0C0C0 },
    { "LTBLUE", 0xFF9100 },
    { "LTGREEN", 0x80FF80 },
    { "LTCYAN", 0xFFFF96 },
    { "LTRED", 0x6464FF },
    { "LTMAGENTA", 0xFA96FA },
    { "LTBROWN", 0x3399CC },
    { "LTYELLOW", 0x7DFAFA },
    { "LTAMBER", 0x8EB7ED },
    { "DKGRAY", 0x808080 },
    { "DKBLUE", 0x993300 },
    { "DKGREEN", 0x336600 },
    { "DKCYAN", 0x996633 },
    { "DKRED", 0x0000B4 },
    { "DKMAGENTA", 0x8C008C },
    { "DKBROWN", 0x336699 },
    { "DKYELLOW", 0x00A0A0 },
};
constexpr int firstCustomColor = 60;

COLORREF IBISgetColor(const VARE_PANEL* panel, int index)
{
    if (index >= 0 && index < int(std::size(colors)))
        return colors[index].color;
    int custom = index - firstCustomColor;
    return panel && custom >= 0 && custom < int(panel->customColors.size()) ? panel->customColors[custom] : 0;
}

COLORREF IBISgetColorByName(const VARE_PANEL* panel, Text name)
{
    for (const NamedColor& color : colors) {
        if (SameIgnoringCase(color.name, name))
            return color.color;
    }
    return name.starts_with("COLR_") ? IBISgetColor(panel, IBIScolorFromName(name)) : 0;
}

void IBISdimColor(COLORREF* color, int percent)
{
    COLORREF dimmed = 0;
    for (int shift = 0; shift <= 16; shift += 8) {
        int channel = *color >> shift & 0xFF;
        dimmed |= COLORREF((100 - percent) * channel / 100.0 + 0.5) << shift;
    }
    *color = dimmed;
}

BYTE IBIScolorFromName(std::string_view name)
{
    if (name.empty() || name == "RESERVED")
        return 0;
    for (const NamedColor& color : colors) {
        if (name == color.name)
            return BYTE(&color - colors);
    }
    // COLR_012: the first digit is passed over.
    int index = firstCustomColor;
    if (name.size() > 6)
        index += ToNumber(name.substr(6));
    return index >= firstCustomColor && index <= 80 ? BYTE(index) : 0;
}

std::string IBIScolorToName(int index)
{
    if (index >= 0 && index < int(std::size(colors)))
        return colors[index].name;
    return index >= firstCustomColor ? Printed("COLR_%03d", index - firstCustomColor) : "";
}

int IBISfindColorIndex(const VARE_PANEL* panel, COLORREF color)
{
    for (int index = 0; index < firstCustomColor + 16; index++) {
        if (IBISgetColor(panel, index) == color)
            return index;
    }
    return -1;
}
