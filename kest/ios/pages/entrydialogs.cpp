// The on-screen keys, and what all keyboard dialogs share.
#include "kest/ios/pages/entrydialogs.h"

#include "kest/ios/core/cios.h"
#include "kest/main/windows/vare/core/registry.h"

bool EntryDialogs::IsNumberEntry(int command)
{
    return IsAmong(command, commandGrossWeight, commandFuelWeight) || command == commandSystemRow;
}

bool EntryDialogs::IsEnvironmentEntry(int command)
{
    return IsAmong(command, commandWindAltitude, commandPressureHpa) || command == commandApproachDistance;
}

void EntryDialogs::Start()
{
    target = {};
    defaultAirport.clear();
    isFirstAirport = true;
    isLabelMoved = false;
}

const EntryDialogs::Steps EntryDialogs::numberSteps
    = { numberKeyboard, &EntryDialogs::OpenNumberKeyboard, &EntryDialogs::FollowNumberField,
          &EntryDialogs::AcceptNumber, &EntryDialogs::TakeAnswer, &EntryDialogs::CloseNumberEntry };

const EntryDialogs::Steps EntryDialogs::environmentSteps
    = { numberKeyboard, &EntryDialogs::OpenNumberKeyboard, &EntryDialogs::FollowEnvironmentField,
          &EntryDialogs::AcceptEnvironmentValue };

const EntryDialogs::Steps EntryDialogs::airportSteps = { letterKeyboard, &EntryDialogs::OpenAirportDialog,
    &EntryDialogs::FollowAirportDialog, &EntryDialogs::AcceptAirport };

const EntryDialogs::Steps EntryDialogs::positionSteps = { letterKeyboard, &EntryDialogs::OpenPositionDialog,
    &EntryDialogs::FollowPositionFields, &EntryDialogs::AcceptPosition, &EntryDialogs::TakePositionAnswer };

const EntryDialogs::Steps EntryDialogs::landingRunwaySteps
    = { letterKeyboard, &EntryDialogs::OpenLandingRunwayDialog, &EntryDialogs::FollowAirportField,
          &EntryDialogs::AcceptLandingAirport };

const EntryDialogs::Steps* EntryDialogs::StepsOf(int command)
{
    if (IsNumberEntry(command))
        return &numberSteps;
    if (IsEnvironmentEntry(command))
        return &environmentSteps;
    if (command == commandAirport)
        return &airportSteps;
    if (command == commandPosition)
        return &positionSteps;
    return command == commandLandingRunway ? &landingRunwaySteps : nullptr;
}

bool EntryDialogs::Run(const Steps& steps, DialogMode mode, Text prompt, Text unit)
{
    if (mode == dialogOpen) {
        if (VARE_PANEL* dialog = steps.keyboard.Find())
            (this->*steps.open)(*dialog, prompt, unit);
        return true;
    }
    VARE_PANEL* dialog = steps.keyboard.Shown();
    if (!dialog)
        return false;
    if (mode == dialogFrame)
        mode = (this->*steps.takeAnswer)();

    if (mode == dialogFrame) {
        (this->*steps.follow)(*dialog);
        return true;
    }
    // The last key may have come in this very frame.
    if (mode == dialogOk && !(valueEntry.CheckEntryText() && (this->*steps.accept)(*dialog)))
        return false;
    if (mode == dialogCancel)
        entry.isChanged = false;
    if (dialog->isVisible) // else a list has taken its place
        (this->*steps.close)(steps.keyboard);
    return true;
}

bool EntryDialogs::NumberEntryDialog(DialogMode mode, Text prompt, Text unit)
{
    return Run(numberSteps, mode, prompt, unit);
}

bool EntryDialogs::EnvironmentEntryDialog(DialogMode mode, Text prompt, Text unit)
{
    return Run(environmentSteps, mode, prompt, unit);
}

bool EntryDialogs::DefaultAirportDialog(AirportMode mode)
{
    if (mode == airportPrepare) {
        PrepareAirport();
        return true;
    }
    return Run(airportSteps, mode == airportOpen ? dialogOpen : DialogMode(mode));
}

bool EntryDialogs::PositionEntryDialog(DialogMode mode) { return Run(positionSteps, mode); }

bool EntryDialogs::LandingRunwayDialog(DialogMode mode) { return Run(landingRunwaySteps, mode); }

void EntryDialogs::OpenEntryDialog(int command, Text prompt, Text unit)
{
    if (const Steps* steps = StepsOf(command))
        Run(*steps, dialogOpen, prompt, unit);
    if (!numberKeyboard.Shown() && !letterKeyboard.Shown())
        ReturnToPanelBelow(); // there is no such panel
}

bool EntryDialogs::FollowEntryDialog()
{
    const Steps* steps = StepsOf(activeCommand);
    if (steps && GetForegroundWindow()) // else the user is in another program, to look up the value
        Run(*steps, dialogFrame);
    return steps;
}

constexpr unsigned virtualKey = 0xFFFF0000;

// By the number of the hotspot, TBKEY0 to TBKEY43, as the panels have them.
static unsigned CodeOfKey(int key)
{
    constexpr std::string_view characters = "QWERTYUIOPASDFGHJKLZXCVBNM0123456789_";
    constexpr unsigned others[]
        = { '\b', virtualKey | VK_DELETE, ' ', virtualKey | VK_LEFT, virtualKey | VK_RIGHT, '.', '-' };
    return size_t(key) < characters.size() ? characters[key] : others[key - characters.size()];
}

bool EntryDialogs::OnKeyboardKey(int key)
{
    if (key == okKey)
        return OnOkKey();
    if (key == cancelKey) {
        OnCancelKey();
    } else if (key >= 0 && key < okKey) {
        SendKey(CodeOfKey(key));
        valueEntry.CheckEntryText();
    }
    return true;
}

bool EntryDialogs::OnOkKey()
{
    const int command = activeCommand;
    bool isAccepted = true;
    if (command == commandMalfunctionArm)
        isAccepted = malfunctionPage.HandleMalfunctionPage(malfunctionsArmOk);
    else if (command == commandFuelTanks)
        isAccepted = quantityPages.FuelTankPage(quantityApply);
    else if (command == commandHydraulics)
        isAccepted = quantityPages.HydraulicPage(quantityApply);
    else if (const Steps* steps = StepsOf(command))
        isAccepted = Run(*steps, dialogOk);
    if (isAccepted && command != commandLandingRunway) // whose list follows
        ReturnToPanelBelow();
    return isAccepted;
}

void EntryDialogs::OnCancelKey()
{
    if (activeCommand == commandMalfunctionArm) {
        malfunctionPage.HandleMalfunctionPage(malfunctionsArmCancel);
    } else if (activeCommand == commandFuelTanks) {
        quantityPages.FuelTankPage(quantityCancel);
    } else if (activeCommand == commandHydraulics) {
        quantityPages.HydraulicPage(quantityCancel);
    } else if (const Steps* steps = StepsOf(activeCommand)) {
        Run(*steps, dialogCancel);
    } else {
        CloseKeyboard(letterKeyboard.Shown() ? letterKeyboard : numberKeyboard);
    }
}

void EntryDialogs::SendKey(unsigned code)
{
    const bool asksForAirport = activeCommand == commandAirport || activeCommand == commandLandingRunway;
    PanelItems panel = activeCommand == commandMalfunctionArm ? armPanel : numberKeyboard;
    std::string field = entry.field;
    if (activeCommand == commandFuelTanks || activeCommand == commandHydraulics) {
        panel = quantityPanel;
    } else if (activeCommand == commandSnapshot && config.FILEOPENSAVE == 1 && browserPanel.Find()) {
        panel = browserPanel;
        field = field.empty() ? "FILENAME" : field;
    } else if (letterKeyboard.Shown()) {
        panel = letterKeyboard;
        field = asksForAirport ? airportField : field;
    }
    if (!panel.Shown())
        return;
    keyboard.UpdateCaretMarkerByName(panel.Shown(), field, removeMarker);
    IBISsendEditKey(panel.Name(), field, code);
    if (asksForAirport && code & virtualKey)
        panel.SetField(field, "");
}

void EntryDialogs::ReturnToPanelBelow()
{
    if (!display.modalPanels.empty())
        activeCommand = display.modalPanels.back().command;
    else if (!display.openPanels.empty())
        activeCommand = display.openPanels.back().command;
    else if (tabStrip.Shown())
        activeCommand = commandSimControl;
    if (activeCommand == commandSimControl && tabStrip.Shown())
        display.SetSimControlPagesModal(true);
    entry.Reset();
}

void EntryDialogs::CloseKeyboard(PanelItems keyboard)
{
    display.HidePanel(keyboard.Name());
    if (tabStrip.Shown())
        display.SetSimControlPagesModal(true);
    entry.Reset();
}

DialogMode EntryDialogs::TakeAnswer()
{
    if (keys.Take(VK_RETURN))
        return dialogOk;
    return keys.Take(VK_ESCAPE) ? dialogCancel : dialogFrame;
}

// The field that has the focus becomes the one being edited, unless the one before it is refused.
bool EntryDialogs::TakeField(VARE_PANEL& dialog, VARE_EDIT& field)
{
    if (SameIgnoringCase(field.name, entry.field)) {
        valueEntry.CheckEntryText();
        return true;
    }
    if (!entry.field.empty() && !valueEntry.CommitEntry(&dialog))
        return false;
    entry.Begin(field.name);
    return true;
}

void EntryDialogs::BlinkUnlessTyping(VARE_PANEL& dialog)
{
    if (dialog.isVisible && !IBISfindActiveEdit(&dialog))
        keyboard.UpdateCaretMarkerByName(&dialog, entry.field, blinkMarker);
}
