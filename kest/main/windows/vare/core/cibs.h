// The module that owns the panels: it carries out what others ask for, feeds the mouse to the panels and
// hands their events to the receivers.
#pragma once

#include "kest/blocks/ibs.h"
#include "kest/blocks/layout.h"
#include "kest/blocks/lpn.h"
#include "kest/blocks/screenselector.h"
#include "kest/main/core/csnapmodule.h"
#include "kest/main/windows/vare/core/cibscont.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/windows/mousequeue.h"

// The options that the panels start with.
struct PanelOptions {
    std::string panelFile, configFile;
    bool fliesWithoutPanels = false; // FILE_IBS is there, but left empty
    std::string conversionList; // configurations to convert at start, each followed by ';'
    bool showsLayoutAtStart = true;
    bool navigatorHasMap = false;
};

// What other modules ask for in this frame.
struct CIBSRequests {
    LessonInterface lesson;
    LayoutEditorInterface editor;
    ScreenSelectorInterface selector;
    bool instructorOverrides = false; // clicks aren't checked by the lesson
    bool instructorAsksForNavigator = false;
    bool snapshotRestored = false, keepsPanels = false;
    bool hasDeviceMessage = false;
    int device = 0;
    MSG deviceMessage {};
};

// What is to be done with a panel: the layout editor's wish goes before the lesson's.
struct PanelRequest {
    const std::string &panel, &configuration;
    bool loadConfiguration, show, close, closeAll;
    bool floating, topLevel, keepAspect;
    Box place;
    POINT scroll;
    double scaleX, scaleY;
};

class CIBS : public CSnapModule {
public:
    using CSnapModule::CSnapModule;

    void PreRun() override;
    bool Run(RtxMode mode, double dt) override;

    CIBSInterface published;

private:
    void ReadOptions();
    void CopyRequests();

    bool Start();
    bool RunBulkConversion();
    void ChooseDesignSize();
    void Stop();

    void Frame();
    void ShowFirstLayout();
    void KeepConfigurationForEditor();
    void PublishConfiguration();
    void Step();

    PanelRequest Wanted() const;
    void KeepToolbar();
    void Dim();
    void TakeSavedLayouts();
    void ApplyLayouts(const PanelRequest& wanted);
    void ServeScreenSelector();
    void ClosePanels(const PanelRequest& wanted);
    void ShowPanel(const PanelRequest& wanted);
    void FollowEditedPanel(const PanelRequest& wanted);
    void StopFollowing();
    bool PublishPlace(Text panel);
    void ServeNavigator(const PanelRequest& wanted);
    void PublishPanels();
    void PublishHotspots();
    void PublishSignals();

    void TakeMouseInput();
    void PassMouseToPanels();
    bool IsKeptByLesson(); // rather than passed to the panels
    bool RefusesRepeat(POINT screen);
    void DispatchEvents();

    PanelOptions options;
    CIBSRequests requests;
    VARE_CONFIG ownConfig, requestedConfig, configBeforeEditor;
    bool usedOwnBeforeEditor = true;
    COLORREF backgroundBeforeEditor = 0;
    HHOOK messageHook = nullptr;
    bool isFirstFrame = true;
    VARE_MOUSEEVENT mouse;
    Box toolbarPlace; // before the lesson, or where the lesson has first shown the toolbar
    std::string selectorPanel; // last shown for the screen selector
    POINT selectorPosition {}; // of the selector in the last frame
};
