// Opening, applying and closing the pages.
#include "kest/components/print.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/ios/core/cios.h"
#include "kest/ios/pages/pagefields.h"
#include "kest/main/windows/vare/core/registry.h"

#include <heldpicture.h>

void SimControlPages::SimControlMenu(DialogMode mode)
{
    if (mode == dialogOpen)
        Open();
    if (mode == dialogOk)
        Apply();
    if (mode == dialogCancel)
        CloseSimControl();
}

void SimControlPages::OpenAtTab(int tab)
{
    Open();
    controls.tabs[0].ForgetPress();
    controls.tabs[tab].Press();
}

static int HeightOf(const VARE_PANEL* panel) { return panel ? Height(panel->rect.current) : 0; }

void SimControlPages::Open()
{
    VARE_PANEL* tabs = tabStrip.Find();
    if (!tabs)
        return;
    activeCommand = commandSimControl;

    // Strip and page together in the middle of what the toolbar leaves.
    const Box& area = display.area;
    const VARE_PANEL *page = FirstPage(), *toolbar = page ? toolbarPanel.Find() : nullptr;
    const int top = (toolbar ? toolbar->rect.current.bottom : 0)
        + (area.height - HeightOf(toolbar) - HeightOf(tabs) - HeightOf(page)) / 2;
    const int left = (area.width - Width(tabs->rect.current)) / 2;
    display.ShowPanelObject(
        tabs, showListed, area.x + left - inputs.selectorOffset.x, area.y + top - inputs.selectorOffset.y);
    HoldPicture(panelSystem.mainWindow, untilNextFrame); // which brings the page
    display.SetPanelModal(tabs, true);
    controls.tabs[0].Press();
    isTabSettled = false;

    controls.flightControlsAuto.SetState(!switches.manualFlightControls);
    controls.flightControlsManual.SetState(switches.manualFlightControls);
    controls.ilsAutoOn.SetState(switches.ilsAutoTune);
    controls.ilsAutoOff.SetState(!switches.ilsAutoTune);

    for (int tab = 0; tab < tabCount; tab++) {
        for (const char* field : { "OAT_ALTITUDE", "OAT_TEMPERATURE", "TEMP_DEV" })
            IBISsetEditAlign(PageName(tab), field, ES_RIGHT);
    }
    NoteTextsToShow();
    entry.Reset();
}

void SimControlPages::NoteTextsToShow()
{
    for (int tab = 0; tab < tabCount; tab++)
        pagesFilled[PageName(tab)] = false;

    ByName<std::string>& texts = valueEntry.enteredTexts;
    texts.clear();
    for (const PageField& field : PageFields()) {
        if (field.command != commandApproachDistance)
            texts[field.name] = valueEntry.PublishedText(field);
    }
    for (const char* field : keyboardFields)
        texts[field] = "";
    texts["CLOCK"] = "";
    if (config.ALTITUDETEMPDEVIATION == 1)
        texts["TEMP_DEV"] = Printed("%.4f", published.oatDeviation);
}

void SimControlPages::FillPageFields(VARE_PANEL& page)
{
    auto isFilled = pagesFilled.find(page.name);
    if (isFilled == pagesFilled.end())
        return;
    if (!isFilled->second) {
        const PanelItems pages = &page == weightsPage.Find() ? bothWeightPages : PanelItems(&page);
        for (const VARE_EDIT& field : page.edits) {
            if (std::string text; valueEntry.GetEnteredText(field.name, &text))
                pages.SetField(field.name, text);
        }
        isFilled->second = true;
    }
    PreparePage(page);
}

void SimControlPages::Apply()
{
    if (activeCommand == commandDoors)
        return switchPages.DoorPage(doorsClose);
    if (activeCommand == commandSystemReset)
        return switchPages.SystemResetPage(resetsClose);
    if (activeCommand != commandSimControl)
        return;

    VARE_PANEL* page = GetVisibleSimControlPage();
    if (page && !entry.field.empty() && !valueEntry.CommitEntry(page))
        return;
    if (systemsPage.Shown())
        ApplyTanks();
    if (weatherPage.Shown())
        published.referenceTemperature = seaLevelCelsius;
    CloseSimControl();
}

void SimControlPages::ApplyTanks()
{
    constexpr const char* tanks[] = { "FUEL_TANK1", "FUEL_CENTER", "FUEL_TANK2" };
    for (int i = 0; i < 3; i++)
        published.tankValues[i] = config.FuelInPounds(LeadingNumber<double>(systemsPage.Typed(tanks[i])));
}

void SimControlPages::CloseSimControl()
{
    for (int i = 0; i < mostPages; i++) {
        if (IsLessons(PageName(i)))
            display.SetPanelModal(PanelDisplay::FindPanel(PageName(i)), false);
        else
            display.HidePanel(PageName(i));
    }
    display.HidePanel(tabStrip.Name());
    pagesFilled.clear();
    ForgetPage();
    activeCommand = commandNone;
    dialogs.ReturnToPanelBelow();
}
