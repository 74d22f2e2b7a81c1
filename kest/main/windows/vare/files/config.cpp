#include "kest/main/windows/vare/files/config.h"

#include <programtext.h>

#include "kest/components/print.h"
#include "kest/components/warning.h"
#include "kest/main/windows/vare/core/tree.h"
#include "kest/main/windows/vare/files/lines.h"
#include "kest/main/windows/vare/files/record.h"

constexpr int mostLayouts = 1000, mostPanels = 1000; // in a file

static bool Refuse(const std::string& reason)
{
    ShowMessage("ERROR Message", "%s", reason.c_str());
    return false;
}

static bool RefuseCorrupted() { return Refuse("VARE config file: probably corrupted taskbar cfg"); }

// A file is read again and again: once is enough.
static void ReportOnce(const std::string& text)
{
    static std::vector<std::string> reported;
    if (std::ranges::count(reported, text))
        return;
    reported.push_back(text);
    Refuse(text);
}

VARE_CONFIG layoutEditorConfig;

class ConfigReader {
public:
    ConfigReader(VARE_CONFIG& config, bool forEditor)
        : config(config)
        , forEditor(forEditor)
    {
    }

    bool Read(PanelRecord record);
    bool Finish() const;

private:
    bool ReadCount(PanelRecord& record);
    bool ReadLayout(PanelRecord& record);
    bool ReadPanel(PanelRecord& record);
    void ReadCoordinateStyle(PanelRecord& record);
    void ReadDesignSize(PanelRecord& record);
    void ReadBackground(PanelRecord& record);
    void ReadPlace(PanelRecord& record, VARE_PLACEMENT& place, bool isInPixels) const;
    SIZE WholeInPixels() const;
    void ReadWindow(PanelRecord& record, VARE_LAYOUTPANEL& row) const;
    int MostPanels() const { return forEditor ? panelCapacity : mostPanels; }

    VARE_CONFIG& config;
    bool forEditor;
    VARE_LAYOUT* layout = nullptr; // that rows belong to
    bool hasCount = false;
    size_t layoutsRead = 0;
    bool isInPixels = true; // else places are parts of the screen
    SIZE reference { 1, 1 }; // that pixels are parts of
};

bool ConfigReader::Read(PanelRecord record)
{
    std::string_view key = record.key;
    if (SameIgnoringCase(key, "@DEFAULT_CONFIG"))
        config.defaultLayout = record.Next();
    else if (SameIgnoringCase(key, "@BACKGROUND_COLOR"))
        ReadBackground(record);
    else if (key.starts_with("@COORDSTYLE"))
        ReadCoordinateStyle(record);
    else if (key.starts_with("@DESIGNSIZ"))
        ReadDesignSize(record);
    else if (key.starts_with("@CONFIG"))
        return hasCount ? ReadLayout(record) : ReadCount(record);
    else if (key.starts_with("@VARE"))
        return ReadPanel(record);
    return true;
}

// Of a file that was cut short the editor would save only what is left.
bool ConfigReader::Finish() const
{
    auto isWhole = [](const VARE_LAYOUT& each) {
        return !each.name.empty()
            && std::ranges::none_of(each.panels, [](auto& row) { return row.name.empty(); });
    };
    return !forEditor || (hasCount && std::ranges::all_of(config.layouts, isWhole)) || RefuseCorrupted();
}

// @CONFIG:@CONFIG_002 says that two layouts follow.
bool ConfigReader::ReadCount(PanelRecord& record)
{
    int count = NumberInField(record.Next());
    if (count < 0 || count > (forEditor ? layoutCapacity : mostLayouts))
        return RefuseCorrupted();
    config.layouts.resize(count);
    hasCount = true;
    return true;
}

static int NumberBehind(std::string_view key, std::string_view record)
{
    return ToNumber(record.substr(key.size()));
}

// @CONFIG000:{name},panels,virtual[,SCALE or NOSCALE][,INVISIBLE]
bool ConfigReader::ReadLayout(PanelRecord& record)
{
    if (layoutsRead++ >= config.layouts.size())
        return forEditor && RefuseCorrupted(); // more than were announced
    int number = NumberBehind("@CONFIG", record.key), count = 0, isVirtual = 0;
    if (number < 0 || number >= int(config.layouts.size()))
        return RefuseCorrupted();
    layout = &config.layouts[number];
    *layout = {};
    layout->name = SplitBraces(record.Next(",")).first;
    record.Read(count);
    record.Read(isVirtual);
    layout->isVirtual = isVirtual != 0;
    layout->isScalable = !record.Next().starts_with("NOSCALE");
    layout->isVisible = record.Next() != "INVISIBLE";
    if (count < 0 || count > MostPanels())
        return RefuseCorrupted();
    if (forEditor)
        layout->panels.reserve(panelCapacity);
    layout->panels.resize(count);
    return true;
}

struct RowFlag {
    std::string_view word;
    LayoutPanelKind kind;
};
constexpr RowFlag rowFlags[] = {
    { "VIRTUAL", virtualPanel },
    { "MOVABLE", movablePanel },
    { "SCREEN_SELECTOR_PARENT", screenSelectorParent },
    { "POPUP", popupPanel },
    { "POPUPICON", popupIconPanel },
};

static LayoutPanelKind KindOf(std::string_view word)
{
    for (const RowFlag& flag : rowFlags) {
        if (SameIgnoringCase(word, flag.word))
            return flag.kind;
    }
    return SameIgnoringCase(word.substr(0, 5), "POPUP") ? popupPanel : plainPanel;
}

// @VARE000:file,x,y,width,height[,flag][,the window of a virtual panel]
bool ConfigReader::ReadPanel(PanelRecord& record)
{
    int number = NumberBehind("@VARE", record.key);
    if (!layout || number < 0 || number >= MostPanels())
        return RefuseCorrupted();
    if (number >= int(layout->panels.size())) // the layout's record has announced fewer
        layout->panels.resize(number + 1);
    std::string_view file = record.Next(",");
    const std::string name = Cut(file.substr(0, file.find('.')), 49);
    VARE_LAYOUTPANEL& row = layout->panels[number];
    row = { .name = name, .panel = IBISfindPanel(panelSystem.root, name) };
    if (!row.panel) // its row stays, for the editor to write back
        ReportOnce("VARE config file: unable to find " + name + " panel");

    ReadPlace(record, row.rect, isInPixels);
    row.windowRect = row.rect;
    PanelRecord ahead = record;
    std::string_view flag = ahead.Next();
    if (!flag.empty() && isalpha(BYTE(flag[0]))) {
        record = ahead;
        row.kind = KindOf(flag);
    }
    if (row.kind == popupPanel || row.kind == popupIconPanel) {
        ReadPlace(record, row.popup.rect, true);
        row.popup.windowRect = row.popup.rect;
    }
    ReadWindow(record, row);
    return true;
}

void ConfigReader::ReadPlace(PanelRecord& record, VARE_PLACEMENT& place, bool isInPixels) const
{
    const SIZE all = WholeInPixels();
    auto read = [&](int& pixels, float& part, int whole) {
        if (!isInPixels)
            return record.Read(part);
        if (!record.Read(pixels))
            return false;
        part = float(double(pixels) / whole);
        return true;
    };
    Box& box = place.pixels;
    read(box.x, place.x, all.cx) && read(box.y, place.y, all.cy) && read(box.width, place.width, all.cx)
        && read(box.height, place.height, all.cy);
}

// Pop-ups have places in pixels even in a file of fractions: those of its design size, or of the screen.
SIZE ConfigReader::WholeInPixels() const
{
    bool isKnown = isInPixels || reference.cx > 1;
    return isKnown ? reference
                   : SIZE { std::max(panelSystem.screenWidth, 1), std::max(panelSystem.screenHeight, 1) };
}

void ConfigReader::ReadWindow(PanelRecord& record, VARE_LAYOUTPANEL& row) const
{
    PanelRecord ahead = record;
    if (ahead.Next().empty())
        return;
    ReadPlace(record, row.windowRect, isInPixels);
    if (row.panel && isInPixels)
        row.panel->view = { row.windowRect.pixels.width - 2, row.windowRect.pixels.height - 2 };
    POINT scroll {};
    record.Read(scroll.x) && record.Read(scroll.y);
    if (isInPixels) {
        row.viewportX = scroll.x;
        row.viewportY = scroll.y;
    }
    record.Read(row.scaleX) && record.Read(row.scaleY);
}

void ConfigReader::ReadCoordinateStyle(PanelRecord& record)
{
    int style = 0, width = 0, height = 0;
    record.Read(style);
    isInPixels = style == 0;
    if (!isInPixels)
        return;
    record.Read(width) && record.Read(height);
    config.designWidth = width;
    config.designHeight = height;
    reference = width > 0 && height > 0 ? SIZE { width, height } : SIZE { 1, 1 };
}

void ConfigReader::ReadDesignSize(PanelRecord& record)
{
    int width = 0, height = 0;
    record.Read(width) && record.Read(height);
    if (width <= 0 || height <= 0)
        return;
    if (config.designSizes.empty())
        reference = { width, height };
    config.designSizes.push_back({ width, height });
}

void ConfigReader::ReadBackground(PanelRecord& record)
{
    int red = 0, green = 0, blue = 0;
    record.Read(red) && record.Read(green) && record.Read(blue);
    config.backgroundColor = RGB(BYTE(red), BYTE(green), BYTE(blue));
}

std::optional<std::string> ReadFromPanelFolders(Text path)
{
    FilePointer file = IBISfopenSearch(path, "rb");
    if (!file)
        return std::nullopt;
    constexpr size_t largest = 100'000'000; // a lesson may name any file
    std::string text;
    char part[4096];
    while (size_t length = fread(part, 1, sizeof part, file.get())) {
        text.append(part, length);
        if (text.size() > largest)
            return std::nullopt;
    }
    return ProgramText(text);
}

std::vector<std::string> LayoutNamesIn(Text path)
{
    const std::string text = ReadFromPanelFolders(path).value_or("");
    PanelLines lines(text);
    std::vector<std::string> names;
    std::string_view line;
    while (lines.Next(line)) {
        PanelRecord record(line);
        if (!record.key.starts_with("@CONFIG"))
            continue;
        const std::string_view name = record.Next(",");
        if (name.starts_with('{'))
            names.emplace_back(SplitBraces(name).first);
    }
    return names;
}

static bool ReadConfig(const std::string& path, VARE_CONFIG& config, bool forEditor)
{
    std::optional<std::string> text = ReadFromPanelFolders(path);
    if (!text)
        return Refuse("VARE: Unable to open " + path);
    PanelLines lines(*text);
    std::string_view line;
    if (!lines.Next(line) || line != "@QXVIBISv1.0")
        return Refuse("VARE Config: invalid header format");
    ConfigReader reader(config, forEditor);
    while (lines.Next(line)) {
        if (line.starts_with('@') && !reader.Read(PanelRecord(line)))
            return false;
    }
    return reader.Finish();
}

int IBISloadConfig(Text path, VARE_CONFIG* config, bool forEditor)
{
    if (path.empty())
        return 1;
    std::string name(path); // a copy: path may be the configuration's own name, which goes now
    IBIScfgAlloc(name, config);
    return ReadConfig(name, *config, forEditor) ? 0 : 1;
}

static bool WasReadAsFractions(const VARE_PLACEMENT& place)
{
    return place.pixels == Box {} && (place.x != 0 || place.y != 0 || place.width != 0 || place.height != 0);
}

// A file in fractions has no design size: it gets that of the screen.
static SIZE DesignSizeToWrite(const VARE_CONFIG& config)
{
    bool hasFractions = std::ranges::any_of(config.layouts, [](const VARE_LAYOUT& layout) {
        return std::ranges::any_of(layout.panels, WasReadAsFractions, &VARE_LAYOUTPANEL::rect);
    });
    if (hasFractions && (config.designWidth <= 0 || config.designHeight <= 0))
        return { panelSystem.screenWidth, panelSystem.screenHeight };
    return { config.designWidth, config.designHeight };
}

static void WritePlace(std::string& file, const VARE_PLACEMENT& place, SIZE reference)
{
    Box box = WasReadAsFractions(place) ? place.PartOf(reference) : place.pixels;
    Print(file, ",%d,%d,%d,%d", box.x, box.y, box.width, box.height);
}

static void WriteFlag(std::string& file, LayoutPanelKind kind)
{
    const RowFlag* flag = std::ranges::find(rowFlags, kind, &RowFlag::kind);
    Print(file, ",%s", flag->word.data());
}

static void WriteRow(std::string& file, int number, const VARE_LAYOUTPANEL& row, SIZE reference)
{
    const VARE_PANEL* panel = IBISfindPanel(panelSystem.root, row.name);
    Print(file, "@VARE%.3d:%s", number, panel ? panel->name.c_str() : row.name.c_str());
    WritePlace(file, row.rect, reference);
    if (row.kind == virtualPanel) {
        WriteFlag(file, virtualPanel);
        WritePlace(file, row.windowRect, reference);
        Print(file, ",%d,%d,%.2f,%.2f", row.viewportX, row.viewportY, row.scaleX, row.scaleY);
    } else if (row.popup.HasSize()) {
        WriteFlag(file, row.kind == popupPanel ? popupPanel : popupIconPanel);
        WritePlace(file, row.popup.rect, reference);
    } else if (row.kind == movablePanel || row.kind == screenSelectorParent) {
        WriteFlag(file, row.kind);
    }
    file += "\n";
}

static void WriteLayout(std::string& file, int number, const VARE_LAYOUT& layout, SIZE reference)
{
    Print(file, "@CONFIG%.3d:{%s},%d,%d,%s%s\n", number, layout.name.c_str(), int(layout.panels.size()),
        layout.isVirtual, layout.isScalable ? "SCALE" : "NOSCALE", layout.isVisible ? "" : ",INVISIBLE");
    for (const VARE_LAYOUTPANEL& row : layout.panels) {
        if (!row.name.empty()) // else it was announced, but not there
            WriteRow(file, NumberOf(&row, layout.panels), row, reference);
    }
    file += "\n";
}

bool IBISwriteConfig(Text path, const VARE_CONFIG* config)
{
    std::string file = Printed("@QXVIBISv1.0\n@CONFIG:@CONFIG_%.3d\n", int(config->layouts.size()));
    Print(file, "%s@DEFAULT_CONFIG=%s\n", config->defaultLayout.empty() ? "//" : "",
        config->defaultLayout.c_str());
    if (std::optional<COLORREF> color = config->backgroundColor)
        Print(file, "@BACKGROUND_COLOR:%d,%d,%d\n", GetRValue(*color), GetGValue(*color), GetBValue(*color));
    SIZE design = DesignSizeToWrite(*config);
    Print(file, "@COORDSTYLE:0,%d,%d\n", design.cx, design.cy);
    for (const SIZE& size : config->designSizes)
        Print(file, "@DESIGNSIZE:%d,%d\n", size.cx, size.cy);
    file += "\n";

    SIZE reference = config->designSizes.empty() ? design : config->designSizes[0]; // as the reader has it
    for (const VARE_LAYOUT& layout : config->layouts)
        WriteLayout(file, NumberOf(&layout, config->layouts), layout, reference);
    return ReplaceWholeFile(std::string(path), file);
}

int IBIScfgAlloc(Text path, VARE_CONFIG* config)
{
    std::string name(path);
    IBIScfgFree(config);
    config->fileName = name;
    config->layouts.reserve(layoutCapacity); // the layout editor adds some while it points at others
    return 0;
}

VARE_CONFIG* IBIScfgFree(VARE_CONFIG* config)
{
    *config = {};
    return config;
}

bool IBIScfgGetBackground(const VARE_CONFIG* config, COLORREF* color)
{
    *color = config->backgroundColor.value_or(0);
    return config->backgroundColor.has_value();
}

const char* IBIScfgDefaultName(const VARE_CONFIG* config) { return config->defaultLayout.c_str(); }

VARE_LAYOUT* IBISfindConfig(Text layout, VARE_CONFIG* config)
{
    return config ? FindByName(config->layouts, layout) : nullptr;
}

int IBIScfgIndexOf(Text layout, VARE_CONFIG* config)
{
    config = config ? config : panelSystem.ownConfig;
    const VARE_LAYOUT* found = IBISfindConfig(layout, config);
    return found ? int(found - config->layouts.data()) : -1;
}

int FirstLayoutToShow(const VARE_CONFIG& config)
{
    const auto& layouts = config.layouts;
    auto isDefault
        = [&](const VARE_LAYOUT& layout) { return SameIgnoringCase(layout.name, config.defaultLayout); };
    auto first = std::ranges::find_if(layouts, isDefault);
    if (first == layouts.end())
        first = std::ranges::find(layouts, true, &VARE_LAYOUT::isVisible);
    return first == layouts.end() ? 0 : int(first - layouts.begin());
}

VARE_LAYOUT* IBIScfgCurrent(VARE_CONFIG* config)
{
    config = config ? config : panelSystem.ownConfig;
    if (!config || config->layouts.empty())
        return nullptr;
    int& current = config->currentLayout;
    if (current == VARE_CONFIG::isGone)
        return nullptr;
    if (current < 0 || current >= int(config->layouts.size()))
        current = FirstLayoutToShow(*config);
    return &config->layouts[current];
}

FilePointer IBISfopenSearch(Text path, const char* mode)
{
    std::string given(path);
    size_t slash = given.rfind('\\');
    FilePointer file = slash == given.npos ? nullptr : OpenFilePath(given, mode);
    std::string name = given.substr(slash == given.npos ? 0 : slash + 1);
    auto open = [&](std::string_view folder) {
        file = OpenFilePath(std::string(folder) + "\\" + name, mode);
        return file != nullptr;
    };
    if (file || AnyName(panelSettings.folder, open))
        return file;
    return OpenFilePath(given, mode);
}
