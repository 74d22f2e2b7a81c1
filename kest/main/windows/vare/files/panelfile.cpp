#include "kest/main/windows/vare/files/panelfile.h"

#include "kest/components/warning.h"
#include "kest/main/windows/vare/core/kinds.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/lines.h"
#include "kest/main/windows/vare/files/panelkeys.h"
#include "kest/main/windows/vare/files/reading.h"
#include "kest/main/windows/vare/files/record.h"

#include <openfile.h>
#include <optional>

std::string FindInPanelFolders(std::string_view file)
{
    std::string first, found;
    AnyName(panelSettings.folder, [&](std::string_view folder) {
        std::string path = LowerCase(std::string(folder) + "\\" + std::string(file));
        if (first.empty())
            first = path;
        if (OpenFilePath(path, "rb"))
            found = path;
        return !found.empty();
    });
    return found.empty() ? first : found;
}

static void SetNames(VARE_PANEL& panel, const std::string& path)
{
    size_t slash = std::min(path.rfind('\\'), path.size() - 1);
    panel.folder = path.substr(0, slash);
    std::string file = path.substr(slash + 1);
    size_t dot = file.find('.');
    panel.fileName = file.substr(0, dot == file.npos ? 16 : dot);
    if (panel.name.empty())
        panel.name = Cut(panel.fileName, 49);
}

// The kind with the longest key that begins the text: "@LISTVIEW" is no "@LIST".
static const ItemKind* KindOf(std::string_view text)
{
    const ItemKind* best = nullptr;
    for (const ItemKind* kind : ItemKinds()) {
        if (text.starts_with(kind->key) && (!best || kind->key.size() > best->key.size()))
            best = kind;
    }
    return best;
}

// "@VARE:@HOTS_012:@TEXT_003" and so on: how many records of each kind follow.
static bool MakeItems(std::string_view countLine, VARE_PANEL& panel)
{
    constexpr int most = 9999;
    PanelRecord counts(countLine);
    std::string_view token;
    while (!(token = counts.Next()).empty()) {
        const ItemKind* kind = KindOf(token);
        if (!kind)
            continue;
        // The number stands behind the key and whatever character follows that.
        size_t key = kind->key.size() + token.starts_with("@OBJN");
        int count = ToNumber(token.substr(std::min(key + 1, token.size())));
        if (count < 0 || count > most)
            return false;
        kind->Make(panel, count);
    }
    return true;
}

static void ReadRecords(PanelLines& lines, VARE_PANEL& panel)
{
    std::string line;
    while (!IsLoadingAbandoned() && lines.NextRecord(line)) {
        PanelRecord record(line);
        if (ReadPanelKey(record, panel))
            continue;
        if (const ItemKind* kind = KindOf(record.key))
            kind->Read(record, panel);
    }
    panel.shapeStates.clear();
    panel.pointLists.clear();
}

static bool ChooseBackground(VARE_PANEL& panel)
{
    if (panel.backgroundKind)
        return true;
    if (!panel.bitmapSets.empty()) {
        panel.backgroundKind = 'B';
        panel.backgroundBitmaps = &panel.bitmapSets[0];
    } else if (!panel.rects.empty()) {
        panel.backgroundKind = 'R';
        panel.backgroundRect = &panel.rects[0];
    }
    return panel.backgroundKind != 0;
}

// As large as its background.
static void TakeSize(VARE_PANEL& panel)
{
    RECT rect;
    if (panel.backgroundKind == 'R') {
        const RECT& background = panel.backgroundRect->rect.current;
        rect = { 0, 0, background.right, background.bottom };
    } else {
        const VARE_BITMAPSET& set = *panel.backgroundBitmaps;
        const Box& part = set.source.current;
        bool isPart = part.width != 0 || part.height != 0;
        rect = isPart ? ToRect(part) : RECT { 0, 0, set.bitmap.width, set.bitmap.height };
    }
    panel.rect.Set(rect);
    panel.designSize = { Width(rect), Height(rect) };
    panel.view = { Width(rect) + 1, Height(rect) + 1 };
}

static void FreeItems(VARE_PANEL& panel)
{
    for (const ItemKind* kind : ItemKinds())
        kind->Free(panel);
}

constexpr auto error = "ERROR Message";

// What a file begins with; its records come next.
struct PanelText {
    std::string path, text, counts;
    PanelLines lines { {} };
};

static bool Open(std::string_view file, PanelText& opened)
{
    std::string& path = opened.path = FindInPanelFolders(file);
    std::optional<std::string> stored = IsBeingRead(path) ? std::nullopt : ReadWholeFile(path);
    if (!stored) {
        ShowMessage(error, "IBISload: Can not load vare file.\n\n%s", path.c_str());
        return false;
    }
    opened.text = IBISdecodeText(*stored);
    opened.lines = PanelLines(opened.text);
    std::string_view header;
    if (!opened.lines.Next(header) || !header.starts_with("@QXVIBISv1.0")) {
        ShowMessage(error, "VARE: invalid header format\n\n%s", path.c_str());
        return false;
    }
    if (!opened.lines.CountLine(opened.counts) || !opened.counts.starts_with("@VARE")) {
        ShowMessage(error, "VARE: Could not find @VARE record\n\n%s", path.c_str());
        return false;
    }
    return true;
}

static bool ReadPanel(PanelText& opened, VARE_PANEL& panel)
{
    const std::string& path = opened.path;
    PanelFileBeingRead reading(path);
    SetNames(panel, path);
    if (!MakeItems(opened.counts, panel)) {
        FreeItems(panel);
        ShowMessage(error, "VARE: invalid header format\n\n%s", path.c_str());
        return false;
    }
    ReadRecords(opened.lines, panel);
    if (IsLoadingAbandoned())
        return false;
    if (!ChooseBackground(panel)) {
        FreeItems(panel);
        ShowMessage(error, "IBISload: Can't assign a background to the VARE panel\n\n%s", path.c_str());
        return false;
    }
    TakeSize(panel);
    return true;
}

VARE_PANEL* IBISload(Text file, VARE_PANEL* panel)
{
    PanelText opened;
    if (!Open(file, opened))
        return nullptr;
    if (panel)
        return ReadPanel(opened, *panel) ? panel : nullptr;

    IBISdestroyPanel(panelSystem.root);
    IBISinitPanels();
    auto root = std::make_unique<VARE_PANEL>();
    if (!ReadPanel(opened, *root))
        return nullptr;
    EmptyHistory();
    return panelSystem.root = root.release();
}

void IBISfileLoadVare(PanelRecord& record, VARE_PANEL& parent)
{
    if (record.number < 0 || record.number >= int(parent.subPanels.size()))
        return;
    constexpr auto separators = ":,{}";
    VARE_PANEL& panel = *parent.subPanels[record.number];
    panel = {};
    std::string_view file = record.Next();
    std::string_view name = record.Next(separators);
    size_t slash = std::min(name.find('/'), name.size());
    panel.name = Cut(name.substr(0, slash), 49);
    panel.caption = name.substr(std::min(slash + 1, name.size()));
    panel.parent = &parent;
    Box place;
    record.Read(place, separators);

    IBISload(file, &panel);
    // Without a size of its own in this record the panel keeps that of its background.
    RECT rect = panel.rect.design;
    place.width = place.width ? place.width : Width(rect);
    place.height = place.height ? place.height : Height(rect);
    if (place.x == 0)
        place.x = rect.left;
    if (place.y == 0)
        place.y = rect.top;
    panel.rect.Set(ToRect(place));
}
