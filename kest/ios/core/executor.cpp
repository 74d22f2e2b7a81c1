// Turns clicks on hotspots into commands, and carries these out.
#include "kest/generic/include/leadingnumber.h"
#include "kest/ios/core/cios.h"
#include "kest/ios/pages/pagefields.h"
#include "kest/main/windows/vare/core/instructorpanels.h"
#include "kest/main/windows/vare/core/modalpanels.h"

bool CIOS::OnHotspot(const char* hotspot)
{
    const IOSButton* button = buttons.Find(hotspot);
    if (!button)
        return false;
    pressCountdown = 1;
    if (IsAmong(button->GetDownCommand(), commandDeltaClose, commandLastRocker))
        delta.HandleDeltaPanel(button->GetDownCommand(), true);
    return true;
}

bool CIOS::OnPanel(const char* hotspot, const char* panel)
{
    IOSButton* button = buttons.Find(hotspot);
    const bool isReached = LeadsThroughLesson(hotspot) || ActivatePanel(panel);
    if (!button || !isReached || !valueEntry.OnEntryKey(hotspot))
        return false;
    isClicked = true;
    if (AnswerGroundReset(hotspot))
        return true;

    const int command = button->Click(pulseFrames);
    if (command == commandKey)
        keyNumber = LeadingNumber<int>(std::string_view(hotspot).substr(std::string_view("TBKEY").size()));
    if (IsAmong(command, commandFirstRocker, commandLastRocker))
        delta.HandleDeltaPanel(command, false);
    else if (!IsAmong(command, commandSimControlOk, commandSimControlClose)
        || !pages.ClosePageNotInUse(panel))
        ExecuteCommand(command);
    return true;
}

// The command for which the panel was opened becomes the active one again. False when a box or a dialog keeps
// the clicks from it.
bool CIOS::ActivatePanel(const char* panel)
{
    if (display.messageBox && display.messageBox->IsRunning())
        return false;
    if (config.VPT && !display.modalPanels.empty()) {
        if (display.modalPanels.back().name != panel)
            return false;
        activeCommand = display.modalPanels.back().command;
        return true;
    }
    const bool isBrowsing = !config.VPT && config.FILEOPENSAVE == 1 && activeCommand == commandSnapshot;
    if (const PanelEntry* opened = FindEntry(display.openPanels, panel))
        activeCommand = opened->command;
    else if (display.openPanels.empty() && !isBrowsing)
        activeCommand = commandSimControl;
    return true;
}

// The ground reset's dialog has the OK and the cancel key of the pages. True when the click was meant for it.
bool CIOS::AnswerGroundReset(const char* hotspot)
{
    if (!IBISisModalPanel(groundResetPanel.Name())
        && !FindEntry(display.modalPanels, groundResetPanel.Name()))
        return false;
    if (SameIgnoringCase(hotspot, "TBSMOK"))
        return groundReset.HandleGroundReset(groundResetOk);
    return SameIgnoringCase(hotspot, "TBSMCA") && groundReset.HandleGroundReset(groundResetCancel);
}

void CIOS::OnExitKey()
{
    const int face = controls.exit.GetValue();
    const bool leavesAtOnce = config.exitMode == exitToParent || config.exitMode == exitToMenu;
    if (face == exitFaceAsking)
        windowServices.HandleExitPanel(exitAsk);
    else if (face == exitFaceLeaving || (face != exitFaceInLesson && leavesAtOnce))
        countdown.exit = pulseFrames;
    else
        countdown.exitPrompt = pulseFrames;
}

int CIOS::ExecuteCommand(int number)
{
    if (const PageField* field = FieldOfCommand(number)) {
        if (number != commandClock) {
            activeCommand = number;
            entry.Begin(field->name);
        }
        dialogs.OpenEntryDialog(number, field->prompt, UnitOf(*field, config));
        return 1;
    }

    switch (number) {
    case commandExit:
        OnExitKey();
        break;
    case commandSimControl:
        activeCommand = number;
        pages.SimControlMenu(dialogOpen);
        break;
    case commandSimControlOk:
    case commandSimControlClose:
        pages.SimControlMenu(dialogOk);
        break;
    case commandSimControlCancel:
        pages.SimControlMenu(dialogCancel);
        break;
    case commandKey:
        return dialogs.OnKeyboardKey(keyNumber);
    case commandAirport:
    case commandPosition:
    case commandLandingRunway:
        activeCommand = number;
        dialogs.OpenEntryDialog(number, number == commandPosition ? "" : "ICAO", "");
        break;
    case commandRunway:
        activeCommand = number;
        return runways.RunwayListDialog(dialogOpen);
    case commandRunwayOk:
        return runways.RunwayListDialog(dialogOk);
    case commandRunwayCancel:
        return runways.RunwayListDialog(dialogCancel);
    case commandNavigator:
        navigation.RequestNavigator();
        break;
    case commandFuelTanks:
        return quantityPages.FuelTankPage(quantityOpen);
    case commandHydraulics:
        return quantityPages.HydraulicPage(quantityOpen);
    case commandDoors:
        switchPages.DoorPage(doorsOpen);
        break;
    case commandSystemReset:
        switchPages.SystemResetPage(resetsOpen);
        break;
    default:
        return ExecuteSnapshotCommand(number) || ExecuteMalfunctionCommand(number)
            || ExecuteWindowCommand(number);
    }
    return 1;
}

bool CIOS::ExecuteSnapshotCommand(int number)
{
    if (number == commandSnapshot)
        activeCommand = number;
    if (IsAmong(number, commandSnapshot, commandSnapshotClose))
        snapshots.HandleSnapshotPanel(number);
    else if (IsAmong(number, commandFirstSlot, commandSlotsCancel))
        quickSlots.HandleQuickSlots(number);
    else if (number == commandBrowserOk || number == commandBrowserCancel)
        browser.HandleFileBrowser(number == commandBrowserOk ? browserOk : browserCancel);
    else if (number == commandGroundReset)
        groundReset.HandleGroundReset(groundResetOpen);
    else
        return false;
    return true;
}

bool CIOS::ExecuteMalfunctionCommand(int number)
{
    constexpr MalfunctionAction actions[]
        = { malfunctionsSet, malfunctionsReset, malfunctionsAskResetAll, malfunctionsArm };
    return IsAmong(number, commandMalfunctionSet, commandMalfunctionArm)
        && malfunctionPage.HandleMalfunctionPage(actions[number - commandMalfunctionSet]);
}

bool CIOS::ExecuteWindowCommand(int number)
{
    if (number == commandDeltaClose)
        deltaKnobs.HandleDeltaKnobPanel(number, true);
    if (IsAmong(number, commandDeltaClose, commandLastRocker))
        delta.HandleDeltaPanel(number, true);
    else if (number == commandExitYes || number == commandExitNo)
        windowServices.HandleExitPanel(number == commandExitYes ? exitConfirm : exitCancel);
    else if (number == commandWebPage)
        windowServices.OpenWebPage();
    else
        return false;
    return true;
}
