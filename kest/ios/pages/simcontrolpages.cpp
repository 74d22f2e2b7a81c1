// The open window from frame to frame: tabs, the dialog on top, how values are entered, the switches.
#include "kest/ios/pages/simcontrolpages.h"

#include "kest/components/print.h"
#include "kest/ios/core/cios.h"
#include "kest/ios/pages/pagefields.h"
#include "kest/main/windows/vare/core/layouts.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/geometry.h"

const char* SimControlPages::PageName(int number)
{
    static const auto names = [] {
        std::array<std::string, mostPages> all;
        for (int i = 0; i < mostPages; i++)
            all[i] = Printed("TISIMC%02d", i);
        return all;
    }();
    return names[number].c_str();
}

static VARE_PANEL* FirstOfThePages(VARE_PANEL* (*find)(Text))
{
    for (int tab = 0; tab < SimControlPages::tabCount; tab++) {
        if (VARE_PANEL* page = find(SimControlPages::PageName(tab)))
            return page;
    }
    return nullptr;
}

// A page that a lesson shows without the tabs. With them it is in full use, like the station's own.
bool SimControlPages::IsLessons(Text page)
{
    return lessonHooks.HasShown(page) && !lessonHooks.HasShown(tabStrip.Name());
}

static VARE_PANEL* ShownByStation(Text name)
{
    return SimControlPages::IsLessons(name) ? nullptr : IBISgetVisiblePanel(name);
}

VARE_PANEL* SimControlPages::GetVisibleSimControlPage()
{
    VARE_PANEL* page = FirstOfThePages(ShownByStation);
    if (!page) // a lesson may show several
        page = IBISgetVisiblePanel(PageName(CIOS::Instance().pages.currentTab));
    return page ? page : FirstOfThePages(IBISgetVisiblePanel);
}

VARE_PANEL* SimControlPages::PageInUse() { return tabStrip.Shown() ? GetVisibleSimControlPage() : nullptr; }

VARE_PANEL* SimControlPages::FirstPage() { return FirstOfThePages(PanelDisplay::FindPanel); }

bool SimControlPages::HasEditField(const VARE_PANEL* page, Text name)
{
    return ValueEntry::FindEditIndex(page, name) >= 0;
}

void SimControlPages::UpdateSimControlPages()
{
    if (entry.accepted)
        FollowTabs();
    VARE_PANEL* shown = GetVisibleSimControlPage();
    if (!dialogs.FollowEntryDialog() && shown)
        FollowPage(*shown);
    if (VARE_PANEL* page = GetVisibleSimControlPage()) {
        if (UsesOnScreenKeyboard())
            OfferKeyboard(*page);
        else
            OfferTyping(PanelItems(page));
    }
    UpdateSwitches();

    const int command = activeCommand;
    if (command == commandFuelTanks) {
        quantityPages.FuelTankPage(quantityFrame);
    } else if (command == commandHydraulics) {
        quantityPages.HydraulicPage(quantityFrame);
    } else {
        if (command != commandSystemReset)
            switchPages.DoorPage(doorsFrame);
        if (command != commandDoors)
            switchPages.SystemResetPage(resetsFrame);
    }
    runways.UpdateApproachReposition();
}

void SimControlPages::FollowTabs()
{
    for (int tab = 0; tab < tabCount; tab++) {
        const bool isSelected = isTabSettled && tab == currentTab && IBISgetVisiblePanel(PageName(tab));
        if (controls.tabs[tab].IsPressed() && !isSelected)
            SelectTab(tab);
    }
}

void SimControlPages::MarkTab(int selected)
{
    currentTab = selected;
    isTabSettled = true;
    for (int tab = 0; tab < tabCount; tab++)
        tabStrip.SetElement(Printed("TCTAB%d", tab), tab != selected);
    IBISredrawTexts(tabStrip.Name());
}

void SimControlPages::SelectTab(int tab)
{
    MarkTab(tab);
    VARE_PANEL* page = PanelDisplay::FindPanel(PageName(tab));
    if (!page)
        return;
    PreparePage(*page);
    if (page == weatherPage.Find() && config.ALTITUDETEMPDEVIATION == 0)
        PutDeviationInPlaceOfOat();
    if (!page->isVisible)
        ShowPage(*page);
    else
        BringWindowToTop(page->window); // a lesson may show another one over it
    HideOtherPages(*page); // once the new one covers them
    currentPage = page;

    const PanelItems fields(page);
    if (page == malfunctionsPage.Find()) {
        malfunctionPage.HandleMalfunctionPage(malfunctionsOpen, page);
    } else if (page == positionPage.Find()) {
        ValueEntry::SetEditCase(page->name, "TBDESARPRT_EDIT", upperCase);
        ValueEntry::SetEditCase(page->name, "TBAPRUNWAY_EDIT", upperCase);
        // Entering the airport's field opens a dialog. Tab, pressed in the distance's field, shall open none.
        const HWND airport = IBISgetEditWindow(page->name, "TBDESARPRT_EDIT");
        SetWindowLongA(airport, GWL_STYLE, GetWindowLongA(airport, GWL_STYLE) & ~WS_TABSTOP);
        fields.SetField("TBDISTANCE_EDIT", Whole(published.approachDistance));
        fields.SetField("TBDESARPRT_EDIT", published.airportIdent);
        fields.SetField("TBAPRUNWAY_EDIT", published.runwayIdent);
    }
    FillPageFields(*page);
    fields.SetField("OAT_TEMPERATURE", Rounded(published.oatTemperature));
    fields.SetField("GROSS_WT", Rounded(inputs.grossWeight.now));
    fields.SetField("ZFW", Rounded(inputs.zeroFuelWeight.now));
    fields.SetField("FUEL_WT", Rounded(inputs.fuelWeight.now));
    entry.Reset();
    display.SetPanelModal(page, true);
    fields.Focus(); // for Enter and Escape
}

void SimControlPages::ShowPage(VARE_PANEL& page)
{
    if (!IBISshowLayoutPanel("IOS", page.name, -1, -1)) {
        const Box screen = display.ConfiguredArea();
        POINT at { screen.x + (screen.width - Width(page.rect.current)) / 2,
            screen.y + (screen.height - Height(page.rect.current)) / 2 };
        if (const VARE_PANEL* tabs = tabStrip.Shown()) {
            const RECT strip = config.VPT ? ClientInMainWindow(tabs->window) : tabs->rect.current;
            at = { strip.left - (config.VPT ? 0 : 2), strip.bottom };
        }
        activeCommand = commandSimControl;
        display.ShowPanelObject(&page, showListed, at.x, at.y);
    }
}

void SimControlPages::HideOtherPages(const VARE_PANEL& page)
{
    for (int tab = 0; tab < tabCount; tab++) {
        if (VARE_PANEL* other = ShownByStation(PageName(tab)); other != &page)
            display.HidePanelObject(other);
    }
}

void SimControlPages::FollowPage(VARE_PANEL& page)
{
    if (&page != currentPage) { // a snapshot or a lesson has opened it
        NoteTextsToShow();
        for (int tab = 0; tab < tabCount; tab++) {
            if (&page == PanelDisplay::FindPanel(PageName(tab)))
                SelectTab(tab);
        }
        display.SetPanelModal(tabStrip.Shown(), true);
    }
    if (&page == malfunctionsPage.Find())
        malfunctionPage.PollMalfunctionPage();
    else
        valueEntry.FollowPageFields(page);
}

void SimControlPages::OfferTyping(PanelItems page)
{
    const bool isByAltitude = config.ALTITUDETEMPDEVIATION == 1;
    for (const PageField& field : PageFields()) {
        if (field.IsWeight() || field.command == commandClock)
            page.EnableField(field.name, IsOffered(items.*field.item));
        else if (field.IsWind())
            page.EnableField(field.name, true);
        else if (field.IsOat() || field.command == commandTemperatureDeviation)
            page.EnableField(field.name, field.IsOat() == isByAltitude);
        page.Hold(field.hotspot);
    }
    if (items.keyboard.visible)
        page.SetElement("KEYBOARD", 0);
}

// A click into a field brings up its keyboard.
void SimControlPages::OfferKeyboard(VARE_PANEL& panel)
{
    const PanelItems page(&panel);
    controls.keyboard.SetState(1);
    if (const VARE_EDIT* active = IBISfindActiveEdit(&panel); active && active->isEnabled) {
        page.Focus();
        const PageField* field = FieldNamed(active->name);
        if (field && display.modalPanels.empty())
            ios.ExecuteCommand(field->command);
    }
    for (const PageField& field : PageFields())
        page.SetUsable(field.hotspot, IsOffered(items.*field.item));
    if (items.keyboard.visible)
        page.SetElement("KEYBOARD", 1);
}

// Of two keys the first one wins.
static void Choose(IOSControl& yes, IOSControl& no, bool& choice)
{
    if (!yes.IsOn() && !no.IsOn())
        return;
    choice = yes.IsOn();
    (choice ? no : yes).SetState(0);
}

void SimControlPages::UpdateSwitches()
{
    if (IsOffered(items.flightControl)) {
        Choose(controls.flightControlsAuto, controls.flightControlsManual, switches.autoFlightControls);
        switches.manualFlightControls = !switches.autoFlightControls;
    }
    if (IsOffered(items.ilsAutoTuning))
        Choose(controls.ilsAutoOn, controls.ilsAutoOff, switches.ilsAutoTune);
    ShowChoices(PanelItems(GetVisibleSimControlPage()));
    services.UpdateAirAndJacks();
}

void SimControlPages::ShowChoices(PanelItems page)
{
    if (items.flightControl.visible) {
        page.SetElement("FLTCONTROL_AUTO", !switches.manualFlightControls);
        page.SetElement("FLTCONTROL_MAN", switches.manualFlightControls);
    }
    if (items.ilsAutoTuning.visible) {
        page.SetElement("ILSAUTOTUNE_ON", switches.ilsAutoTune);
        page.SetElement("ILSAUTOTUNE_OFF", !switches.ilsAutoTune);
    }
}

void SimControlPages::UpdateAutoControlQuestion()
{
    const bool isYes = controls.autoControlYes.IsPressed();
    VARE_PANEL* question
        = isYes || controls.autoControlNo.IsPressed() ? IBISgetVisiblePanel("AUTOCONTROL") : nullptr;
    if (question && isYes) {
        switches.autoFlightControls = false;
        switches.manualFlightControls = true;
    }
    display.HidePanelObject(question);
}

void SimControlPages::UpdateMcpSwitch()
{
    const bool isShown = IsOffered(items.mcp) && controls.mcp.IsOn();
    published.pageFlag = !isShown;
    if (!IsOffered(items.mcp))
        return;
    systemsPage.SetText("MCP", isShown ? "MCP panel(Hide)" : "MCP panel(Show)");
    controls.mcp.SetValue(isShown);
}
