#include "kest/vlx2/calllists.h"
#include "kest/vlx2/text/stroketext.h"
#include "kest/vlx2/text/text.h"
#include "kest/vlx2/views.h"

#include <algorithm>
#include <memory>

constexpr size_t mostFonts = 64;

static std::vector<std::unique_ptr<VLXFont>> fonts;
static int currentFont;

int VLXgetCurrentFont() { return currentFont; }
void VLXsetCurrentFont(int index) { currentFont = std::max(index, 0); }

VLXFont* VLXgetFont(int index) { return size_t(index) < fonts.size() ? fonts[index].get() : nullptr; }

void VLXgetFontSize(int index, int sizeClass, double* width, double* height, double* space)
{
    if (const VLXFont* font = VLXgetFont(index))
        font->GetSize(sizeClass, width, height, space);
}

void VLXsetFontSize(int index, int sizeClass, double width, double height, double space)
{
    if (VLXFont* font = VLXgetFont(index))
        font->SetSize(sizeClass, width, height, space);
}

void VLXbuildFontCallLists(const VLXFont* font, int index)
{
    for (int code = 0; code < 256; code++) {
        if (font->GetGlyph(code).IsEmpty())
            continue;
        VLXfontNewCallList(0, index, char(code));
        if (!VLXfontIsListAllocated(index, char(code)))
            continue;
        for (const VLXFontPrimitive* primitive : font->GetGlyph(code))
            primitive->Draw({});
        VLXfontEndCallList();
    }
}

static int Keep(VLXFont* font)
{
    if (!font || fonts.size() == mostFonts)
        return -1;
    fonts.emplace_back(font);
    return int(fonts.size()) - 1;
}

int VLXregisterFont(VLXFont* font)
{
    const int index = Keep(font);
    if (index < 0)
        return -1;
    const VLXview* current = VLXcurrentView();
    char previous[100];
    for (const VLXview& view : VLXviews()) {
        if (VLXsetViewInternal(view.name.c_str(), previous, sizeof previous))
            VLXbuildFontCallLists(font, index);
    }
    if (current)
        VLXsetViewInternal(current->name.c_str(), previous, sizeof previous);
    return index;
}

int VLXregisterFontInViews(VLXFont* font)
{
    const int index = Keep(font);
    if (index < 0)
        return -1;
    for (const VLXview& view : VLXviews()) {
        if (!VLXcall(view.backEnd.setViewInit, view.name.c_str(), vlxKeepScale, vlxKeepScale))
            continue;
        VLXbuildFontCallLists(font, index);
        VLXcall(view.backEnd.closeViewInit);
    }
    return index;
}

static void Load(VLXFont& font, const char* fileName)
{
    font.Load(fileName[0] == '.' ? (VLXfontDirectory() + "\\" + fileName).c_str() : fileName);
}

static int LoadAnd(int (*registerFont)(VLXFont*), const char* fileName)
{
    VLXFont* font = new VLXFont;
    Load(*font, fileName);
    const int index = registerFont(font);
    if (index < 0)
        delete font;
    return index;
}

int VLXloadFont(const char* fileName) { return LoadAnd(VLXregisterFont, fileName); }
int VLXloadFontInViews(const char* fileName) { return LoadAnd(VLXregisterFontInViews, fileName); }

int VLXreloadFont(int index, const char* fileName)
{
    VLXFont* font = VLXgetFont(index);
    if (!font)
        return -1;
    Load(*font, fileName);
    return index;
}

// The built-in glyphs hold nothing but outlines and filled polygons.
static void AddStrokeGlyph(VLXFont& font, char character)
{
    constexpr VLXpoint cellCentre { 6, 9 };
    VLXsymbolReader reader(VLXstrokeGlyph(character));
    for (int kind; reader.NextRecord(&kind);) {
        const auto [count, closed] = reader.Pair();
        auto* polygon = new VLXFontPolygon;
        reader.Points(count, [&](const VLXpoint& point) { polygon->AddVertex(point - cellCentre); });
        polygon->SetFilled(kind == vlxFilledPolygonRecord);
        polygon->SetClosed(polygon->IsFilled() || closed != 0);
        polygon->SetPenWidthOfVersion(font.GetVersion(), 1);
        polygon->SetPenAlpha(1);
        font.AddPrimitive(polygon, character);
    }
}

int VLXbuildStandardFont()
{
    VLXreleaseFonts();
    currentFont = 0;
    VLXFont* font = new VLXFont;
    for (char character = '!'; character <= '~'; character++)
        AddStrokeGlyph(*font, character);
    font->SetName("Standard Font");
    font->SetDefaultSize(12, 18, 3); // width, height, space
    font->SetSize(vlxSizeXXS, 8, 12, 2); // as XS: drawings are laid out for all these sizes
    font->SetSize(vlxSizeXS, 8, 12, 2);
    font->SetSize(vlxSizeS, 10, 15, 2);
    font->SetSize(vlxSizeM, 12, 18, 3);
    font->SetSize(vlxSizeL, 18, 27, 4);
    font->SetSize(vlxSizeXL, 24, 36, 4);
    font->SetSize(vlxSizeXXL, 24, 36, 4);
    return VLXregisterFont(font);
}

void VLXreleaseFonts() { fonts.clear(); }
