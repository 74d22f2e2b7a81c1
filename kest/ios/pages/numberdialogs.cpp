// The keyboard with one number: for weights and the rows of a system page, and for the weather.
#include "kest/components/print.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/generic/include/toint32.h"
#include "kest/ios/core/cios.h"
#include "kest/ios/pages/pagefields.h"
#include "kest/main/windows/vare/core/registry.h"

constexpr const char* numberField = keyboardFields[0];

void EntryDialogs::SetEntryTarget(Text panel, Text field, bool hasDecimals)
{
    target = { std::string(panel), std::string(field), hasDecimals };
}

void EntryDialogs::OpenNumberKeyboard(VARE_PANEL& dialog, Text prompt, Text unit)
{
    for (const VARE_TEXT& text : dialog.texts)
        numberKeyboard.SetText(text.name, "");
    numberKeyboard.SetText("LABEL00", prompt);
    numberKeyboard.SetText("UNIT00", unit);
    if (!dialog.isVisible) {
        for (const char* field : keyboardFields)
            numberKeyboard.ShowField(field, field == numberField);
        numberKeyboard.SetField(numberField, "");
        valueEntry.dialogTexts[0].clear();
        display.ShowDialog(numberKeyboard);
    }
    entry.Begin(numberField);
    numberKeyboard.FocusField(numberField);
}

void EntryDialogs::FollowNumberField(VARE_PANEL& dialog)
{
    valueEntry.CheckEntryText();
    if (VARE_EDIT* active = IBISfindActiveEdit(&dialog)) {
        keyboard.UpdateCaretMarker(&dialog, active, removeMarker);
        keyboard.SetTarget(&dialog, active);
        entry.Begin(active->name);
    }
    BlinkUnlessTyping(dialog);
}

bool EntryDialogs::AcceptNumber(VARE_PANEL&)
{
    const std::string typed = numberKeyboard.Typed(numberField, 10);
    if (typed.empty())
        return true;
    const int value = LeadingNumber<int>(typed);
    const PanelItems page = target.panel.empty() ? PanelItems(SimControlPages::GetVisibleSimControlPage())
                                                 : PanelItems(target.panel);
    if (!page.Find())
        return true;
    const PageField* weight = FieldOfCommand(activeCommand);
    page.SetField(weight ? weight->name : target.field,
        target.hasDecimals ? Printed("%.10g", LeadingNumber<double>(typed)) : Whole(value));
    if (weight) {
        valueEntry.StorePageValue(*weight, value);
        host.CallHostSetValue(hostIdFirstWeight + activeCommand - commandGrossWeight, value);
    }
    return true;
}

void EntryDialogs::CloseNumberEntry(PanelItems keyboard)
{
    display.HidePanel(keyboard.Name());
    target = {};
    ReturnToPanelBelow();
}

void EntryDialogs::FollowEnvironmentField(VARE_PANEL& dialog)
{
    valueEntry.CheckEntryText();
    VARE_EDIT* active = IBISfindActiveEdit(&dialog);
    if (!active) {
        BlinkUnlessTyping(dialog);
        return;
    }
    keyboard.UpdateCaretMarker(&dialog, active, removeMarker);
    TakeField(dialog, *active);
}

static void TellHost(const HostSlots& host, const PageField& field, double value, double inches)
{
    constexpr int windIds[] = { 71, 74, 77, 73, 76 }; // in the order of the commands
    if (field.IsWind())
        host.CallHostCommand(windIds[field.command - commandWindAltitude], 8, 0, 0, value);
    if (field.command == commandPressureInHg)
        host.CallHostCommand(hostIdPressure, 8, 0, 0, inches);
    if (field.command == commandPressureMb)
        host.CallHostSetValue(hostIdPressure, inches);
}

bool EntryDialogs::AcceptEnvironmentValue(VARE_PANEL& dialog)
{
    const PageField* field = FieldOfCommand(activeCommand);
    const PanelItems page(SimControlPages::GetVisibleSimControlPage());
    if (!field || !page.Find())
        return true;
    const std::string text = numberKeyboard.Typed(numberField, 10);
    if (!valueEntry.CommitEntry(&dialog, numberField))
        return false;
    if (text.empty())
        return true;

    const double typed = LeadingNumber<double>(text);
    const double value = field->IsPressure() ? ValueEntry::KeyboardPressure(*field, typed) : ToInt32(typed);
    valueEntry.StorePageValue(*field, value);
    const bool isShared = page.Find() == weightsPage.Find() || page.Find() == systemsPage.Find();
    const PanelItems pages = isShared ? bothWeightPages : page;
    if (field->IsPressure())
        valueEntry.ShowPressures(pages);
    else
        pages.SetField(field->name, Whole(value));
    TellHost(host, *field, value, published.pressureInHg);
    return true;
}
