#include "kest/lessons/player/stage.h"

#include "kest/lessons/engine/engine.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/config.h"

#include <algorithm>
#include <utility>

static VARELayoutTable PresentPanels()
{
    IBIScapturePanelLayout(panelSystem.root);
    return layoutTable;
}

static std::string LayoutFileInUse()
{
    const VARE_CONFIG* config = panelSystem.config;
    return config && config != panelSystem.ownConfig ? config->fileName : "";
}

static bool ChangesPanels(const LessonInterface& requests)
{
    return requests.applyLayout || requests.showPanel || requests.closePanel || requests.closeAll
        || (requests.restoreRequest && !requests.restoreSimulationOnly);
}

static void FollowKey(std::vector<LessonHotspot>& lockedKeys, const LessonHotspot& key)
{
    std::erase_if(lockedKeys, [&](const LessonHotspot& other) {
        return SameIgnoringCase(other.panel, key.panel) && SameIgnoringCase(other.hotspot, key.hotspot);
    });
    if (key.set)
        lockedKeys.push_back(key);
}

void Stage::Follow(const LessonInterface& requests)
{
    if (ChangesPanels(requests) && !changes.panelsBefore && panelSystem.root) {
        changes.panelsBefore = PresentPanels();
        hasArrangedSinceEditor = true;
    }
    NoteArranged(requests);
    std::erase_if(changes.shownPanels, [](const std::string& panel) { return !IBISgetVisiblePanel(panel); });
    if (requests.showPanel)
        changes.shownPanels.push_back(requests.panelName);
    if (requests.pressHotspots) {
        for (const LessonHotspot& key : requests.hotspotsToPress)
            FollowKey(changes.lockedKeys, key);
    }
    if (requests.scrollRequest && !changes.viewBefore)
        changes.viewBefore = sharedEngine.viewOffset;
    changes.hasDimmed |= requests.dimRequest;
}

// Requested panels appear later in the frame, those of a snapshot in the next one.
constexpr int framesOfArranging = 2;

void Stage::NoteArranged(const LessonInterface& requests)
{
    if (ChangesPanels(requests))
        framesUntilArranged = framesOfArranging;
    else if (framesUntilArranged > 0 && --framesUntilArranged == 0 && panelSystem.root)
        arrangedPanels = PresentPanels();
}

Stage::Scene Stage::Present() const
{
    Scene scene = { .changes = changes, .layoutFile = LayoutFileInUse(), .view = sharedEngine.viewOffset };
    if (!panelSystem.root)
        return scene;
    scene.panels = PresentPanels();
    auto add = [&](const VARE_PANEL& panel) {
        if (panel.dimPercent)
            scene.dimmedPanels.push_back({ panel.name, panel.dimPercent });
    };
    add(*panelSystem.root);
    EachPanelBelow(*panelSystem.root, add);
    return scene;
}

static void Lock(const std::vector<LessonHotspot>& keys, bool isLocked, LessonInterface& requests)
{
    for (const LessonHotspot& key : keys) {
        requests.pressHotspots = true;
        requests.hotspotsToPress.push_back({ key.panel, key.hotspot, isLocked });
        requests.lockedHotspots.push_back({ key.panel, key.hotspot, isLocked });
    }
}

void Stage::Unlock(LessonInterface& requests) const
{
    requests.hotspotsToPress.clear();
    requests.lockedHotspots.clear();
    Lock(changes.lockedKeys, false, requests);
}

static void ScrollTo(POINT view, LessonInterface& requests)
{
    requests.scrollRequest = true;
    requests.scrollToX = view.x;
    requests.scrollToY = view.y;
}

void Stage::GoBackTo(const Scene& scene, LessonInterface& requests)
{
    BringPanelsBack(scene.panels, scene.layoutFile, requests);
    framesUntilArranged = framesOfArranging;
    Unlock(requests);
    Lock(scene.changes.lockedKeys, true, requests);
    if (changes.viewBefore || scene.changes.viewBefore)
        ScrollTo(scene.view, requests);
    if (changes.hasDimmed)
        IBISsetPanelDim(0, nullptr);
    for (const auto& [panel, percent] : scene.dimmedPanels)
        IBISsetPanelDimByName(panel, percent);
    changes = scene.changes;
}

void Stage::Clear(LessonInterface& requests)
{
    if (changes.panelsBefore)
        BringPanelsBack(*changes.panelsBefore, "", requests);
    Unlock(requests);
    if (changes.viewBefore)
        ScrollTo(*changes.viewBefore, requests);
    if (changes.hasDimmed) {
        requests.dimRequest = requests.dimAll = true;
        requests.dimPercent = 0;
    }
    changes = {};
}

void Stage::FollowEditor(bool hasOpened, bool hasRestored, LessonInterface& requests)
{
    if (hasOpened) {
        panelsBeforeEditor = changes.panelsBefore;
        hasArrangedSinceEditor = false;
    }
    if (hasRestored && changes.panelsBefore && hasArrangedSinceEditor) {
        changes.panelsBefore = panelsBeforeEditor.value_or(layoutTable); // for the lesson's end
        layoutTable = arrangedPanels; // comes back now, in place of what the editor has restored
    }
    if (!hasRestored || !panelsBeforeEditor || changes.panelsBefore)
        return;
    layoutTable = *panelsBeforeEditor;
    requests.loadConfiguration = requests.restoreLayout = true;
    requests.configurationFile.clear();
}

static bool IsStationPage(std::string_view panel)
{
    return SameIgnoringCase(panel, "TITABS") || SameIgnoringCase(panel.substr(0, 6), "TISIMC");
}

static bool IsStationPanel(std::string_view panel)
{
    VARE_LAYOUT* station = IBISfindConfig("IOS", panelSystem.ownConfig);
    return station && FindByName(station->panels, panel);
}

// The instructor's panels stay as they are now. Where no page of his is open, the earlier one comes back, but
// no earlier dialog: it has been answered.
void Stage::BringPanelsBack(
    const VARELayoutTable& before, const std::string& layoutFile, LessonInterface& requests) const
{
    if (!panelSystem.root)
        return;
    const VARELayoutTable now = PresentPanels();
    VARELayoutTable& wanted = layoutTable;
    wanted = before;
    wanted.count = 0;
    auto take = [&](const VARELayoutTable& table, auto isWanted) {
        for (const VARELayoutRow& row : std::span(table.rows).first(table.count)) {
            if (wanted.count < VARELayoutTable::room && isWanted(std::string_view(row.name)))
                wanted.rows[wanted.count++] = row;
        }
    };
    bool hasPage = false;
    take(before, [](std::string_view panel) { return !IsStationPanel(panel); });
    take(now, [&](std::string_view panel) {
        auto isSame = [&](const std::string& shown) { return SameIgnoringCase(shown, panel); };
        const bool isInstructors = IsStationPanel(panel) && std::ranges::none_of(changes.shownPanels, isSame);
        hasPage |= isInstructors && IsStationPage(panel);
        return isInstructors;
    });
    if (!hasPage)
        take(before, IsStationPage);

    requests.applyLayout = requests.showPanel = requests.closePanel = requests.closeAll = false;
    requests.loadConfiguration = true;
    requests.configurationFile = layoutFile;
    requests.restoreLayout = true;
}
