// When a field is left: its range is checked, and the value goes to the models.
#include "kest/components/print.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/ios/core/cios.h"
#include "kest/ios/pages/pagefields.h"
#include "kest/main/windows/vare/core/registry.h"

std::string ValueEntry::ReadEntryText(const VARE_PANEL& page) const
{
    if (controls.keyboard.IsOn()) {
        if (numberKeyboard.Shown() && numberKeyboard.Field(entry.field))
            return numberKeyboard.Typed(entry.field, 10);
        if (letterKeyboard.Shown() && letterKeyboard.Field(entry.field))
            return letterKeyboard.Typed(entry.field, 10);
    }
    return PanelItems(&page).Typed(entry.field, 15);
}

bool ValueEntry::CommitEntry(VARE_PANEL* page, Text name)
{
    if (!name.empty())
        entry.Begin(name);
    if (entry.field.empty())
        return entry.accepted;
    page = page ? page : SimControlPages::GetVisibleSimControlPage();
    if (!SimControlPages::HasEditField(page, entry.field))
        return true;

    if (!CheckEntryText()) // the last key may have come in this very frame
        return false;
    const PageField* field = FieldNamed(entry.field);
    const std::string text = ReadEntryText(*page);
    const double value = LeadingNumber<double>(text);
    if (field)
        CommitPageField(*page, *field, value);
    else
        CommitDialogField(*page, text, value);

    entry.isChanged = !entry.accepted;
    SendMessageA(IBISgetEditWindow(page->name, entry.field), EM_SETMODIFY, FALSE, 0);
    if (!entry.accepted)
        FocusEditAll(page->name, entry.field);
    return entry.accepted;
}

void ValueEntry::CommitPageField(const VARE_PANEL& panel, const PageField& field, double value)
{
    const PanelItems page(&panel);
    if (entry.isChanged) {
        const IOSItem& range = items.*field.item;
        if (field.IsPressure())
            entry.accepted = CheckRangeReal(value, range.minimum, range.maximum, field.pageLabel);
        else if (!field.IsWeight() && field.command != commandClock)
            entry.accepted = CheckRangeInt(ToInt32(value), range.minimum, range.maximum, field.pageLabel);
        if (!entry.accepted)
            return;
        // The page shows pressures rounded: while the text is the one shown, the exact value stays.
        if (!field.IsPressure() || page.Typed(field.name) != PublishedText(field))
            StorePageValue(field, value);
        if (field.IsOat()) {
            RecomputeDeviation();
            weatherPage.SetField("TEMP_DEV", WithDecimals(published.oatDeviation, 2));
        }
    }
    if (!entry.accepted || field.command == commandClock)
        return;
    if (field.IsPressure())
        ShowPressures(page);
    else
        page.SetField(field.name, Whole(value));
}

void ValueEntry::StorePageValue(const PageField& field, double value)
{
    constexpr int weightFrames = pulseFrames + 1; // one to spare: the models take a weight in the first
    switch (field.command) {
    case commandGrossWeight:
        published.grossWeight = config.WeightInPounds(value);
        countdown.grossWeight = weightFrames;
        return;
    case commandZeroFuelWeight:
        published.zeroFuelWeight = config.WeightInPounds(value);
        countdown.zeroFuelWeight = weightFrames;
        return;
    case commandFuelWeight:
        published.fuelWeight = config.FuelInPounds(value);
        countdown.fuelWeight = weightFrames;
        return;
    case commandClock:
        published.clock = value;
        countdown.clock = pulseFrames;
        return;
    case commandApproachDistance:
        published.approachDistance = ToInt32(value);
        return;
    case commandOatAltitude:
        published.oatAltitude = value;
        break;
    case commandOatTemperature:
        published.oatTemperature = value;
        break;
    case commandTemperatureDeviation:
        published.oatDeviation = value;
        published.oatDeviationRounded = ToInt32(value);
        break;
    case commandPressureInHg:
        SetPressureInHg(published, value);
        break;
    case commandPressureMb:
        SetPressureMb(published, value);
        break;
    case commandPressureHpa:
        SetPressurePa(published, value * 100);
        break;
    default:
        WindOf(field, published) = ToInt32(value);
    }
    countdown.weather = pulseFrames;
}

std::string ValueEntry::PublishedText(const PageField& field) const
{
    switch (field.command) {
    case commandGrossWeight:
        return Whole(std::max(inputs.grossWeight.now, inputs.zeroFuelWeight.now));
    case commandZeroFuelWeight:
        return Whole(inputs.zeroFuelWeight.now);
    case commandFuelWeight:
        return inputs.fuelWeight.now < 0 ? "" : Whole(inputs.fuelWeight.now);
    case commandClock:
        return Whole(published.clock);
    case commandApproachDistance:
        return Whole(published.approachDistance);
    case commandOatAltitude:
        return Rounded(published.oatAltitude);
    case commandOatTemperature:
        return Rounded(published.oatTemperature);
    case commandTemperatureDeviation:
        return Whole(published.oatDeviationRounded);
    case commandPressureInHg:
        return Printed("%.2f", published.pressureInHg);
    case commandPressureMb:
        return Rounded(published.pressureMb);
    case commandPressureHpa:
        return Hectopascals(published.pressurePa);
    default:
        return Whole(WindOf(field, published));
    }
}

void ValueEntry::ShowPressures(PanelItems page) const
{
    for (const PageField& field : PageFields()) {
        if (field.IsPressure())
            page.SetField(field.name, PublishedText(field));
    }
}

// How far the temperature at the given altitude lies off the standard atmosphere's.
void ValueEntry::RecomputeDeviation()
{
    constexpr double tropopause = 36089; // ft, as the station rounds it
    const double standard = inputs.fieldElevation >= tropopause
        ? tropopauseCelsius
        : seaLevelCelsius - published.oatAltitude * lapseRatePerFoot;
    published.oatDeviation = published.oatTemperature - standard;
    published.oatDeviationRounded = ToInt32(published.oatDeviation);
}

bool ValueEntry::CommitWhole(
    const VARE_PANEL& dialog, double value, double minimum, double maximum, Text label)
{
    const bool isChanged = entry.isChanged;
    if (isChanged)
        entry.accepted = CheckRangeInt(ToInt32(value), minimum, maximum, label);
    if (entry.accepted)
        PanelItems(&dialog).SetField(entry.field, Whole(value));
    return isChanged && entry.accepted;
}

void ValueEntry::CommitDialogField(const VARE_PANEL& dialog, std::string text, double value)
{
    auto is = [&](const char* name) { return SameIgnoringCase(entry.field, name); };
    auto commit = [&](const IOSItem& range, const char* label) {
        return CommitWhole(dialog, value, range.minimum, range.maximum, label);
    };
    auto check = [&](const IOSItem& range, const char* label) { // the text stays: it may be a Mach number
        if (entry.isChanged)
            entry.accepted = CheckRangeInt(ToInt32(value), range.minimum, range.maximum, label);
    };
    const bool asksForAirport = activeCommand == commandAirport || activeCommand == commandLandingRunway;
    if (is(keyboardFields[0])) {
        CommitFirstField(dialog, text, value);
    } else if (is("KEYBD_ENTRY_FIELD") || (is(airportField) && asksForAirport)) {
        CommitAirport(dialog, text);
    } else if (is(keyboardFields[1]) && activeCommand == commandMalfunctionArm) {
        CommitWhole(dialog, value, 0, config.CEIL_ALT, "Altitude");
    } else if (is(keyboardFields[1]) && activeCommand == commandPosition) {
        commit(items.navaidAltitude, "Altitude");
    } else if (is("SPEED")) {
        check(items.navaidSpeed, "Speed");
    } else if (is("ALTITUDE")) {
        check(items.navaidAltitude, "Altitude");
    } else if (is(keyboardFields[2])) {
        commit(items.navaidSpeed, "IAS");
    } else if (is(keyboardFields[3])) {
        commit(items.navaidHeading, "Heading(MAG)");
    }
}

void ValueEntry::CommitFirstField(const VARE_PANEL& panel, std::string text, double value)
{
    const PanelItems dialog(&panel);
    const PageField* field = FieldOfCommand(activeCommand);
    if (field && !field->IsWeight()) {
        CommitKeyboardValue(panel, *field, value);
    } else if (field) {
        if (entry.accepted)
            dialog.SetField(entry.field, Rounded(value)); // its dialog stores it
    } else if (activeCommand == commandMalfunctionArm) {
        if (entry.accepted && IBISgetListSel(malfunctionsPage.Name(), malfunctionList) >= 0)
            dialog.SetField(entry.field, Rounded(config.WeightInPounds(value) * config.weightFactor));
    } else if (activeCommand == commandPosition) {
        entry.accepted = true; // OK looks the place up and goes there
    } else {
        CommitNavaid(panel, text);
    }
}

double ValueEntry::KeyboardPressure(const PageField& field, double typed)
{
    constexpr double highestHectopascals = 10000;
    return field.command == commandPressureHpa && typed > highestHectopascals ? typed / 100 : typed;
}

// Also checked when nothing was typed: the field opens empty, which counts as 0 and may be out of range.
void ValueEntry::CommitKeyboardValue(const VARE_PANEL& dialog, const PageField& field, double value)
{
    const IOSItem& range = items.*field.item;
    const bool isTemperature = field.command == commandOatTemperature;
    if (field.IsPressure())
        entry.accepted = CheckRangeReal(
            KeyboardPressure(field, value), range.minimum, range.maximum, field.keyboardLabel);
    else if (isTemperature)
        entry.accepted = CheckRangeReal(value, range.minimum, range.maximum, field.keyboardLabel);
    else
        entry.accepted = CheckRangeInt(ToInt32(value), range.minimum, range.maximum, field.keyboardLabel);
    if (!entry.accepted || PanelItems(&dialog).Typed(entry.field).empty())
        return;
    const bool hasDecimals = isTemperature || field.command == commandPressureInHg;
    PanelItems(&dialog).SetField(entry.field, hasDecimals ? Printed("%.2f", value) : Whole(value));
    countdown.weather = pulseFrames;
    if (!field.IsOat())
        return;
    StorePageValue(field, value);
    RecomputeDeviation();
    weatherPage.SetField("TEMP_DEV", WithDecimals(published.oatDeviation, isTemperature ? 2 : 4));
}

void ValueEntry::CommitAirport(const VARE_PANEL& dialog, std::string ident)
{
    if (!LookUpAirport(ident))
        ReportError(unknownIdent, &dialog);
}

void ValueEntry::CommitNavaid(const VARE_PANEL& dialog, std::string ident)
{
    FoundPlace place;
    if (LookUpNavaid(ident, &place))
        ios.RequestReposition({ place.latitude, place.longitude });
    else
        ReportError(unknownIdent, &dialog);
}
