// While a value is typed: is it still a number, and has it changed?
#include "kest/components/print.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/ios/core/cios.h"
#include "kest/ios/pages/pagefields.h"
#include "kest/main/windows/vare/core/registry.h"

#include <utility>

bool ValueEntry::CheckEntryText()
{
    bool hasChanged = isRefused = false;
    if (EntryDialogs::IsNumberEntry(activeCommand) || EntryDialogs::IsEnvironmentEntry(activeCommand))
        hasChanged = CheckKeyboardText();
    else if (activeCommand == commandAirport || activeCommand == commandLandingRunway)
        hasChanged = Remember(1, letterKeyboard.Typed(airportField));
    else if (activeCommand == commandPosition)
        hasChanged = CheckPositionText();
    else if (activeCommand == commandMalfunctionArm)
        hasChanged = CheckArmText();
    else if (activeCommand == commandFuelTanks)
        quantityPages.FuelTankPage(quantityCheckNumber);
    else if (activeCommand == commandHydraulics)
        quantityPages.HydraulicPage(quantityCheckNumber);
    else if (const VARE_PANEL* page = SimControlPages::GetVisibleSimControlPage())
        hasChanged = CheckPageText(*page);
    entry.isChanged |= hasChanged;
    return !isRefused;
}

bool ValueEntry::Remember(int dialogField, const std::string& text)
{
    if (dialogTexts[dialogField] == text)
        return false;
    dialogTexts[dialogField] = text;
    return true;
}

void ValueEntry::Refuse(PanelItems panel, Text field, const std::string& message, Text textBefore)
{
    if (!message.empty()) // a letter in the distance just isn't taken
        ReportError(message, panel.Find());
    panel.SetField(field, textBefore);
    panel.FocusField(field);
    isRefused = true;
}

// "Enter Wind Speed:" asks for the "Wind Speed".
static std::string AskedFor(const char* prompt, const std::string& otherwise)
{
    std::string_view label = Text(prompt);
    if (!SameIgnoringCase(label.substr(0, 5), "Enter"))
        return otherwise;
    label.remove_prefix(std::min<size_t>(6, label.size()));
    label.remove_suffix(label.ends_with(':'));
    return std::string(label);
}

bool ValueEntry::CheckKeyboardText()
{
    const std::string text = numberKeyboard.Typed(keyboardFields[0]);
    if (IsNumberText(text))
        return Remember(0, text);
    const char* prompt = IBISgetText(panelSystem.root, numberKeyboard.Name(), "LABEL00");
    Refuse(numberKeyboard, keyboardFields[0], AskedFor(prompt, text) + " should be a number", dialogTexts[0]);
    return false;
}

bool ValueEntry::CheckPositionText()
{
    bool hasChanged = Remember(0, letterKeyboard.Typed(keyboardFields[0]));

    constexpr const char* messages[]
        = { "", "Altitude should be a number", "IAS should be a number", "Heading(MAG) should be a number" };
    for (int i = 1; i < 4; i++) {
        const std::string text = letterKeyboard.Typed(keyboardFields[i]);
        const bool isAltitude = i == 1;
        if (!IsNumberText(text))
            Refuse(letterKeyboard, keyboardFields[i], messages[i], isAltitude ? "" : dialogTexts[i]);
        else if (LeadingNumber<double>(text) != LeadingNumber<double>(dialogTexts[i]))
            hasChanged |= Remember(i, text);
    }
    return hasChanged;
}

bool ValueEntry::CheckArmText()
{
    constexpr struct {
        const char *field, *message;
        int remembered;
    } conditions[] = {
        { "SPEED", "Speed should be a number", 1 },
        { "ALTITUDE", "Altitude should be a number", 2 },
        { "TIME", "Time should be a number", 3 },
    };
    bool hasChanged = false;
    for (const auto& [field, message, remembered] : conditions) {
        const std::string text = armPanel.Typed(field);
        if (IsNumberText(text)) {
            hasChanged |= Remember(remembered, text);
            continue;
        }
        const bool hasList = IBISfindList(malfunctionsPage.Name(), malfunctionList);
        if (remembered == 1 && hasList && IBISgetListSel(malfunctionsPage.Name(), malfunctionList) < 0) {
            display.Report("No malfunction was selected to run", "Error", MB_ICONHAND, armPanel.Find());
            armPanel.SetField(field, dialogTexts[remembered]); // or the next frame would say it again
            isRefused = true;
        } else {
            Refuse(armPanel, field, message, dialogTexts[remembered]);
        }
    }
    return hasChanged;
}

bool ValueEntry::CheckPageText(const VARE_PANEL& panel)
{
    const PanelItems page(&panel);
    const PageField* field = FieldNamed(entry.field);
    if (!field || !page.Field(field->name))
        return false;

    const std::string text = page.Typed(field->name);
    if (!IsNumberText(text)) {
        Refuse(page, field->name, field->notANumber, acceptedText);
        if (!entry.isChanged) // the next key shall replace the whole value, as this one did
            FocusEditAll(panel.name, field->name);
        return false;
    }
    if (std::exchange(acceptedText, text) != text && field->IsPressure())
        PreviewPressures(page, *field, LeadingNumber<double>(text));
    return SendMessageA(IBISgetEditWindow(panel.name, field->name), EM_GETMODIFY, 0, 0);
}

void ValueEntry::PreviewPressures(PanelItems page, const PageField& typed, double value) const
{
    double inches = value;
    if (typed.command == commandPressureMb)
        inches = value * inchesPerMillibar;
    if (typed.command == commandPressureHpa)
        inches = value * 100 * inchesPerPascal;

    const std::string millibars
        = typed.command == commandPressureMb ? Rounded(value) : Whole(std::round(inches * millibarsPerInch));
    if (typed.command != commandPressureInHg)
        page.SetField("PRESSURE_inHg", Printed("%.2f", inches));
    if (typed.command != commandPressureMb)
        page.SetField("PRESSURE_mB", millibars);
    if (typed.command != commandPressureHpa)
        page.SetField("PRESSURE_hPa", Hectopascals(inches * pascalsPerInch));
}
