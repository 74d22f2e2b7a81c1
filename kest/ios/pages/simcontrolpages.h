// The instructor's main window: a strip of tabs with one of six pages below it.
#pragma once

#include "kest/ios/pages/valueentry.h"

#include <optional>

class SimControlPages
    : StationPart<UsesPublished, UsesControls, UsesCountdowns, UsesSwitches, UsesEntry, UsesCommand,
          AsksDisplay, AsksValueEntry, AsksDialogs, AsksRunways, AsksQuantityPages, AsksSwitchPages,
          AsksQuickSetup, AsksServices, AsksMalfunctionPage, AsksStation> {
public:
    using StationPart::StationPart;

    void Start(); // hides what the options don't offer

    void SimControlMenu(DialogMode mode); // open, OK or cancel
    void OpenAtTab(int tab);
    void CloseSimControl();
    void ForgetPage() { currentPage = nullptr; } // the page on the screen is filled anew

    // Once a frame while the window is open.
    void UpdateSimControlPages();
    void RefreshPageValues();
    // Once a frame.
    void UpdateWeightLimits();
    void UpdateAutoControlQuestion();
    void UpdateMcpSwitch();

    void PreparePage(VARE_PANEL& page);
    void FillPageFields(VARE_PANEL& page);

    // Pages that a lesson shows without the tabs: they show the values and change none.
    void FollowPagesNotInUse();
    bool ClosePageNotInUse(Text name); // false when it is none

    static VARE_PANEL* GetVisibleSimControlPage(); // the station's own, or else a lesson's
    static VARE_PANEL* PageInUse();
    static bool IsLessons(Text page);
    static VARE_PANEL* FirstPage(); // shown or not
    static bool HasEditField(const VARE_PANEL* page, Text name);
    bool UsesOnScreenKeyboard() const { return controls.keyboard.IsOn() || config.VPT; }

    static constexpr int tabCount = 6, positionTab = 2;
    static const char* PageName(int number); // below mostPages: there may be some without a tab
    static constexpr int mostPages = 20;

private:
    // pagesetup.cpp
    void SetUpTemperatures();
    void SetUpWeights();
    void HoldWeightsNotOffered(PanelItems page);
    void SetUpClock();
    void SetUpPressures();
    void SetUpApproach();

    // simcontrolmenu.cpp
    void Open();
    void NoteTextsToShow();
    void Apply();
    void ApplyTanks();

    // simcontrolpages.cpp
    void FollowTabs();
    void SelectTab(int tab);
    void MarkTab(int tab);
    void ShowPage(VARE_PANEL& page);
    void HideOtherPages(const VARE_PANEL& page);
    void PutDeviationInPlaceOfOat();
    void FollowPage(VARE_PANEL& page);
    void OfferTyping(PanelItems page);
    void OfferKeyboard(VARE_PANEL& page);
    void UpdateSwitches();
    void ShowChoices(PanelItems page);

    // pagevalues.cpp
    void RefreshFields(VARE_PANEL& page);
    void RefreshWeights(PanelItems page);

    int currentTab = 0;
    bool isTabSettled = true; // false from the window's opening until a tab is selected
    const VARE_PANEL* currentPage = nullptr;
    ByName<bool> pagesFilled; // none while the window is closed
    std::array<std::optional<WeightInput>, 3> shownLimits;
};
