// The keyboard with letters: for an airport to stand at or to land at, and for a position in the air.
#include "kest/components/print.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/ios/core/cios.h"
#include "kest/ios/pages/airportfile.h"
#include "kest/ios/pages/pagefields.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/navdb/lookups.h"

#include <utility>

constexpr const char* defaultChoice = "DefaultAirport";

std::string EntryDialogs::DefaultAirportIdent() const
{
    return defaultAirport.substr(defaultAirport.starts_with('@'));
}

// As the panel file has it, but without texts, fields and the choice.
void EntryDialogs::ClearLetterKeyboard(VARE_PANEL& dialog)
{
    for (const VARE_TEXT& text : dialog.texts)
        letterKeyboard.SetText(text.name, "");
    for (const VARE_EDIT& field : dialog.edits)
        letterKeyboard.ShowField(field.name, false);
    MoveThirdLabel(dialog, false);
    letterKeyboard.SetElement(defaultChoice, PanelItems::blank);
    letterKeyboard.Hold(defaultChoice);
}

void EntryDialogs::MoveThirdLabel(VARE_PANEL& dialog, bool toTheLeft)
{
    VARE_TEXT* label = FindByName(dialog.texts, "LABEL02");
    if (!label || std::exchange(isLabelMoved, toTheLeft) == toTheLeft)
        return;
    label->position.design.x += toTheLeft ? -50 : 50;
    RescaleText(*label, dialog);
}

// Each airport needs a tick of its own to become the default. The present default is ticked already.
void EntryDialogs::FollowDefaultChoice()
{
    const std::string ident = letterKeyboard.Typed(airportField);
    const bool isDefault = !ident.empty() && SameIgnoringCase(ident, keptAirport);
    if (std::exchange(namesDefault, isDefault) != isDefault)
        controls.defaultAirport.SetState(isDefault);
}

void EntryDialogs::OpenForAirport()
{
    letterKeyboard.SetText("LABEL01", "ICAO");
    letterKeyboard.ShowField(airportField, true);
    letterKeyboard.SetField(airportField, "");
    ValueEntry::SetEditCase(letterKeyboard.Name(), airportField, upperCase);
    valueEntry.enteredTexts[airportField] = valueEntry.dialogTexts[1] = "";
    display.ShowDialog(letterKeyboard);
    entry.Begin(airportField);
    letterKeyboard.FocusField(airportField);
}

void EntryDialogs::FollowAirportField(VARE_PANEL& dialog)
{
    if (VARE_EDIT* active = IBISfindActiveEdit(&dialog)) {
        keyboard.UpdateCaretMarker(&dialog, active, removeMarker);
        TakeField(dialog, *active);
    }
    BlinkUnlessTyping(dialog);
}

void EntryDialogs::OpenAirportDialog(VARE_PANEL&, Text, Text)
{
    PrepareAirport();
    OpenForAirport();
}

void EntryDialogs::FollowAirportDialog(VARE_PANEL& dialog)
{
    FollowAirportField(dialog);
    if (!items.defaultAirport.visible)
        return;
    FollowDefaultChoice();
    letterKeyboard.SetElement(defaultChoice, controls.defaultAirport.IsOn());
}

void EntryDialogs::PrepareAirport()
{
    VARE_PANEL* dialog = letterKeyboard.Find();
    if (!dialog)
        return;
    ClearLetterKeyboard(*dialog);
    namesDefault = false;
    controls.defaultAirport.SetState(0);
    letterKeyboard.SetText("TITLE", "AIRPORT");
    letterKeyboard.SetText("LABEL00", "Default Airport");
    letterKeyboard.SetText("LABEL01", "ICAO");
    letterKeyboard.ShowField(keyboardFields[0], true);
    letterKeyboard.EnableField(keyboardFields[0], false);
    letterKeyboard.ShowField(airportField, true);
    if (items.defaultAirport.visible) {
        MoveThirdLabel(*dialog, true);
        letterKeyboard.SetText("LABEL02", "Make this airport my default");
        letterKeyboard.SetElement(defaultChoice, controls.defaultAirport.IsOn());
        letterKeyboard.SetUsable(defaultChoice, items.defaultAirport.enable);
    }

    std::string ident = letterKeyboard.Typed(airportField);
    if (std::exchange(isFirstAirport, false) && !ident.empty()) {
        if (FoundPlace place; valueEntry.LookUpAirport(ident, &place))
            MoveToAirport(ident, place);
        entry.accepted = true; // nobody has typed it
        return;
    }
    keptAirport = ReadAirportFile(config.dataFolder).ident;
    letterKeyboard.SetField(keyboardFields[0], keptAirport);
}

void EntryDialogs::MoveToAirport(const std::string& ident, const FoundPlace& place)
{
    defaultAirport = ident;
    ios.RequestReposition({ place.latitude, place.longitude, place.elevation, noValue, 0 });
    quickSetup.restartRequested = true;
}

bool EntryDialogs::AcceptAirport(VARE_PANEL& dialog)
{
    std::string ident = letterKeyboard.Typed(airportField);
    FoundPlace place;
    if (!valueEntry.LookUpAirport(ident, &place)) {
        valueEntry.ReportError(unknownIdent, &dialog);
        ValueEntry::FocusEditAll(dialog.name, airportField); // the next one typed replaces it
        return false;
    }
    MoveToAirport(ident, place);
    if (!IsOffered(items.defaultAirport))
        return true;
    FollowDefaultChoice();
    const bool isKept = controls.defaultAirport.IsOn();
    if (!isKept && !namesDefault)
        return true;
    if (!WriteAirportFile(config.dataFolder, { isKept ? ident : "", place.latitude, place.longitude }))
        valueEntry.ReportError(AirportNotSaved(config.dataFolder), &dialog);
    return true;
}

void EntryDialogs::OpenLandingRunwayDialog(VARE_PANEL& dialog, Text, Text)
{
    ClearLetterKeyboard(dialog);
    letterKeyboard.SetText("TITLE", "LANDING RUNWAY: FIRST ITS AIRPORT");
    OpenForAirport();
}

// The command stays active for the list.
bool EntryDialogs::AcceptLandingAirport(VARE_PANEL& dialog)
{
    std::string airport = letterKeyboard.Typed(airportField);
    if (!valueEntry.CommitEntry(&dialog, airportField))
        return false;
    display.HidePanelObject(&dialog);
    entry.Reset();
    ValueEntry::UpperCase(airport);
    runways.OpenLandingList(airport);
    return true;
}

static std::array<std::string, 4> PresentPosition(const IOSInputs& in)
{
    return { in.airport && in.isAirportCertain ? in.airport->ident : "", Rounded(in.altitude),
        Rounded(in.airspeed), Rounded(in.heading) };
}

void EntryDialogs::OpenPositionDialog(VARE_PANEL& dialog, Text, Text)
{
    constexpr struct {
        const char *label, *unit;
    } rows[]
        = { { "1. ICAO", "" }, { "2. Altitude", "Ft" }, { "3. IAS", "Kts" }, { "4. Heading(MAG)", "Deg" } };

    ClearLetterKeyboard(dialog);
    letterKeyboard.SetText("TITLE", "POSITION IN THE AIR");
    for (const VARE_EDIT& field : dialog.edits)
        letterKeyboard.ShowField(field.name, true);
    letterKeyboard.EnableField(keyboardFields[0], true);
    ValueEntry::SetEditCase(letterKeyboard.Name(), keyboardFields[0], upperCase);
    valueEntry.dialogTexts = PresentPosition(inputs);
    for (int i = 0; i < 4; i++) {
        letterKeyboard.SetText(Printed("LABEL%.2d", i), rows[i].label);
        letterKeyboard.SetText(Printed("UNIT%.2d", i), rows[i].unit);
        letterKeyboard.SetField(keyboardFields[i], valueEntry.dialogTexts[i]);
        valueEntry.enteredTexts[keyboardFields[i]] = valueEntry.dialogTexts[i];
    }
    entry.Reset();
    display.ShowDialog(letterKeyboard);
    ValueEntry::FocusEditAll(letterKeyboard.Name(), keyboardFields[0]);
    typingIn = letterKeyboard.Field(keyboardFields[0]);
}

void EntryDialogs::RefreshPositionFields()
{
    if (!letterKeyboard.Shown() || countdown.reposition > 0 || published.reposition)
        return;
    const std::array<std::string, 4> present = PresentPosition(inputs);
    for (int i = 0; i < 4; i++) {
        const char* field = keyboardFields[i];
        std::string written;
        if (SameIgnoringCase(field, entry.field) || !valueEntry.GetEnteredText(field, &written)
            || letterKeyboard.FieldText(field) != written)
            continue; // the instructor is in it, or has changed it
        letterKeyboard.SetField(field, present[i]);
        valueEntry.SetEnteredText(field, present[i]);
        valueEntry.dialogTexts[i] = present[i];
    }
}

// In a field, Enter only leaves it.
DialogMode EntryDialogs::TakePositionAnswer()
{
    if (keys.TakeOnPanel(VK_RETURN))
        return dialogOk;
    return keys.Take(VK_ESCAPE) ? dialogCancel : dialogFrame;
}

void EntryDialogs::FollowPositionFields(VARE_PANEL& dialog)
{
    for (VARE_EDIT& field : dialog.edits) {
        if (field.isActive) {
            keyboard.UpdateCaretMarkerByName(&dialog, entry.field, removeMarker);
            if (!keys.Take(VK_RETURN)) {
                if (TakeField(dialog, field) && std::exchange(typingIn, &field) != &field)
                    ValueEntry::FocusEditAll(dialog.name, field.name); // what is typed replaces it
                return;
            }
            letterKeyboard.Focus();
            entry.Reset();
            return;
        }
    }
    typingIn = nullptr;
    BlinkUnlessTyping(dialog);
}

bool EntryDialogs::AcceptPosition(VARE_PANEL& dialog)
{
    RepositionTarget place;
    if (const std::string ident = letterKeyboard.Typed(keyboardFields[0]); ident != "PPOS") {
        const NdbPlace* facility = NDBfindFacilityNearest(ident.c_str(), inputs.latitude, inputs.longitude);
        if (!facility) {
            display.Report("Invalid ident", "Nav Aid", MB_ICONERROR, &dialog);
            ValueEntry::FocusEditAll(dialog.name, keyboardFields[0]);
            return false;
        }
        place = { facility->latitude, facility->longitude };
    }
    auto read = [&](int field, const IOSItem& range, const char* label, double& value) {
        value = LeadingNumber<double>(letterKeyboard.Typed(keyboardFields[field]));
        return valueEntry.CheckRangeInt(ToInt32(value), range.minimum, range.maximum, label);
    };
    if (!read(1, items.navaidAltitude, "Altitude", place.altitude)
        || !read(2, items.navaidSpeed, "IAS", place.speed)
        || !read(3, items.navaidHeading, "Heading(MAG)", place.heading)) {
        letterKeyboard.Focus();
        return false;
    }
    ios.RequestReposition(place);
    controls.flightFreeze.Switch(true);
    return true;
}
