// Hotspots in panel files:
//     @HOTS_012:{name}{description}{keys}:flags,[NOSCALE,]x,y,w,h,[{tooltip},]state,...[,@HSTYLE:style,...]
#include "kest/components/print.h"
#include "kest/components/warning.h"
#include "kest/main/windows/vare/core/panel.h"
#include "kest/main/windows/vare/draw/colors.h"
#include "kest/main/windows/vare/files/record.h"
#include "kest/main/windows/vare/items/highlights.h"

#include <cctype>

constexpr size_t mostStates = 3 * VARE_HOTSPOT::mostGroups, mostKeys = 15;
constexpr std::string_view styleKey = "@HSTYLE";

// 'A' is a character's code, 13 a key, -37 an extended key.
void IBISfileLoadHotspotKeys(VARE_HOTSPOT& hotspot, std::string_view keys)
{
    hotspot.keys.clear();
    AnyName(keys, [&](std::string_view key) {
        int number = ToNumber(key);
        if (key.starts_with('\'') && key.size() > 1)
            hotspot.keys.push_back(BYTE(key[1]));
        else if (number < 0)
            hotspot.keys.push_back(int(unsigned(-number) | extendedKey));
        else if (number > 0)
            hotspot.keys.push_back(number);
        return hotspot.keys.size() == mostKeys;
    });
}

// Letters up to the first N, some with digits behind them.
static void ReadFlags(VARE_HOTSPOT& hotspot, std::string_view flags)
{
    auto take = [&](size_t digits) {
        std::string_view number = flags.substr(0, digits);
        flags.remove_prefix(number.size());
        return ToNumber(number);
    };
    while (!flags.empty() && flags[0] != 'N') {
        char letter = flags[0];
        flags.remove_prefix(1);
        if (letter == 'T' || letter == 'S')
            hotspot.type = letter;
        else if (letter == 'I')
            hotspot.state = take(1);
        else if (letter == 'G')
            hotspot.radioGroup = take(3);
        else if (letter == 'H')
            hotspot.hoverMode = take(1);
        else if (letter == 'R') // the digits of its count are passed over like any other character
            hotspot.repeatCount
                = flags.empty() || !isdigit(BYTE(flags[0])) ? 1 : ToNumber(flags.substr(0, 2));
    }
}

// The next fields, as long as they are numbers.
static std::vector<int> NextNumbers(PanelRecord& record, size_t most)
{
    std::vector<int> numbers;
    for (PanelRecord ahead = record; numbers.size() < most; record = ahead) {
        std::string_view field = ahead.Next();
        if (field.empty() || field.find_first_not_of("0123456789+- ") != field.npos)
            break;
        numbers.push_back(ToNumber(field));
    }
    return numbers;
}

// A bitmap or sub-panel is followed by its place, which all states share, and a sub-panel by its size, too.
// When the record ends before that, the place is the hotspot's own corner.
static void ReadStatePlace(PanelRecord& record, VARE_HOTSPOT& hotspot, char kind)
{
    std::vector<int> numbers = NextNumbers(record, kind == 'I' ? 4 : 2);
    const RECT& own = hotspot.rect.design;
    if (numbers.size() >= 2)
        hotspot.statePosition.Set({ numbers[0], numbers[1] });
    else if (record.IsAtEnd())
        hotspot.statePosition.Set({ own.left, own.top });
    else
        return;
    if (kind == 'I')
        hotspot.subPanelSize.Set(numbers.size() == 4 ? SIZE { numbers[2], numbers[3] } : SIZE { -1, -1 });
}

// The states end at "@HSTYLE" or with the record; false for the latter.
static bool ReadStates(PanelRecord& record, std::string_view field, VARE_HOTSPOT& hotspot, VARE_PANEL& panel)
{
    for (; !field.empty(); field = record.NextWithBraces()) {
        if (SameIgnoringCase(field.substr(0, styleKey.size()), styleKey)) {
            record.Read(hotspot.style);
            return true;
        }
        Picture picture = ReadPicture(BeforeBraces(field), panel);
        if (picture.kind == 'B' || picture.kind == 'I')
            ReadStatePlace(record, hotspot, picture.kind);
        if (hotspot.states.size() < mostStates)
            hotspot.states.push_back(picture);
    }
    return false;
}

// What is left empty keeps its value.
static void ReadInPlace(PanelRecord& record, auto&... values)
{
    auto read = [&](auto& value) {
        const std::string_view field = record.NextInPlace();
        if (field.empty())
            return;
        if constexpr (std::is_same_v<decltype(value), float&>)
            value = float(ToReal(field));
        else
            value = ToNumber(field);
    };
    (read(values), ...);
}

static void ReadStyle(PanelRecord& record, VARE_HOTSPOT& hotspot, VARE_PANEL& panel)
{
    if (hotspot.style == ownText) {
        std::string_view text = record.Next(",");
        if (!text.starts_with('\'')) {
            ShowMessage("ERROR Message",
                "IBISfileLoadHotspot(): The text has to be specified for the text highlight");
            return;
        }
        text.remove_prefix(1);
        hotspot.text = Cut(text.substr(0, text.rfind('\'')), 254);
    }
    std::string_view object = record.NextInPlace();
    if (object.starts_with("@OBJ"))
        hotspot.object = ItemNamedBy(object, panel.objects);
    if (hotspot.style == otherGroup) {
        ReadInPlace(record, hotspot.normalGroup, hotspot.hoverGroup);
        return;
    }
    Box area = hotspot.styleArea.design;
    POINT position = hotspot.stylePosition.design;
    ReadInPlace(record, area.x, area.y, area.width, area.height, position.x, position.y);
    hotspot.styleArea.Set(area);
    hotspot.stylePosition.Set(position);
    if (const std::string_view color = record.NextInPlace(); !color.empty())
        hotspot.color = IBIScolorFromName(color);
    ReadInPlace(record, hotspot.lineWidth, hotspot.reals[0], hotspot.reals[1], hotspot.reals[2]);
}

void IBISfileLoadHotspot(PanelRecord& record, VARE_HOTSPOT& hotspot, VARE_PANEL& panel)
{
    hotspot = {};
    std::string_view keys;
    if (record.HasName()) {
        BracedTexts names = SplitBraces(record.NextWithBraces(":"));
        hotspot.name = Cut(names.first, 49);
        hotspot.description = Cut(names.second, 254);
        keys = names.third;
    } else {
        hotspot.name = Printed("HS%03d", record.number);
    }
    ReadFlags(hotspot, record.Next());

    std::string_view field = record.Next();
    hotspot.isUnscaled = field.find("NOSCALE") != field.npos;
    Box box;
    if (hotspot.isUnscaled)
        record.Read(box.x);
    else
        box.x = ToNumber(field);
    record.Read(box.y) && record.Read(box.width) && record.Read(box.height);
    hotspot.rect.Set(ToRect(box));
    hotspot.styleArea.Set(box);
    hotspot.stylePosition.Set({ box.x, box.y });
    hotspot.statePosition.Set({ box.x, box.y });

    field = record.NextWithBraces();
    if (field.starts_with('{')) {
        hotspot.tooltip = Cut(SplitBraces(field).first, 99);
        field = record.NextWithBraces();
    }
    if (ReadStates(record, field, hotspot, panel))
        ReadStyle(record, hotspot, panel);
    hotspot.hoverHold = hotspot.style == otherGroup ? 0 : 3;
    IBISfileLoadHotspotKeys(hotspot, keys);
}

static void WriteKeys(std::string& file, const VARE_HOTSPOT& hotspot)
{
    if (hotspot.keys.empty())
        return;
    const char* separator = "{";
    for (int key : hotspot.keys) {
        bool isExtended = unsigned(key) & extendedKey;
        int number = int(unsigned(key) & ~extendedKey);
        Print(file, "%s%d", separator, isExtended ? -number : number);
        separator = ",";
    }
    file += "}";
}

static void WriteFlags(std::string& file, const VARE_HOTSPOT& hotspot)
{
    if (hotspot.type)
        file += hotspot.type;
    if (hotspot.radioGroup)
        Print(file, "G%03d", hotspot.radioGroup);
    if (hotspot.state > 0 && hotspot.state < 10)
        Print(file, "I%d", hotspot.state);
    if (hotspot.repeatCount)
        Print(file, "R%02d", hotspot.repeatCount);
    if (hotspot.hoverMode)
        Print(file, "H%d", hotspot.hoverMode);
    file += hotspot.isUnscaled ? "N,NOSCALE," : "N,";
}

static void WriteStates(
    std::string& file, const VARE_HOTSPOT& hotspot, const VARE_PANEL& panel, const BitmapTable& bitmaps)
{
    for (size_t i = 0; i < hotspot.states.size(); i++) {
        const Picture& picture = hotspot.states[i];
        file += i > 0 && i % 3 == 0 ? ",\\\n\t" : ",";
        file += PictureField(picture, panel, bitmaps);
        if (picture.kind == 'B' || picture.kind == 'I')
            Print(file, ":%d:%d", hotspot.statePosition.design.x, hotspot.statePosition.design.y);
        if (picture.kind == 'I' && hotspot.subPanelSize.design.cx >= 0)
            Print(file, ":%d:%d", hotspot.subPanelSize.design.cx, hotspot.subPanelSize.design.cy);
    }
}

static void WriteStyle(std::string& file, const VARE_HOTSPOT& hotspot, const VARE_PANEL& panel)
{
    if (!hotspot.style)
        return;
    Print(file, ",\\\n\t@HSTYLE:%d", hotspot.style);
    if (hotspot.style == ownText)
        Print(file, ",'%s'", hotspot.text.c_str());
    if (hotspot.object)
        Print(file, ",@OBJ_%03d", NumberOf(hotspot.object, panel.objects));
    else
        file += ",@N";
    if (hotspot.style == otherGroup) {
        Print(file, ",%d,%d", hotspot.normalGroup, hotspot.hoverGroup);
        return;
    }
    const Box& area = hotspot.styleArea.design;
    const POINT& position = hotspot.stylePosition.design;
    Print(file, ",%d,%d,%d,%d,%d,%d,%s,%d,%g,%g,%g", area.x, area.y, area.width, area.height, position.x,
        position.y, IBIScolorToName(hotspot.color).c_str(), hotspot.lineWidth, hotspot.reals[0],
        hotspot.reals[1], hotspot.reals[2]);
}

void IBISfileSaveHotspots(std::string& file, const VARE_PANEL& panel, const BitmapTable& bitmaps)
{
    file += "//Hotspots\n";
    for (const VARE_HOTSPOT& hotspot : panel.hotspots) {
        Print(file, "@HOTS_%03d:{%s}", NumberOf(&hotspot, panel.hotspots), hotspot.name.c_str());
        if (!hotspot.description.empty() || !hotspot.keys.empty())
            Print(file, "{%s}", hotspot.description.c_str());
        WriteKeys(file, hotspot);
        file += ":";
        WriteFlags(file, hotspot);
        Box box = ToBox(hotspot.rect.design);
        Print(file, "%d,%d,%d,%d", box.x, box.y, box.width, box.height);
        if (!hotspot.tooltip.empty())
            Print(file, ",{%s}", hotspot.tooltip.c_str());
        WriteStates(file, hotspot, panel, bitmaps);
        WriteStyle(file, hotspot, panel);
        file += "\n";
    }
}
