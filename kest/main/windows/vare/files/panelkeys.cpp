#include "kest/main/windows/vare/files/panelkeys.h"

#include "kest/components/print.h"
#include "kest/components/warning.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/record.h"

#include <cctype>

template <std::string VARE_PANEL::*text> static void ReadText(PanelRecord& record, VARE_PANEL& panel)
{
    record.Read(panel.*text, 49, "=");
}

static void ReadGraphics(PanelRecord& record, VARE_PANEL& panel) { record.Read(panel.graphics, "="); }

// Its presence counts, not its value.
static void ReadOverlap(PanelRecord&, VARE_PANEL& panel) { panel.overlaps = true; }

static void ReadLayoutEnable(PanelRecord& record, VARE_PANEL& panel)
{
    int enabled = 0;
    record.Read(enabled, "=");
    panel.isInLayouts = enabled != 0;
}

// Any character separates the value, a blank too.
static void ReadBorderStyle(PanelRecord& record, VARE_PANEL& panel)
{
    constexpr size_t valueAt = std::string_view("@BORDER_STYLE").size() + 1;
    if (record.key.size() > valueAt)
        panel.borderStyle = ToNumber(record.key.substr(valueAt));
    else
        record.Read(panel.borderStyle, ":,=");
    if (panel.borderStyle)
        panel.windowFlags = panel.borderStyle;
}

static void ReadBackground(PanelRecord& record, VARE_PANEL& panel)
{
    Picture picture = ReadPicture(record.Next(":,="), panel);
    if (!picture.bitmaps && !picture.rect)
        return;
    panel.backgroundKind = picture.kind;
    panel.backgroundBitmaps = picture.bitmaps;
    panel.backgroundRect = picture.rect;
}

// The bitmap-data file lies in one of the panel folders, or beside the panel's file.
static bool LoadBitmapData(const VARE_PANEL& panel)
{
    auto load
        = [&](std::string_view folder) { return IBISloadBmdFile(std::string(folder), panel.bitmapDataFile); };
    return AnyName(panelSettings.folder, load) || load(panel.folder);
}

// The first such file fills the bitmap cache for all panels.
static void ReadBitmapData(PanelRecord& record, VARE_PANEL& panel)
{
    record.Read(panel.bitmapDataFile, 259);
    if (!IsBitmapDataLoaded() && !LoadBitmapData(panel)) {
        ShowMessage("ERROR Message", "IBISload: Can not load BMD file.\n\n%s\\%s", panel.folder.c_str(),
            panel.bitmapDataFile.c_str());
    }
}

// The digit after O gives the options, after S the side, and after OO or SO whether places are in fractions.
static void ReadBarFlags(std::string_view flags, ConfigurationBar& bar)
{
    auto digit
        = [&](size_t at) { return at < flags.size() && isdigit(BYTE(flags[at])) ? flags[at] - '0' : 0; };
    for (size_t i = 0; i < flags.size(); i++) {
        if (flags[i] != 'O' && flags[i] != 'S')
            continue;
        char letter = flags[i++];
        if (i < flags.size() && flags[i] == 'O')
            bar.isInFractions = digit(++i) != 0;
        else
            (letter == 'O' ? bar.options : bar.side) = digit(i);
    }
}

// What the record doesn't give stays as it is.
static void ReadConfigurationBar(PanelRecord& record, VARE_PANEL&)
{
    ConfigurationBar& bar = panelSettings.bar;
    ReadBarFlags(record.Next(), bar);
    record.Read(bar.file, 254);
    if (!bar.isInFractions)
        record.Read(bar.designWidth) && record.Read(bar.designHeight);
    auto read = [&](double& part, int whole) {
        if (!record.Read(part))
            return false;
        if (!bar.isInFractions && whole != 0)
            part /= whole;
        return true;
    };
    read(bar.width, bar.designWidth) && read(bar.height, bar.designHeight) && read(bar.x, bar.designWidth)
        && read(bar.y, bar.designHeight);
}

enum KeyMatch { asWritten, inAnyCase, beginning };

struct PanelKey {
    std::string_view key;
    KeyMatch match; // of the record's key
    void (*read)(PanelRecord& record, VARE_PANEL& panel);
};

static constexpr PanelKey keys[] = {
    { "@PANEL_NAME", asWritten, ReadText<&VARE_PANEL::title> },
    { "@PANEL_DESCRIPTION", asWritten, ReadText<&VARE_PANEL::description> },
    { "@PANEL_AUTHOR", asWritten, ReadText<&VARE_PANEL::author> },
    { "@PANEL_PROJECT", asWritten, ReadText<&VARE_PANEL::project> },
    { "@PANEL_GRAPHICS", asWritten, ReadGraphics },
    { "@OVERLAP_ENABLE", beginning, ReadOverlap },
    { "@LAYOUT_ENABLE", inAnyCase, ReadLayoutEnable },
    { "@BORDER_STYLE", beginning, ReadBorderStyle },
    { "@BGND", beginning, ReadBackground },
    { "@BMAPDATA", asWritten, ReadBitmapData },
    { "@CFGBAR", beginning, ReadConfigurationBar },
    { "@COLR", beginning, IBISfileLoadColor },
};

static bool Matches(std::string_view recordKey, const PanelKey& key)
{
    if (key.match == asWritten)
        return recordKey == key.key;
    return SameIgnoringCase(
        key.match == beginning ? recordKey.substr(0, key.key.size()) : recordKey, key.key);
}

bool ReadPanelKey(PanelRecord& record, VARE_PANEL& panel)
{
    for (const PanelKey& key : keys) {
        if (Matches(record.key, key)) {
            key.read(record, panel);
            return true;
        }
    }
    return false;
}

void WritePanelKeys(std::string& file, const VARE_PANEL& panel)
{
    file += "//Panel Info\n";
    Print(file, "@PANEL_NAME=%s\n", panel.title.c_str());
    Print(file, "@PANEL_DESCRIPTION=%s\n", panel.description.c_str());
    Print(file, "@PANEL_AUTHOR=%s\n", panel.author.c_str());
    Print(file, "@PANEL_PROJECT=%s\n", panel.project.c_str());
    Print(file, "@PANEL_GRAPHICS=%d\n", panel.graphics);
    if (panel.overlaps)
        file += "@OVERLAP_ENABLE=1\n";
    Print(file, "@LAYOUT_ENABLE=%d\n", panel.isInLayouts);
    if (panel.borderStyle)
        Print(file, "@BORDER_STYLE=%d\n", panel.borderStyle);

    file += "//Background\n";
    if (panel.backgroundKind == 'B')
        file += "@BGND:@BMAP_000\n\n";
    else
        Print(file, "@BGND:@RECT_%03d\n\n", NumberOf(panel.backgroundRect, panel.rects));
    IBISwriteColors(file, panel);
}

void WriteBitmapDataKey(std::string& file, const VARE_PANEL& panel)
{
    if (!panel.bitmapDataFile.empty())
        Print(file, "//Bitmap Data (BMD)\n@BMAPDATA:%s\n\n", panel.bitmapDataFile.c_str());
}

void WriteConfigurationBar(std::string& file)
{
    const ConfigurationBar& bar = panelSettings.bar;
    if (bar.file.empty())
        return;
    Print(
        file, "@CFGBAR:O%dS%d%s:%s", bar.options, bar.side, bar.isInFractions ? "OO1" : "", bar.file.c_str());
    double across = 1, down = 1;
    if (!bar.isInFractions) {
        Print(file, ",%d,%d", bar.designWidth, bar.designHeight);
        across = bar.designWidth ? bar.designWidth : 1;
        down = bar.designHeight ? bar.designHeight : 1;
    }
    Print(file, ",%g,%g,%g,%g\n", bar.width * across, bar.height * down, bar.x * across, bar.y * down);
}
