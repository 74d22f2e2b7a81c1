#include "kest/ios/snapshots/groundreset.h"

#include "kest/ios/core/cios.h"
#include "kest/ios/pages/airportfile.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/navdb/records.h"

constexpr auto airportEdit = "AIRPORT";

bool GroundReset::HandleGroundReset(GroundResetAction action)
{
    if (action == groundResetOpen) {
        Open();
        return true;
    }
    VARE_PANEL* dialog = groundResetPanel.Shown();
    if (!dialog)
        return false;
    if (action == groundResetOk)
        Accept(*dialog);
    else if (action == groundResetCancel)
        Close();
    else if (action == groundResetPoll)
        Poll(*dialog);
    return true;
}

void GroundReset::Open()
{
    activeCommand = commandGroundReset;
    if (groundResetPanel.Shown())
        return;
    groundResetPanel.SetField(airportEdit, inputs.airport ? inputs.airport->ident : "");
    if (!display.ShowPanel(groundResetPanel.Name(), showModal))
        return;
    switches.dialogFreeze = true;
    IBISsetEditCaseStyle(groundResetPanel.Name(), airportEdit, ES_UPPERCASE);
    groundResetPanel.FocusField(airportEdit);
}

void GroundReset::Accept(const VARE_PANEL& dialog)
{
    constexpr size_t longestIdent = 6;
    std::string ident = groundResetPanel.FieldText(airportEdit, longestIdent);
    FoundPlace place;
    if (!valueEntry.LookUpAirport(ident, &place)) {
        display.MessageBox(dialog.window, "Invalid airport.", "Ground Reset", MB_ICONERROR);
        return;
    }
    if (!WriteAirportFile(config.PATH_SNP, { ident, place.latitude, place.longitude })) // for the next start
        display.MessageBox(dialog.window, AirportNotSaved(config.PATH_SNP), "Ground Reset", MB_ICONERROR);

    // The move outlasts the load, which would undo it.
    published.repositionLatitude = place.latitude;
    published.repositionLongitude = place.longitude;
    countdown.reposition = pulseFrames + 1;
    quickSetup.restartRequested = true;
    controls.groundReset.SetState(1);
    ios.RequestLoad(config.PATH_TMP, groundResetFile);
    switches.groundResetPending = true;
    Close();
}

void GroundReset::Close()
{
    display.HidePanelObject(groundResetPanel.Find());
    switches.dialogFreeze = false;
    activeCommand = commandNone;
    dialogs.ReturnToPanelBelow();
}

void GroundReset::Poll(VARE_PANEL& dialog)
{
    VARE_EDIT* field = dialog.edits.empty() ? nullptr : &dialog.edits[0];
    if (keys.Take(VK_RETURN))
        return Accept(dialog);
    if (field && field->isActive && !SameIgnoringCase(entry.field, field->name)) {
        groundResetPanel.FocusField(field->name);
        entry.Begin(field->name);
    }
    if (keys.Take(VK_ESCAPE))
        Close();
}
