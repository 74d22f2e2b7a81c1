#include "kest/vlx2/draw/pens.h"
#include "kest/vlx2/objects/library.h"
#include "kest/vlx2/text/text.h"

namespace {

enum Search { byName, byNameOrIndex };

}

template <typename Entry>
static int NumberOf(const VLXList<Entry>& table, int Entry::*number, std::string_view text, Search search)
{
    for (const Entry& entry : table) {
        if (entry.name == text || (search == byNameOrIndex && entry.index == text))
            return entry.*number;
    }
    return -1;
}

template <typename Entry>
static const char* IndexOf(const VLXList<Entry>& table, const Entry& wanted, std::string* buffer)
{
    if (!buffer)
        return nullptr;
    const auto position = table.Find(wanted);
    *buffer = position ? position->Item()->index : "";
    return position ? buffer->c_str() : nullptr;
}

template <typename Entry> static void Number(VLXList<Entry>& table, char letter)
{
    for (int number = 1; Entry & entry : table)
        entry.index = letter + std::to_string(number++);
}

void VLXObjectLibrary::Clear()
{
    Empty();
    colors.RemoveAll();
    vectors.RemoveAll();
    fonts.RemoveAll();
    colorCounter = colorBase;
}

int VLXObjectLibrary::ColorRefToPen(std::string_view text) const
{
    return NumberOf(colors, &VLXColorEntry::pen, text, byNameOrIndex);
}

int VLXObjectLibrary::VectorRefToStyle(std::string_view text) const
{
    return NumberOf(vectors, &VLXVectorEntry::lineStyle, text, byNameOrIndex);
}

int VLXObjectLibrary::FontRefToIndex(std::string_view text) const
{
    return NumberOf(fonts, &VLXFontEntry::fontIndex, text, byNameOrIndex);
}

int VLXObjectLibrary::ColorNameToPen(std::string_view name) const
{
    return NumberOf(colors, &VLXColorEntry::pen, name, byName);
}

int VLXObjectLibrary::VectorNameToStyle(std::string_view name) const
{
    return NumberOf(vectors, &VLXVectorEntry::lineStyle, name, byName);
}

int VLXObjectLibrary::FontNameToIndex(std::string_view name) const
{
    return NumberOf(fonts, &VLXFontEntry::fontIndex, name, byName);
}

const char* VLXObjectLibrary::PenToColorRef(std::string* buffer, int pen) const
{
    return IndexOf(colors, { .pen = pen }, buffer);
}

const char* VLXObjectLibrary::StyleToVectorRef(std::string* buffer, int lineStyle) const
{
    return IndexOf(vectors, { .lineStyle = lineStyle }, buffer);
}

const char* VLXObjectLibrary::IndexToFontRef(std::string* buffer, int fontIndex) const
{
    IndexOf(fonts, { .fontIndex = fontIndex }, buffer);
    return buffer ? buffer->c_str() : nullptr;
}

void VLXObjectLibrary::NumberColors() { Number(colors, 'C'); }
void VLXObjectLibrary::NumberVectors() { Number(vectors, 'V'); }
void VLXObjectLibrary::NumberFonts() { Number(fonts, 'F'); }

int VLXObjectLibrary::AddColor(VLXColorEntry entry)
{
    entry.pen = VLXregisterPen(entry.red, entry.green, entry.blue);
    colors.AddTail(entry);
    colorCounter++;
    return entry.pen;
}

void VLXObjectLibrary::ModifyColor(const VLXColorEntry& entry)
{
    if (const auto position = colors.Find(entry)) {
        colors.SetAt(position, entry);
        VLXcreatePen(entry.pen, entry.red, entry.green, entry.blue);
    }
}

void VLXObjectLibrary::RemoveColor(const VLXColorEntry& entry)
{
    VLXcreatePen(entry.pen, 0, 0, 0);
    colors.RemoveAt(colors.Find(entry));
}

static VLXColorEntry ColorAt(VLXList<VLXColorEntry>::Position position)
{
    return position ? position->GetData() : VLXColorEntry { .alpha = 0 };
}

VLXColorEntry VLXObjectLibrary::GetColorByPen(int pen) const { return ColorAt(colors.Find({ .pen = pen })); }

VLXColorEntry VLXObjectLibrary::FirstColor() const { return ColorAt(colors.GetHeadPosition()); }

VLXColorEntry VLXObjectLibrary::NextColor(const VLXColorEntry& entry) const
{
    const auto position = colors.Find(entry);
    return ColorAt(position ? position->GetNext() : nullptr);
}

static std::string PatternOf(std::string_view stipple)
{
    stipple = stipple.substr(0, 127);
    std::string pattern(1, char(stipple.size()));
    for (char cell : stipple)
        pattern += char(cell - '0');
    return pattern;
}

int VLXObjectLibrary::AddVector(VLXVectorEntry entry)
{
    entry.lineStyle = VLXregisterLineStyle(PatternOf(entry.stipple).data());
    vectors.AddTail(entry);
    return entry.lineStyle;
}

void VLXObjectLibrary::ModifyVector(const VLXVectorEntry& entry)
{
    if (const auto position = vectors.Find(entry)) {
        vectors.SetAt(position, entry);
        VLXsetLineStyle(entry.lineStyle, PatternOf(entry.stipple).data());
    }
}

int VLXObjectLibrary::AddFont(VLXFontEntry entry)
{
    const VLXFont* font = VLXgetFont(entry.fontIndex);
    if (!font)
        return -1;
    entry.index = "F0"; // until the table is numbered
    entry.name = font->GetName();
    fonts.AddTail(entry);
    return entry.fontIndex;
}

static VLXFontEntry FontAt(VLXList<VLXFontEntry>::Position position)
{
    return position ? position->GetData() : VLXFontEntry { .fontIndex = -1 };
}

VLXFontEntry VLXObjectLibrary::GetFontByIndex(int fontIndex) const
{
    return FontAt(fonts.Find({ .fontIndex = fontIndex }));
}

VLXFontEntry VLXObjectLibrary::FirstFont() const { return FontAt(fonts.GetHeadPosition()); }

std::vector<std::string> VLXObjectLibrary::FontNames() const
{
    std::vector<std::string> names;
    for (const VLXFontEntry& entry : fonts)
        names.push_back(entry.name);
    return names;
}

void VLXdefaultColorTable(VLXObjectLibrary* library)
{
    static constexpr struct {
        const char* name;
        unsigned char red, green, blue;
    } colors[] = {
        { "Black", 0, 0, 0 },
        { "Dk Gray", 63, 63, 63 },
        { "Md Gray", 127, 127, 127 },
        { "Lt Gray", 191, 191, 191 },
        { "White", 255, 255, 255 },
        { "Dk Red", 191, 0, 0 },
        { "Red", 255, 0, 0 },
        { "Lt Red", 255, 63, 63 },
        { "Dk Yellow", 191, 191, 0 },
        { "Yellow", 255, 255, 0 },
        { "Lt Yellow", 255, 255, 63 },
        { "Dk Green", 0, 191, 0 },
        { "Green", 0, 255, 0 },
        { "Lt Green", 63, 255, 63 },
        { "Dk Cyan", 0, 191, 191 },
        { "Cyan", 0, 255, 255 },
        { "Lt Cyan", 63, 255, 255 },
        { "Dk Blue", 0, 0, 191 },
        { "Blue", 0, 0, 255 },
        { "Lt Blue", 63, 63, 255 },
        { "Dk Magenta", 191, 0, 191 },
        { "Magenta", 255, 0, 255 },
        { "Lt Magenta", 255, 63, 255 },
        { "Brown", 157, 79, 0 },
        { "Amber", 216, 156, 46 },
    };
    library->colors.RemoveAll();
    for (const auto& [name, red, green, blue] : colors)
        library->AddColor({ .name = name, .red = red, .green = green, .blue = blue });
    library->NumberColors();
}

void VLXdefaultVectorTable(VLXObjectLibrary* library)
{
    library->AddVector({ .name = "Solid", .stipple = "1" });
    library->AddVector({ .name = "Dash", .stipple = "1111100000" });
    library->AddVector({ .name = "Dbl Dash", .stipple = "1111111111000001111100000" });
    library->AddVector({ .name = "Dash Dot", .stipple = "1111111111000001100000" });
    library->NumberVectors();
}
