#include "kest/main/windows/vare/items/simple.h"

#include "kest/components/print.h"
#include "kest/components/warning.h"
#include "kest/main/windows/vare/core/panel.h"
#include "kest/main/windows/vare/draw/colors.h"
#include "kest/main/windows/vare/files/record.h"

#include <utility>

VARE_FONT::VARE_FONT(VARE_FONT&& other) noexcept
    : face(std::move(other.face))
    , size(other.size)
    , weight(other.weight)
    , isItalic(other.isItalic)
    , isUnderlined(other.isUnderlined)
    , font(std::exchange(other.font, nullptr))
{
}

VARE_FONT::~VARE_FONT()
{
    if (font)
        DeleteObject(font);
}

void IBISfileLoadRect(PanelRecord& record, VARE_RECT& rect, VARE_PANEL&)
{
    rect.penColor = IBIScolorFromName(record.Next());
    rect.fillColor = IBIScolorFromName(record.Next());
    Box box;
    record.Read(box);
    rect.rect.Set(ToRect(box));
}

void IBISfileLoadFont(PanelRecord& record, VARE_FONT& font, VARE_PANEL&)
{
    constexpr auto separators = ":,{}";
    record.Read(font.face, 254, separators);
    int width = 0, height = 0, italic = 0, underline = 0;
    if (!record.Read(width, separators))
        ShowMessage("ERROR Message", "VARE: Font must have a width specified");
    if (!record.Read(height, separators))
        ShowMessage("ERROR Message", "VARE: Font must have a height specified");
    font.weight = SameIgnoringCase(record.Next(separators), "BOLD") ? FW_BOLD : FW_NORMAL;
    record.Read(italic, separators);
    record.Read(underline, separators);
    font.isItalic = italic != 0;
    font.isUnderlined = underline != 0;
    font.size.Set({ width, height });
    if (font.font)
        DeleteObject(font.font);
    font.font = IBIScreateFont(font);
}

void IBISfileLoadObject(PanelRecord& record, VARE_OBJECT& object, VARE_PANEL&)
{
    constexpr auto separators = ":,{}";
    int count = 0;
    if (!record.Read(count, separators))
        return;
    object.points.clear();
    VARE_OBJECT::Point point;
    while (int(object.points.size()) < count && record.Read(point.x, separators)
        && record.Read(point.y, separators))
        object.points.push_back(point);
}

void IBISfileLoadColor(PanelRecord& record, VARE_PANEL& panel)
{
    int red = 0, green = 0, blue = 0;
    if (record.number < 0 || record.number >= int(panel.customColors.size()) || !record.Read(red))
        return;
    record.Read(green);
    record.Read(blue);
    panel.customColors[record.number] = RGB(BYTE(red), BYTE(green), BYTE(blue));
}

void RescaleRect(VARE_RECT& rect, const VARE_PANEL& panel) { rect.rect.Rescale(panel.scaleX, panel.scaleY); }

// Unlike places, sizes of characters may be negative: they are rounded away from zero.
static int RoundedSize(double size) { return ToInt32(size < 0 ? size - 0.5 : size + 0.5); }

void RescaleFont(VARE_FONT& font, const VARE_PANEL& panel)
{
    font.size.current = { RoundedSize(font.size.design.cx * panel.scaleX),
        RoundedSize(font.size.design.cy * panel.scaleY) };
    if (font.font)
        DeleteObject(font.font);
    font.font = IBIScreateFont(font);
}

VARE_FONT* FontNamedBy(std::string_view field, VARE_PANEL& panel)
{
    constexpr std::string_view key = "@FONT";
    bool isFont = SameIgnoringCase(field.substr(0, key.size()), key);
    return isFont ? ItemNamedBy(field, panel.fonts) : nullptr;
}

const VARE_FONT* FontOrFirst(const VARE_FONT* font, const VARE_PANEL& panel)
{
    return font || panel.fonts.empty() ? font : &panel.fonts[0];
}

HFONT IBIScreateFont(const VARE_FONT& font)
{
    return CreateFontA(font.size.current.cy, font.size.current.cx, 0, 0, font.weight, font.isItalic,
        font.isUnderlined, FALSE, ANSI_CHARSET, OUT_DEFAULT_PRECIS, CLIP_DEFAULT_PRECIS, DEFAULT_QUALITY, 0,
        font.face.c_str());
}

void IBISwriteColors(std::string& file, const VARE_PANEL& panel)
{
    if (panel.customColors == decltype(panel.customColors) {})
        return;
    file += "//Colors\n";
    for (size_t i = 0; i < panel.customColors.size(); i++) {
        COLORREF color = panel.customColors[i];
        if (color)
            Print(
                file, "@COLR_%03d:%d,%d,%d\n", int(i), GetRValue(color), GetGValue(color), GetBValue(color));
    }
    file += "\n";
}

void IBISwriteFonts(std::string& file, const VARE_PANEL& panel)
{
    file += "//Fonts\n//@FONT_nnn:fontname,width,height,weight,is_italic,is_underline\n";
    for (const VARE_FONT& font : panel.fonts) {
        Print(file, "@FONT_%03d:%s,%d,%d,%s,%d,%d\n", NumberOf(&font, panel.fonts), font.face.c_str(),
            font.size.design.cx, font.size.design.cy, font.weight == FW_BOLD ? "BOLD" : "NORMAL",
            font.isItalic, font.isUnderlined);
    }
}

void IBISwriteRects(std::string& file, const VARE_PANEL& panel)
{
    file += "//Rectangles\n";
    for (const VARE_RECT& rect : panel.rects) {
        Box box = ToBox(rect.rect.design);
        Print(file, "@RECT_%03d:%s,%s,%d,%d,%d,%d\n", NumberOf(&rect, panel.rects),
            IBIScolorToName(rect.penColor).c_str(), IBIScolorToName(rect.fillColor).c_str(), box.x, box.y,
            box.width, box.height);
    }
}

void IBISwriteObjects(std::string& file, const VARE_PANEL& panel)
{
    file += "//Objects\n";
    for (const VARE_OBJECT& object : panel.objects) {
        Print(file, "@OBJ_%03d:%d", NumberOf(&object, panel.objects), int(object.points.size()));
        for (const VARE_OBJECT::Point& point : object.points)
            Print(file, ",%1.0f,%1.0f", point.x, point.y);
        file += "\n";
    }
}
