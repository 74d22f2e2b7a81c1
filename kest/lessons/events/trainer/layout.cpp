#include "kest/lessons/events/trainer/layout.h"

#include "kest/lessons/events/trainer/cockpit.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/model/paths.h"
#include "kest/main/windows/vare/core/modalpanels.h"
#include "kest/main/windows/vare/core/tree.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/files/panelfile.h"

#include <algorithm>
#include <utility>

// A layout file lies beside the lesson, or else among the panels.
static std::string LocalLayoutFile(const std::string& name)
{
    const std::string file = name.empty() ? "" : LocalLessonFile(MediaFile(name));
    if (!file.empty() && Exists(file))
        return file;
    return name.empty() ? "" : FindInPanelFolders(NameOf(name));
}

static bool Contains(const std::vector<std::string>& names, const std::string& name)
{
    return std::ranges::any_of(
        names, [&](const std::string& other) { return SameIgnoringCase(other, name); });
}

namespace {

class LayoutDialog : public CockpitDialog<YLPE_LayoutEvData> {
public:
    LayoutDialog(HWND window, YLPE_Event& event)
        : CockpitDialog(window, event)
    {
        BindText(nameBox, record.name, longestField);
        BindText(fileField, record.fileName, longestName);
        BindButton(browseButton, [this] {
            std::string file = record.fileName.empty() ? ownFile : record.fileName;
            if (YLPE_BrowseFile(dialog, browseToOpen, FileFilter::layouts, file))
                record.fileName = file;
            Refresh();
        });
    }

private:
    enum Id { nameBox = 102, fileField, browseButton };

    // An address isn't fetched while it is typed.
    void Update() override
    {
        if (!IsWebAddress(BesideLesson(record.fileName)))
            ListLayouts();
    }

    void ListLayouts()
    {
        const std::string file = record.fileName.empty() ? ownFile : LocalLayoutFile(record.fileName);
        if (std::exchange(listedFile, file) == file)
            return;
        names = LayoutNamesIn(file);
        Send(nameBox, CB_RESETCONTENT);
        for (const std::string& name : names)
            Send(nameBox, CB_ADDSTRING, 0, name.c_str());
        SetText(nameBox, record.name);
    }

    bool Validate() override
    {
        ListLayouts();
        if (Contains(names, record.name))
            return true;
        YLPE_ErrorBox("There is no layout \"" + record.name + "\" in " + NameOf(listedFile));
        return false;
    }

    const std::string ownFile = Mailbox()->layoutFile;
    std::string listedFile;
    std::vector<std::string> names;
};

}

static void ListFields(LessonFields& fields, YLPE_LayoutEvData& layout)
{
    fields.About("the Layout event structure");
    fields.Text("NAME", layout.name);
    fields.FileName("FILENAME", layout.fileName);
}

// Empty for the trainer's own layouts, also when the lesson names their file.
static std::string FileToLoad(const YLPE_LayoutEvData& layout)
{
    const std::string file = LocalLayoutFile(layout.fileName);
    return panelSystem.ownConfig && IsSameFile(file, panelSystem.ownConfig->fileName) ? "" : file;
}

// A damaged file would leave the student with half a cockpit, maybe without the toolbar. But one from another
// station may name a panel that isn't here: the others show.
static bool HasUsableLayout(const std::string& file, const std::string& name)
{
    VARE_CONFIG config;
    if (!Contains(LayoutNamesIn(file), name) || IBISloadConfig(file, &config) != 0)
        return false;
    const VARE_LAYOUT* layout = IBISfindConfig(name, &config);
    return layout && std::ranges::none_of(layout->panels, [](const auto& row) { return row.name.empty(); })
        && std::ranges::any_of(layout->panels, [](const auto& row) { return row.panel; });
}

static bool IsThere(const YLPE_LayoutEvData& layout)
{
    const std::string file = FileToLoad(layout);
    return file.empty() ? IBISfindConfig(layout.name, panelSystem.ownConfig) != nullptr
                        : HasUsableLayout(file, layout.name);
}

// What the lesson shows next is made for this layout, and would point at anything in another one.
static bool Start(YLPE_Event& event)
{
    event.state.DropOwn();
    if (!panelSystem.root) // a trainer without panels
        return false;
    const auto& layout = event.As<YLPE_LayoutEvData>();
    if (IsThere(layout))
        return true;
    const std::string file = layout.fileName.empty() ? Mailbox()->layoutFile : layout.fileName;
    YLPE_ErrorBox("The layout \"" + layout.name + "\" is missing or damaged in " + NameOf(file)
        + ".\nThe lesson may point at the wrong places.");
    return false;
}

// The panels refuse a layout while a modal one is open.
static bool Request(YLPE_Event& event, LessonInterface& requests)
{
    if (IBISisModalOpen())
        return false;
    const auto& layout = event.As<YLPE_LayoutEvData>();
    requests.loadConfiguration = requests.applyLayout = true;
    requests.configurationFile = FileToLoad(layout);
    requests.layoutName = layout.name;
    return true;
}

const EventKind layoutKind = {
    .code = YLPE_EventKind::layout,
    .name = "Layout",
    .element = "EVENT.LAYOUT",
    .record = recordOf<YLPE_LayoutEvData>,
    .dialog = { "LPE_InsertLayoutDlg", LessonDialog::Procedure<LayoutDialog> },
    .line = [](const YLPE_Event& event) { return LineWith(event, event.As<YLPE_LayoutEvData>().name); },
    .start = Start,
    .isTestedByPlayer = true,
    .isDone = AskedOnce<Request>,
    .isRemovable = false,
};
