#include "kest/main/windows/vare/files/panelwriter.h"

#include "kest/components/print.h"
#include "kest/components/warning.h"
#include "kest/main/windows/vare/bitmaps/table.h"
#include "kest/main/windows/vare/core/kinds.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/files/panelkeys.h"
#include "kest/main/windows/vare/files/paths.h"

// The kinds in the order of the count line, and in that of their records: shapes stand behind the states and
// points that they copy when they are read.
constexpr std::string_view counted[]
    = { "@BMAP", "@HOTS", "@RECT", "@ELEM", "@VARE", "@SLDR", "@OBJ", "@FONT", "@TEXT", "@EDIT", "@LIST",
          "@LISTVIEW", "@IMAGELIST", "@TREEVIEW", "@COMBOBOX", "@KNOB", "@DRAWOBJECT", "@DRAWREGION",
          "@POLYGONSTATE", "@POLYGONPOINTS", "@POLYGON", "@ELLIPSE", "@ANIMATION", "@ROLLDIGIT" };
constexpr std::string_view beforeBitmapData[] = { "@FONT", "@TEXT", "@RECT" };
constexpr std::string_view afterBitmapData[] = { "@VARE", "@BMAP", "@POLYGONSTATE", "@POLYGONPOINTS",
    "@ANIMATION", "@HOTS", "@ELEM", "@SLDR", "@OBJ", "@EDIT", "@LIST", "@IMAGELIST", "@LISTVIEW", "@TREEVIEW",
    "@COMBOBOX", "@KNOB", "@DRAWOBJECT", "@DRAWREGION", "@POLYGON", "@ELLIPSE", "@ROLLDIGIT" };

static const ItemKind& KindWith(std::string_view key)
{
    return **std::ranges::find(ItemKinds(), key, &ItemKind::key);
}

// Bitmaps, shape states and point lists are no items: they are collected from those that use them.
static int RecordsOf(std::string_view key, const VARE_PANEL& panel, const BitmapTable& bitmaps)
{
    if (key == "@BMAP")
        return int(bitmaps.sets.size());
    if (key == "@POLYGONSTATE")
        return int(IBIScollectShapeStates(panel).size());
    return KindWith(key == "@POLYGONPOINTS" ? "@POLYGON" : key).Count(panel);
}

std::string PanelFileText(const VARE_PANEL& panel)
{
    BitmapTable bitmaps;
    IBIScollectBitmapSets(&panel, &bitmaps);
    std::string file = "@QXVIBISv1.0\n@VARE:";
    for (std::string_view key : counted) {
        if (int count = RecordsOf(key, panel, bitmaps))
            Print(file, "%s_%03d:", key == "@OBJ" ? "@OBJN" : key.data(), count);
    }
    file += "\n\n";

    auto writeRecords = [&](std::string_view key) {
        if (RecordsOf(key, panel, bitmaps) == 0)
            return;
        KindWith(key).Save(file, panel, bitmaps);
        file += "\n";
    };
    WritePanelKeys(file, panel);
    std::ranges::for_each(beforeBitmapData, writeRecords);
    WriteBitmapDataKey(file, panel);
    std::ranges::for_each(afterBitmapData, writeRecords);
    if (!panel.parent) // a second record would mix with that of the top file
        WriteConfigurationBar(file);
    return file;
}

// Whoever names a panel's file may give the extension with it.
static std::string WithExtension(const std::string& file, const char* extension)
{
    return LowerCase(file).find(".ibs") == file.npos ? file + extension : file;
}

// The reader looks for a sub-panel's file from the panel folders, not from the folder of its parent.
static std::string PathForReader(const VARE_PANEL& panel)
{
    std::optional<std::string> shortest;
    AnyName(panelSettings.folder, [&](std::string_view folder) {
        std::string way = IBISmakeRelativePath(std::string(folder), panel.folder);
        if (!shortest || way.size() < shortest->size())
            shortest = way;
        return false;
    });
    std::string file = WithExtension(panel.fileName, ".IBS");
    return panel.folder.empty() || !shortest || shortest->empty() ? file : *shortest + "\\" + file;
}

void IBISwriteSubPanels(std::string& file, const VARE_PANEL& panel)
{
    file += "//VARE panels\n";
    for (size_t i = 0; i < panel.subPanels.size(); i++) {
        const VARE_PANEL& subPanel = *panel.subPanels[i];
        if (subPanel.fileName.empty())
            continue;
        Box place = ToBox(subPanel.rect.design);
        std::string name = subPanel.name.empty() ? subPanel.fileName : subPanel.name;
        if (!subPanel.caption.empty())
            name += "/" + subPanel.caption;
        Print(file, "@VARE_%03d:%s,{%s}%d,%d,%d,%d\n", int(i), PathForReader(subPanel).c_str(), name.c_str(),
            place.x, place.y, place.width, place.height);
    }
}

static std::string BackupOf(const std::string& path)
{
    return path.substr(0, path.find('.', path.find_last_of("\\/") + 1)) + ".bak";
}

static bool IsReadOnly(const std::string& path)
{
    DWORD attributes = GetFileAttributesA(path.c_str());
    return attributes != INVALID_FILE_ATTRIBUTES && attributes & FILE_ATTRIBUTE_READONLY;
}

// A read-only file won't be overwritten, so its older backup stays.
static void KeepBackup(const std::string& path, const std::string& backup)
{
    if (std::optional<std::string> before = ReadWholeFile(path); before && !IsReadOnly(path))
        ReplaceWholeFile(backup, *before);
}

static std::string NotWritten(const std::string& path)
{
    return Printed("Unable to open %s.\nThe file is probably read only.", path.c_str());
}

bool IBISwritePanelFile(Text name, const VARE_PANEL* panel)
{
    std::string path(name);
    KeepBackup(path, BackupOf(path));
    if (ReplaceWholeFile(path, PanelFileText(*panel)))
        return true;
    ShowMessage("ERROR Message", "%s", NotWritten(path).c_str());
    return false;
}

static bool MayOverwrite(const std::string& path)
{
    constexpr auto caption = "VARE Editor";
    if (!IsReadOnly(path))
        return true;
    std::string question = Printed("%s\n\nThis file is read-only. Do you want to overwrite?", path.c_str());
    if (MessageBoxA(panelSystem.mainWindow, question.c_str(), caption, MB_ICONWARNING | MB_YESNO) != IDYES) {
        MessageBoxA(panelSystem.mainWindow, "Data will not be saved.", caption, MB_ICONWARNING);
        return false;
    }
    SetFileAttributesA(path.c_str(), GetFileAttributesA(path.c_str()) & ~FILE_ATTRIBUTE_READONLY);
    return true;
}

bool IBISsave(Text layoutFile, VARE_PANEL* panel, const VARE_CONFIG* layouts)
{
    panel->fileName = LowerCase(panel->fileName);
    std::string panelPath = panel->folder + "\\" + WithExtension(panel->fileName, ".ibs");
    std::string layoutPath(layoutFile);
    if (!MayOverwrite(panelPath))
        return false;

    // Layouts and panels often go by one name: then the backup of the layouts keeps their extension.
    std::string backup = BackupOf(layoutPath);
    bool isTaken = SameIgnoringCase(IBISnormalizePath(backup), IBISnormalizePath(BackupOf(panelPath)));
    KeepBackup(layoutPath, isTaken ? layoutPath + ".bak" : backup);
    if (!IBISwriteConfig(layoutPath, layouts)) {
        MessageBoxA(panelSystem.mainWindow, NotWritten(layoutPath).c_str(), nullptr, MB_OK);
        return false;
    }
    IBISsortPanel(panel);
    return IBISwritePanelFile(panelPath, panel);
}
