// Which hotspot works which control, and what the options take off the panels.
#include "kest/components/print.h"
#include "kest/ios/core/cios.h"
#include "kest/ios/pages/airportfile.h"
#include "kest/ios/pages/pagefields.h"
#include "kest/main/windows/vare/core/registry.h"

// Keys without a state, which no option takes away.
constexpr struct {
    const char* hotspot;
    IOSCommand command;
} plainCommands[] = {
    { "TBMENU", commandSimControl },
    { "TBSMOK", commandSimControlOk },
    { "TBSMCA", commandSimControlCancel },
    { "TBSMCL", commandSimControlClose },
    { "TBTVLG", commandWebPage },
    { "TBLAYO", commandNavigator },
    { "TBOK_OS", commandBrowserOk },
    { "TBCANCEL_OS", commandBrowserCancel },
    { "TBHGCL", commandDeltaClose },
    { "TBYES_EXIT", commandExitYes },
    { "TBNO_EXIT", commandExitNo },
    { "TBSNLD", commandSnapshotLoad },
    { "TBSNSV", commandSnapshotSave },
    { "TBSNCA", commandSnapshotClose },
    { "TBRAPT", commandAirport },
    { "TBRRWY_OK", commandRunwayOk },
    { "TBRRWY_CANCEL", commandRunwayCancel },
};

namespace {

class Registration : StationPart<UsesPublished, UsesControls, UsesButtons, UsesSwitches, AsksToolbar> {
public:
    using StationPart::StationPart;

    void Toolbar();
    void FreezeKeys();
    void Snapshots();
    void Malfunctions();
    void Pages();
    void ExternalPower();
    void Services();
    void Systems();
    void Choices();
    void Options();
    void DefaultAirportChoice();

private:
    bool OptionalCommand(const char* hotspot, IOSControl& control, const IOSItem& item);
    bool OptionalCheckBox(const char* name, IOSControl& control, const IOSItem& item, PanelItems panel);
    bool OptionalService(const char* hotspot, IOSControl& control, const IOSItem& item);
};

void Remove(PanelItems panel, Text hotspot, Text label)
{
    panel.Hide(hotspot);
    panel.SetText(label, "");
}

void FollowItem(IOSControl& control, const IOSItem& item)
{
    control.SetEnabled(IsOffered(item));
    if (!item.visible)
        control.SetVisible(false);
}

// These three return whether the item is visible. If it isn't, its hotspot gets no button.
bool Registration::OptionalCommand(const char* hotspot, IOSControl& control, const IOSItem& item)
{
    control.SetEnabled(item.enable);
    if (item.visible)
        buttons.Button_Command(hotspot, &control);
    else
        IBISshowHotspot("", hotspot, true);
    return item.visible;
}

bool Registration::OptionalService(const char* hotspot, IOSControl& control, const IOSItem& item)
{
    control.SetEnabled(item.enable);
    if (item.visible)
        buttons.Button_Multi(hotspot, &control);
    else
        bothWeightPages.Hide(hotspot);
    return item.visible;
}

// The hotspot, element and text of a check box share its name.
bool Registration::OptionalCheckBox(
    const char* name, IOSControl& control, const IOSItem& item, PanelItems panel)
{
    if (item.visible) {
        buttons.Button_Toggle(name, &control);
        return true;
    }
    panel.SetElement(name, PanelItems::blank);
    panel.SetText(name, "");
    panel.Hold(name);
    return false;
}

void Registration::Toolbar()
{
    buttons.Button_Command(config.TOGA_CHG_TXT_GA ? "TBTOGA2" : "TBTOGA", &controls.toga);
    toolbarPanel.Hide(config.TOGA_CHG_TXT_GA ? "TBTOGA" : "TBTOGA2");
    FollowItem(controls.toga, items.togaButton);

    buttons.Button_Multi("TBSTEN", &controls.engineStart);
    buttons.Button_Flash("TBACCL", &controls.timesTen);
    FollowItem(controls.timesTen, items.timesTen);
    buttons.Button_Flash("TBACCL3", &controls.timesThree);
    FollowItem(controls.timesThree, items.timesThree);

    buttons.Button_Multi("TBEXIT", &controls.exit, commandExit);
    if (config.exitMode == exitToParent)
        controls.exit.SetValue(exitFaceLeaving);
    if (config.exitMode == exitToMenu) {
        toolbar.SetToolbarTip(toolbarPanel.Name(), "TBEXIT", "Menu");
        controls.exit.SetValue(config.CONFIGURATION == startAtStand ? int(exitFaceMenu) : runwayExitFaceMenu);
    }
    buttons.Button_Multi("TBHELP", &controls.help);
    if (config.CONFIGURATION)
        buttons.Button_Dialog("TBGNRS", commandGroundReset, &controls.groundReset);
    else
        buttons.Button_Command("TBGNRS", &controls.groundReset);

    controls.previousWaypoint.SetEnabled(false);
    buttons.Button_Command("TBPWPT", &controls.previousWaypoint);
    buttons.Button_Command("TBNWPT", &controls.nextWaypoint);
    OptionalCommand("TBSFPL", controls.saveFlightPlan, items.flightPlanButton);
    OptionalCommand("TBENGFAIL", controls.engineFailure, items.engineFailButton);
    OptionalCommand("TBREPOS", controls.reposition, items.repositionButton);

    buttons.Button_Multi("TBPAUS", &controls.pause);
    buttons.Button_Command("TBREPT", &controls.repeat);
    buttons.Button_Command("TBSKIP", &controls.skip);
    buttons.Button_Multi_Toggle("TBFRPY", &controls.freePlay);
    buttons.Button_Command("TBRPLY", &controls.replay);
}

void Registration::FreezeKeys()
{
    buttons.Button_Flash("TBTOFZ", &controls.totalFreeze);
    buttons.Button_Flash("TBPOFZ", &controls.positionFreeze);
    buttons.Button_Flash("TBALFZ", &controls.altitudeFreeze);
    buttons.Button_Flash("TBFUFZ", &controls.fuelFreeze);
    buttons.Button_Flash("TBFLFZ", &controls.flightFreeze);
    buttons.Button_Command("TBFZMENU", &controls.freezeMenu);
    FollowItem(controls.freezeMenu, items.freezeMenu);

    // Without the freeze menu's key beside it, the flight freeze has faces and a size of its own.
    const VARE_HOTSPOT* key = IBISfindHotspot(panelSystem.root, toolbarPanel.Name(), "TBFLFZ");
    if (items.freezeMenu.visible || !key)
        return;
    constexpr int face = 3, litFace = 4, hoverFace = 5, width = 48, height = 40;
    controls.flightFreeze.SetFlash(litFace);
    controls.flightFreeze.ShowState(face, hoverFace);
    const RECT at = key->rect.design;
    IBISsetHotspotRect(toolbarPanel.Name(), "TBFLFZ", at.left, at.top, at.left + width, at.top + height);
}

void Registration::Snapshots()
{
    buttons.Button_Dialog("TBSNAP", commandSnapshot, &controls.snapshot);
    FollowItem(controls.snapshot, items.snap);
    if (config.SNAPSHOTLIMIT > 0) {
        buttons.Button_Dialog("SNAPLIMIT_CANCEL", commandSlotsCancel, &controls.slotsCancel);
        for (int i = 0; i < int(controls.slots.size()); i++) {
            buttons.Button_Dialog(Printed("SnapLimit%d", i + 1), commandFirstSlot + i, &controls.slots[i]);
            controls.slots[i].SetVisible(i < config.SNAPSHOTLIMIT);
        }
    }

    const char* name = "SnapRestoreSimulation";
    const IOSItem& item = items.snapRestoreSimulation;
    if (item.visible && !item.enable) {
        snapshotPanel.Hold(name);
        snapshotPanel.SetElement(name, std::clamp(InitialOf(item), 0, PanelItems::blank));
    } else if (OptionalCheckBox(name, controls.snapRestoreSimulation, item, snapshotPanel)) {
        published.snapshotRestoreFlag = InitialOf(item) == 1;
        controls.snapRestoreSimulation.SetState(InitialOf(item) == 1);
    }

    buttons.Button_Command("FILEOPENSAVE_ADD", &controls.browserAdd);
    buttons.Button_Command("FILEOPENSAVE_DELETE", &controls.browserDelete);
    buttons.Button_Command("DirectoryUp", &controls.directoryUp);
}

void Registration::Malfunctions()
{
    buttons.Button_Multi("TBSMSET", &controls.malfunctionSet, commandMalfunctionSet);
    buttons.Button_Multi("TBSMRESET", &controls.malfunctionReset, commandMalfunctionReset);
    buttons.Button_Multi("TBSMRESETALL", &controls.malfunctionResetAll, commandMalfunctionResetAll);
    buttons.Button_Multi("TBSMARM", &controls.malfunctionArm, commandMalfunctionArm);

    ArmControls& arm = controls.arm;
    const std::pair<const char*, IOSControl&> conditions[] = {
        { "SPEED", arm.speed },
        { "SPD>=", arm.speedAtLeast },
        { "SPD<=", arm.speedAtMost },
        { "ALTITUDE", arm.altitude },
        { "ALT>=", arm.altitudeAtLeast },
        { "ALT<=", arm.altitudeAtMost },
        { "ALTFT", arm.feet },
        { "ALTMTR", arm.metres },
        { "TIME", arm.time },
        { "TIME>=", arm.timeAtLeast },
        { "TIMEMIN", arm.minutes },
        { "TIMESEC", arm.seconds },
    };
    for (const auto& [hotspot, control] : conditions)
        buttons.Button_Command(hotspot, &control);
}

void Registration::Pages()
{
    for (const auto& [hotspot, command] : plainCommands)
        buttons.Button_Dialog(hotspot, command);
    for (int command = commandFirstRocker; command <= commandLastRocker; command++)
        buttons.Button_Dialog(Printed("HOTSPOT%d", command - commandFirstRocker), command);
    for (int key = 0; key <= EntryDialogs::cancelKey; key++)
        buttons.Button_Dialog(Printed("TBKEY%d", key), commandKey);
    for (int tab = 0; tab < SimControlPages::tabCount; tab++)
        buttons.Button_Command(Printed("TBTAB%d", tab), &controls.tabs[tab]);

    for (const PageField& field : PageFields()) {
        if (*field.hotspot && (field.command != commandClock || IsOffered(items.clock)))
            buttons.Button_Dialog(field.hotspot, field.command);
    }

    buttons.Button_Dialog("TBRNAV", commandPosition, &controls.navaidReposition);
    buttons.Button_Dialog("TBRRWY", commandRunway, &controls.runwayReposition);
    if (!OptionalCommand("TBAPPR", controls.approach, items.approachButton))
        positionPage.SetText("TBAPPRCH", "");
    if (items.landingRunway.visible) {
        buttons.Button_Dialog("LRUNWAY", commandLandingRunway);
        bothWeightPages.SetUsable("LRUNWAY", items.landingRunway.enable);
    } else {
        Remove(bothWeightPages, "LRUNWAY", "LRunway");
        bothWeightPages.SetText("LRunway1", "");
    }
}

// One key for all, or a key each for AC and DC, and with both of these a small one for the two together.
void Registration::ExternalPower()
{
    const IOSItem &both = items.externalPower, &ac = items.externalPowerAc, &dc = items.externalPowerDc;
    if (OptionalService("TBACEPWR", controls.externalPowerAc, ac))
        switches.externalPowerAc = InitialOf(ac) != 0;
    if (OptionalService("TBDCEPWR", controls.externalPowerDc, dc))
        switches.externalPowerDc = InitialOf(dc) != 0;

    if (ac.visible && dc.visible)
        OptionalService("SEXTPWR", controls.externalPower, both);
    else
        bothWeightPages.Hide("SEXTPWR");

    if (ac.visible || dc.visible)
        bothWeightPages.Hide("EXTPWR");
    else if (OptionalService("EXTPWR", controls.externalPower, both))
        switches.externalPower = InitialOf(both) != 0;
    else
        bothWeightPages.SetText("ExternalPower", "");
}

void Registration::Services()
{
    if (OptionalService("EXTAIR", controls.externalAir, items.externalAir))
        switches.externalAir = items.externalAir.enable && InitialOf(items.externalAir) != 0;
    else
        bothWeightPages.SetText("ExternalAir", "");
    OptionalCommand("TBQSTEN", controls.quickEngineStart, items.quickEngineStart);
    if (!OptionalCommand("APUSTRT", controls.apuStart, items.apuQuickStart))
        bothWeightPages.SetText("APUstart", "");
    if (!OptionalCommand("IRSALN", controls.irsAlign, items.rapidAlign))
        bothWeightPages.SetText("IRSalign", "");

    controls.onJacks.SetEnabled(items.onJacks.enable);
    if (items.onJacks.visible)
        buttons.Button_Multi_Toggle("ACONJACKS", &controls.onJacks);
    else
        Remove(systemsPage, "ACONJACKS", "ACONJACKS");
}

void Registration::Systems()
{
    if (config.fuelTanks.empty())
        Remove(systemsPage, "TBFUELTANKS", "FuelTanks");
    else
        buttons.Button_Dialog("TBFUELTANKS", commandFuelTanks);
    if (config.hydraulics.empty())
        Remove(systemsPage, "TBHYDSYS", "HydraulicSys");
    else
        buttons.Button_Dialog("TBHYDSYS", commandHydraulics);
    if (!OptionalCommand("TBSETMAX", controls.setMaximum, items.setAllTanks))
        quantityPanel.SetText("SETMAX", "");

    if (items.systemResetButton.visible && !config.resetSystems.empty())
        buttons.Button_Dialog("TBSYSR", commandSystemReset);
    else
        buttons.Button_Command("TBSYSR", &controls.systemReset);
    if (!items.systemResetButton.visible) {
        controls.systemReset.SetVisible(false);
        systemsPage.SetText("SystemReset", "");
    }

    controls.doorMenu.SetEnabled(items.doors.enable);
    if (!items.doors.visible) {
        Remove(bothWeightPages, "TBDOORCLS", "DoorClose");
    } else if (config.doors.empty()) {
        buttons.Button_Multi_Toggle("TBDOORCLS", &controls.doorMenu);
        controls.doorMenu.SetState(inputs.allDoorsOpen);
    } else {
        buttons.Button_Multi_Toggle("TBDOORCLS", &controls.doorMenu, commandDoors);
        systemsPage.SetText("DoorClose", "Door select menu");
        controls.doorMenu.SetValue(doorFaceList);
    }
    for (size_t i = 0; i < config.doors.size(); i++)
        controls.doors[i].SetState(InitialOf(config.doors[i]) == 1);

    buttons.Button_Command("TBSETALL", &controls.setAll);
    for (int key = 0; key < int(controls.systemKeys.size()); key++)
        buttons.Button_Multi_Toggle(Printed("BUTTON%.2d", key), &controls.systemKeys[key]);
}

void Registration::Choices()
{
    buttons.Button_Command("AUTOCONTROLYES", &controls.autoControlYes);
    buttons.Button_Command("AUTOCONTROLNO", &controls.autoControlNo);

    controls.flightControlsAuto.SetEnabled(IsOffered(items.flightControl));
    controls.flightControlsManual.SetEnabled(IsOffered(items.flightControl));
    buttons.Button_Command("FLIGHTCONTROLS_AUTO", &controls.flightControlsAuto);
    buttons.Button_Command("FLIGHTCONTROLS_MANUAL", &controls.flightControlsManual);
    if (!items.flightControl.visible) {
        bothWeightPages.HideElement("FLTCONTROL_AUTO");
        bothWeightPages.HideElement("FLTCONTROL_MAN");
        bothWeightPages.SetText("FLIGHTCONTROLS", "");
    }

    OptionalCommand("ILS_AUTO_ON", controls.ilsAutoOn, items.ilsAutoTuning);
    if (!OptionalCommand("ILS_AUTO_OFF", controls.ilsAutoOff, items.ilsAutoTuning)) {
        bothWeightPages.SetElement("ILSAUTOTUNE_ON", PanelItems::blank);
        bothWeightPages.SetElement("ILSAUTOTUNE_OFF", PanelItems::blank);
        bothWeightPages.SetText("ILSAUTOTUNE", "");
    }
}

void Registration::Options()
{
    if (OptionalCheckBox("KEYBOARD", controls.keyboard, items.keyboard, bothWeightPages))
        controls.keyboard.SetState(InitialOf(items.keyboard) == 1);
    if (OptionalCheckBox("TOOLTIP", controls.tooltips, items.tooltip, systemsPage))
        controls.tooltips.SetState(InitialOf(items.tooltip) != 0);

    controls.mcp.SetEnabled(items.mcp.enable);
    if (!items.mcp.visible) {
        Remove(systemsPage, "MCP", "MCP");
    } else if (!items.mcp.enable) {
        systemsPage.Hold("MCP");
    } else {
        buttons.Button_Multi_Toggle("MCP", &controls.mcp);
        controls.mcp.SetState(InitialOf(items.mcp) == 1);
    }
}

void Registration::DefaultAirportChoice()
{
    const char* name = "DefaultAirport";
    letterKeyboard.SetElement(name, items.defaultAirport.visible ? 0 : PanelItems::blank);
    // The first frame takes the aircraft there, also where the choice can't be changed.
    letterKeyboard.SetField(airportField, ReadAirportFile(config.dataFolder).ident);
    if (!IsOffered(items.defaultAirport)) {
        letterKeyboard.Hold(name);
        return;
    }
    buttons.Button_Toggle(name, &controls.defaultAirport);
    MakeAirportFile(config.dataFolder);
}

}

void CIOS::RegisterButtons()
{
    buttons.Clear();
    Registration registration(members);
    registration.Toolbar();
    registration.FreezeKeys();
    registration.Snapshots();
    registration.Malfunctions();
    registration.Pages();
    registration.ExternalPower();
    registration.Services();
    registration.Systems();
    registration.Choices();
    registration.Options();
    registration.DefaultAirportChoice();
    buttons.Sort();
}
