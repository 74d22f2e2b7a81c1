// What the panels' module does in each frame.
#include "kest/main/windows/vare/core/cibs.h"

#include "kest/blocks/app.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/windows/vare/bitmaps/cache.h"
#include "kest/main/windows/vare/bitmaps/draw.h"
#include "kest/main/windows/vare/core/capture.h"
#include "kest/main/windows/vare/core/input.h"
#include "kest/main/windows/vare/core/layouts.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/items/hotspots.h"
#include "kest/main/windows/vare/navigator/navigator.h"
#include "kest/main/windows/vare/windows/geometry.h"
#include "kest/main/windows/vare/windows/panelwindow.h"
#include "kest/main/windows/vare/windows/show.h"

#include <algorithm>
#include <heldpicture.h>
#include <utility>

void CIBS::Frame()
{
    TakeMouseInput();
    if (std::exchange(isFirstFrame, false) && !ownConfig.layouts.empty())
        ShowFirstLayout();
    KeepConfigurationForEditor();
    if (requests.snapshotRestored) {
        if (!requests.keepsPanels)
            IBISrestorePanelLayout();
        IBISshowNavigator(navigatorRaiseOnly);
    }
    Step();

    published.mouse = { mouse.x, mouse.y };
    published.mouseWindow = mouse.window;
    published.mouseKind = mouse.kind;
    published.mouseSource = mouse.source;
    mouse.kind = mouseMoved;
}

// The layout editor loads files of its own. Its request "restore" brings back the one that was in use before.
void CIBS::KeepConfigurationForEditor()
{
    if (requests.editor.opened) {
        configBeforeEditor = requestedConfig;
        usedOwnBeforeEditor = panelSystem.config == &ownConfig;
        backgroundBeforeEditor = SharedData.GAPP->backgroundColour;
    } else if (requests.editor.restore) {
        requestedConfig = std::exchange(configBeforeEditor, {});
        panelSystem.config = usedOwnBeforeEditor ? &ownConfig : &requestedConfig;
        PublishConfiguration();
        SharedData.GAPP->backgroundColour = backgroundBeforeEditor;
        InvalidateRect(panelSystem.mainWindow, nullptr, FALSE);
    }
}

void CIBS::PublishConfiguration()
{
    published.layoutNames.clear();
    for (const VARE_LAYOUT& layout : requestedConfig.layouts)
        published.layoutNames.push_back(layout.name);
    published.backgroundRequest = IBIScfgGetBackground(&requestedConfig, &published.backgroundColour);
}

void CIBS::ShowFirstLayout()
{
    const std::string first = IBIScfgCurrent(&ownConfig)->name;
    if (options.showsLayoutAtStart) {
        IBISapplyLayout(first, &ownConfig);
        return;
    }
    IBISapplyLayout("", nullptr);
    IBISshowLayoutPanel(first, "TIMTLB", -1, -1); // its key LAYOUT brings the others
}

PanelRequest CIBS::Wanted() const
{
    const LessonInterface& lesson = requests.lesson;
    const LayoutEditorInterface& editor = requests.editor;
    if (!editor.editorOpen) {
        return {
            .panel = lesson.panelName,
            .configuration = lesson.configurationFile,
            .loadConfiguration = lesson.loadConfiguration,
            .show = lesson.showPanel,
            .close = lesson.closePanel,
            .closeAll = lesson.closeAll,
            .floating = lesson.panelFloats,
            .topLevel = lesson.panelIsTopLevel,
            .keepAspect = lesson.panelKeepsAspect,
            .place = { lesson.x, lesson.y, lesson.width, lesson.height },
            .scroll = { lesson.scrollX, lesson.scrollY },
            .scaleX = lesson.scaleX,
            .scaleY = lesson.scaleY,
        };
    }
    return {
        .panel = editor.panelName,
        .configuration = editor.configFile,
        .loadConfiguration = editor.loadConfig,
        .show = editor.placePanel,
        .close = editor.removePanel,
        .closeAll = editor.hideAll,
        .floating = editor.panelSelected,
        .topLevel = false,
        .keepAspect = editor.keepAspect || lesson.panelKeepsAspect,
        .place = { editor.x, editor.y, editor.width, editor.height },
        .scroll = { editor.viewX, editor.viewY },
        .scaleX = editor.scaleX,
        .scaleY = editor.scaleY,
    };
}

void CIBS::Step()
{
    const LessonInterface& lesson = requests.lesson;
    const PanelRequest wanted = Wanted();
    CIBSReceiver::SetNewFrame(true);
    published.currentEvent = nullptr;
    published.placedPanelClosed = false;
    HoldPanels(lesson.hold);
    lessonHooks.isRunning = lesson.running;
    lessonHooks.isFreePlay = lesson.freePlay;

    if (lesson.captureLayout)
        IBIScapturePanelLayout(panelSystem.root);
    if (lesson.dimRequest)
        Dim();
    ApplyLayouts(wanted);
    ServeScreenSelector();
    ClosePanels(wanted);
    ShowPanel(wanted);
    FollowEditedPanel(wanted);
    if (lesson.restoreLayout)
        IBISrestorePanelLayout();
    KeepToolbar();

    if (published.panels.empty())
        PublishPanels();
    PublishSignals();
    PublishHotspots();
    ServeNavigator(wanted);

    PassMouseToPanels();
    DispatchEvents();
}

static bool IsInCockpit(const Box& place)
{
    const SIZE whole = panelSystem.virtualScreen;
    return place.x >= 0 && place.y >= 0
        && place.x + place.width <= std::max<int>(whole.cx, panelSystem.screenWidth)
        && place.y + place.height <= std::max<int>(whole.cy, panelSystem.screenHeight);
}

// Whether a lesson's text or picture covers the whole key. Arrows and frames leave something of it.
static bool IsHidden(const VARE_PANEL& panel, const char* key)
{
    const VARE_HOTSPOT* hotspot = IBISfindHotspot(panelSystem.root, panel.name, key);
    if (!hotspot)
        return false;
    const auto& [left, top, right, bottom] = hotspot->rect.current;
    const HDC dc = GetDC(panel.window);
    const bool isHidden = IntersectClipRect(dc, left, top, right, bottom) == NULLREGION;
    ReleaseDC(panel.window, dc);
    return isHidden;
}

// The student leaves a lesson by the toolbar: whatever the lesson shows or closes, the toolbar stays whole,
// on top and in its place. Only the student's own scrolling and layout editing may change that.
void CIBS::KeepToolbar()
{
    constexpr auto name = "TIMTLB";
    const VARE_PANEL* toolbar = IBISgetVisiblePanel(name);
    const POINT view = MainWindowScroll();
    const Box place = toolbar ? ToBox(ClientInMainWindow(toolbar->window)).Moved(view.x, view.y) : Box {};
    const LessonInterface& lesson = requests.lesson;
    if (!lesson.running || !toolbarPlace.HasArea()) {
        toolbarPlace = place;
    } else if (!requests.editor.editorOpen && place != toolbarPlace
        && (2 * place.width < toolbarPlace.width || !IsInCockpit(place))) {
        IBISshowPanelAt(name, toolbarPlace.x - view.x, toolbarPlace.y - view.y, toolbarPlace.width,
            toolbarPlace.height, -1, -1, fittedToPlace, fittedToPlace, false, true);
        lessonHooks.isCovered = true;
    } else if (toolbar
        && (lesson.showPanel || lesson.applyLayout
            || (lesson.needsToolbar && IsHidden(*toolbar, "TBEXIT")))) {
        BringWindowToTop(toolbar->window);
    }
}

void CIBS::Dim()
{
    const LessonInterface& lesson = requests.lesson;
    IBISenableBitmapDimming(true);
    if (lesson.dimAll) {
        IBISsetPanelDim(lesson.dimPercent, nullptr);
        return;
    }
    for (const std::string& panel : lesson.dimPanels)
        IBISsetPanelDimByName(panel, lesson.dimPercent);
}

// Reads the configurations again that the layout editor has saved. The edited one may have been read from
// another file: a recovered copy, or the one before "Save As".
void CIBS::TakeSavedLayouts()
{
    const std::string file = IBISnormalizePath(requests.editor.savedFile);
    for (VARE_CONFIG* config : { &ownConfig, &requestedConfig, &configBeforeEditor }) {
        const bool isEdited = config == &requestedConfig && !requests.editor.restore;
        const bool isSameFile
            = !config->fileName.empty() && SameIgnoringCase(IBISnormalizePath(config->fileName), file);
        VARE_CONFIG saved;
        if ((!isEdited && !isSameFile)
            || IBISloadConfig(isSameFile ? config->fileName : requests.editor.savedFile, &saved) != 0)
            continue;
        saved.currentName = config->currentName;
        if (const VARE_LAYOUT* current = IBIScfgCurrent(config))
            TakeAsCurrent(current->name, saved);
        *config = std::move(saved);
        TakeAsCurrent(requests.editor.layoutName, *config);
    }
    RenewNavigator();
}

void CIBS::ApplyLayouts(const PanelRequest& wanted)
{
    if (requests.editor.saved)
        TakeSavedLayouts();
    published.configurationLoaded = wanted.loadConfiguration;
    if (wanted.loadConfiguration) {
        if (wanted.configuration.empty())
            IBIScfgFree(&requestedConfig);
        else
            IBISloadConfig(wanted.configuration, &requestedConfig);
        panelSystem.config = requestedConfig.layouts.empty() ? &ownConfig : &requestedConfig;
        PublishConfiguration();
    }
    if (requests.lesson.applyLayout) {
        VARE_CONFIG* config = requestedConfig.layouts.empty() ? panelSystem.config : &requestedConfig;
        IBISapplyLayout(requests.lesson.layoutName, config);
        StopFollowing();
    }
    if (requests.editor.showLayout) {
        VARE_CONFIG* const inUse = panelSystem.config;
        IBISapplyLayout(requests.editor.layoutName, &layoutEditorConfig);
        panelSystem.config = inUse;
        if (panelSystem.config)
            TakeAsCurrent(requests.editor.layoutName, *panelSystem.config);
        StopFollowing();
    }
}

// The movable panel opens on the monitor that the selector points to: at its own place there, else in the
// middle. It closes when the same place is chosen again.
void CIBS::ServeScreenSelector()
{
    const ScreenSelectorInterface& selector = requests.selector;
    published.movablePanel = Text(IBISgetMovablePanelName());
    published.selectorParentPlacement = 0;
    if (!published.movablePanel.empty()) {
        int isOnScreen = 0;
        HWND parent = IBISgetPanelPlacement(
            IBISgetScreenSelectorParentName(), nullptr, nullptr, nullptr, nullptr, &isOnScreen);
        if (isOnScreen)
            published.selectorParentPlacement = int(reinterpret_cast<intptr_t>(parent));
        if (selector.changed) {
            const std::string& panel = published.movablePanel;
            bool isSamePlace = selector.x == selectorPosition.x && selector.y == selectorPosition.y;
            if (IBISgetVisiblePanel(panel) && panel == selectorPanel && isSamePlace) {
                IBISclosePanelByName(panel);
            } else {
                if (!ShowAtOwnPlace(panel, { selector.x, selector.y, selector.width, selector.height }))
                    IBIScenterPanel(panel, selector.x - selector.offsetX, selector.y - selector.offsetY,
                        selector.width, selector.height);
                selectorPanel = panel;
            }
        }
    }
    selectorPosition = { selector.x, selector.y };
}

void CIBS::ClosePanels(const PanelRequest& wanted)
{
    if (wanted.close) {
        IBISclosePanelByName(wanted.panel);
        StopFollowing();
    }
    if (requests.lesson.closePanelQuietly)
        IBISclosePanelByName(requests.lesson.panelName);
    if (wanted.closeAll) {
        HoldPicture(panelSystem.mainWindow, untilNextFrame); // others may come in their place
        IBIScloseAllPanels(panelSystem.root);
        StopFollowing();
    }
}

void CIBS::ShowPanel(const PanelRequest& wanted)
{
    if (!wanted.show)
        return;
    const Box& place = wanted.place;
    if (!wanted.floating) {
        IBISshowPanelAt(wanted.panel, place.x, place.y, place.width, place.height, wanted.scroll.x,
            wanted.scroll.y, wanted.scaleX, wanted.scaleY, wanted.topLevel, true);
        return;
    }
    IBISshowFloatingPanel(wanted.panel, place.x, place.y, place.width, place.height, wanted.scroll.x,
        wanted.scroll.y, wanted.scaleX, wanted.scaleY, wanted.topLevel, wanted.keepAspect);
    if (!PublishPlace(wanted.panel)) {
        published.placedPanelClosed = true;
        published.placedPanel.clear();
    }
}

// False when the panel has no window.
bool CIBS::PublishPlace(Text panel)
{
    CIBSInterface& p = published;
    int isMissing = IBISgetPanelRect(
        panel, &p.x, &p.y, &p.width, &p.height, &p.scrollX, &p.scrollY, &p.scaleX, &p.scaleY);
    return !isMissing && p.width >= 0;
}

void CIBS::StopFollowing()
{
    panelWindows.editPanel = nullptr;
    published.placedPanel.clear();
}

// Raises the panel and all above it in the edited layout, whose rows are in z-order from the bottom up.
static void RaiseThoseAbove(const VARE_PANEL& panel)
{
    VARE_LAYOUT* layout = IBISfindConfig(layoutEditorConfig.currentName, &layoutEditorConfig);
    if (!layout)
        return;
    auto row = std::ranges::find(layout->panels, &panel, &VARE_LAYOUTPANEL::panel);
    for (; row != layout->panels.end(); ++row) {
        if (row->panel && row->panel->isVisible && row->panel->window)
            BringWindowToTop(row->panel->window);
    }
}

// The panel loses its frame, and stays where the user has left it.
static void Settle(Text name)
{
    const VARE_PANEL* panel = IBISgetVisiblePanel(name);
    if (!panel || !panel->window)
        return;
    Box place = ToBox(ClientInMainWindow(panel->window));
    IBISshowPanelAt(name, place.x, place.y, place.width, place.height, panel->scroll.x, panel->scroll.y,
        panel->scaleX, panel->scaleY, false, true);
    RaiseThoseAbove(*panel);
}

// While layouts are edited, the panel that was clicked last floats, and the one before it settles again.
void CIBS::FollowEditedPanel(const PanelRequest& wanted)
{
    IBISsetEditMode(requests.editor.editing);
    const VARE_PANEL* active = IBISgetEditModePanel();
    CIBSInterface& p = published;
    if (!active) {
        if (!p.placedPanel.empty() && !requests.snapshotRestored)
            Settle(p.placedPanel);
        p.placedPanel.clear();
        return;
    }
    if (active->name != p.placedPanel) {
        Settle(p.placedPanel);
        p.placedPanel = active->name;
        if (PublishPlace(p.placedPanel)) {
            IBISshowFloatingPanel(p.placedPanel, p.x, p.y, p.width, p.height, p.scrollX, p.scrollY, p.scaleX,
                p.scaleY, false, wanted.keepAspect);
        }
    }
    PublishPlace(p.placedPanel); // the editor follows every move
}

void CIBS::ServeNavigator(const PanelRequest& wanted)
{
    bool isAskedByMouse = std::exchange(windowSignals.navigator, false) && !requests.editor.editorOpen;
    if ((isAskedByMouse || requests.instructorAsksForNavigator) && !wanted.floating)
        IBISshowNavigator(navigatorAtItsPlace);
}

static std::vector<SIZE> BackgroundSizes(const VARE_PANEL& panel)
{
    if (!panel.backgroundBitmaps)
        return { panel.designSize };
    std::vector<SIZE> sizes;
    for (const VARE_BITMAPFRAME& frame : panel.backgroundBitmaps->frames) {
        SIZE size { frame.Shown().width, frame.Shown().height };
        auto isSame = [&](const SIZE& other) { return other.cx == size.cx && other.cy == size.cy; };
        if (std::ranges::none_of(sizes, isSame))
            sizes.push_back(size);
    }
    return sizes;
}

static void AddRows(std::vector<PanelTableRow>& rows, VARE_PANEL& panel)
{
    rows.push_back({ panel.name, panel.caption, BackgroundSizes(panel), panel.isInLayouts,
        panel.parent && !panel.subPanels.empty(), &panel });
    for (auto& subPanel : panel.subPanels)
        AddRows(rows, *subPanel);
}

void CIBS::PublishPanels()
{
    if (panelSystem.root)
        AddRows(published.panels, *panelSystem.root);
    std::ranges::stable_sort(published.panels, {}, &PanelTableRow::name);
}

void CIBS::PublishSignals()
{
    published.doubleClick = std::exchange(windowSignals.doubleClick, false);
    published.rightButton = std::exchange(windowSignals.rightButton, false);
    published.keyDown = std::exchange(panelWindows.isKeyDown, false);
    published.keyIsNew = std::exchange(panelWindows.isKeyNew, false);
    published.keyCode = published.keyDown ? panelWindows.keyCode : 0;
    published.withControl = panelWindows.withControl;
    published.withShift = panelWindows.withShift;
}

void CIBS::PublishHotspots()
{
    const LessonInterface& lesson = requests.lesson;
    if (lesson.pressHotspots) {
        for (const LessonHotspot& row : lesson.hotspotsToPress) {
            auto change = row.set ? IBISpressHotspot : IBISreleaseHotspot;
            change(panelSystem.root, row.panel, row.hotspot);
        }
    }
    published.hotspotsPublished = lesson.publishHotspots;
    if (!lesson.publishHotspots)
        return;
    published.hotspots.clear();
    if (const VARE_PANEL* panel = IBISfindPanel(panelSystem.root, lesson.panelName)) {
        for (const VARE_HOTSPOT& hotspot : panel->hotspots)
            published.hotspots.push_back({ hotspot.name, hotspot.isLocked });
    }
}
