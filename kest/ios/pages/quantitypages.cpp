#include "kest/ios/pages/quantitypages.h"

#include "kest/components/print.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/ios/core/cios.h"
#include "kest/ios/pages/pagefields.h"
#include "kest/main/windows/vare/core/registry.h"

constexpr size_t mostRows = 10;

static std::string Named(const char* item, size_t row) { return item + Printed("%.2zu", row); }
static std::string FieldOf(size_t row) { return Named("KEYBD_ENTRY_FIELD", row); }

// A quantity that the instructor sees as 0 to 1 is percent for the aircraft.
static double ScaleOf(const IOSItem& hydraulic)
{
    return hydraulic.minimum == 0 && hydraulic.maximum == 1 ? 100 : 1;
}

std::string QuantityPages::Label(const Page& page, size_t row) const
{
    const std::string& description = page.rows[row].description;
    return description.empty() ? page.defaultLabel + std::to_string(row + 1) : description;
}

std::string QuantityPages::Unit(const Page& page, size_t row) const
{
    if (IsFuel(page))
        return items.fuelWeight.unitText;
    return page.rows[row].unitText.empty() ? "%" : page.rows[row].unitText;
}

std::string QuantityPages::Shown(const Page& page, size_t row) const
{
    if (IsFuel(page))
        return Rounded(inputs.tankQuantities[row]);
    return Printed("%.2f", page.values[row] / ScaleOf(page.rows[row]));
}

double QuantityPages::Stored(const Page& page, size_t row, double shown) const
{
    return IsFuel(page) ? config.FuelInPounds(shown) : shown * ScaleOf(page.rows[row]);
}

void QuantityPages::Start()
{
    for (Page* page : { &fuel, &hydraulics }) {
        Prepare(*page);
        TakeInitialValues(*page);
    }
}

// The options give the tanks in pounds, whatever is shown.
void QuantityPages::TakeInitialValues(Page& page)
{
    for (size_t row = 0; row < page.rows.size(); row++) {
        const IOSItem& item = page.rows[row];
        if (!item.visible)
            continue;
        page.values[row] = LeadingNumber<double>(item.initial) * (IsFuel(page) ? 1 : ScaleOf(item));
        quantityPanel.SetField(FieldOf(row), Whole(InitialOf(item)));
    }
    page.changed = pulseFrames + 1; // the publication at the start uses one up
}

bool QuantityPages::Run(Page& page, QuantityMode mode)
{
    if (!quantityPanel.Find())
        return true;
    switch (mode) {
    case quantityPrepare:
        Prepare(page);
        break;
    case quantityOpen:
        Open(page);
        break;
    case quantityApply:
        return Apply(page);
    case quantityCancel:
        Close();
        break;
    case quantityFrame:
        Follow(page);
        break;
    case quantityCheckNumber:
        CheckNumber(page);
        break;
    case quantityCheckRanges:
        return CheckRanges(page);
    }
    return true;
}

void QuantityPages::Prepare(Page& page)
{
    quantityPanel.SetText("TANKS", page.title);
    for (int key : { 26, 27, 28, 29, 30, 31, 32, 33, 34, 35, 37, 38, 42, 43 }) // the panel's own number keys
        quantityPanel.Show(Printed("TBKEY%d", key), !pages.UsesOnScreenKeyboard());

    for (size_t row = 0; row < mostRows; row++) {
        const IOSItem* item = row < page.rows.size() && page.rows[row].visible ? &page.rows[row] : nullptr;
        quantityPanel.SetText(Named("LABEL", row), item ? Label(page, row) : "");
        quantityPanel.SetText(Named("UNIT", row), item ? Unit(page, row) : "");
        quantityPanel.ShowField(FieldOf(row), item);
        quantityPanel.EnableField(FieldOf(row), item && item->enable);
    }
}

void QuantityPages::Open(Page& page)
{
    Prepare(page);
    for (size_t row = 0; row < page.rows.size(); row++)
        quantityPanel.SetField(FieldOf(row), Shown(page, row));
    activeCommand = page.command;
    entry.Reset();
    display.ShowDialog(quantityPanel);
}

bool QuantityPages::Apply(Page& page)
{
    if (!CheckNumber(page) || !CheckRanges(page))
        return false;
    // The aircraft takes them all at once, so those that can't be changed go out as they are.
    for (size_t row = 0; row < page.rows.size(); row++) {
        const double typed = LeadingNumber<double>(quantityPanel.Typed(FieldOf(row)));
        page.values[row] = Stored(page, row, typed);
        if (IsFuel(page))
            host.CallHostSetValue(hostIdFirstTank + int(row), typed);
        else
            host.CallHostSetValue(hostIdFirstHydraulic + int(row), page.values[row]);
    }
    page.changed = pulseFrames;
    Close();
    return true;
}

void QuantityPages::Close()
{
    display.HidePanel(quantityPanel.Name());
    display.SetSimControlPagesModal(true);
    entry.Reset();
}

void QuantityPages::Follow(Page& page)
{
    VARE_PANEL* panel = quantityPanel.Shown();
    if (!panel)
        return;
    if (IsFuel(page) ? keys.Take(VK_RETURN) : keys.TakeOnPanel(VK_RETURN)) {
        Apply(page);
        return;
    }
    if (keys.Take(VK_ESCAPE)) {
        Close();
        return;
    }
    for (size_t row = 0; row < page.rows.size(); row++) {
        const IOSItem& item = page.rows[row];
        if (controls.setMaximum.IsPressed() && item.visible) {
            quantityPanel.SetField(
                FieldOf(row), IsFuel(page) ? Rounded(item.maximum) : Printed("%.10g", item.maximum));
            page.values[row] = Stored(page, row, item.maximum);
        }
        if (IBISisEditActive(panel->name, FieldOf(row))) {
            FollowActiveRow(page, row);
            return;
        }
    }
    if (!pages.UsesOnScreenKeyboard())
        keyboard.UpdateCaretMarkerByName(panel, entry.field, blinkMarker);
}

void QuantityPages::FollowActiveRow(Page& page, size_t row)
{
    const std::string field = FieldOf(row);
    if (pages.UsesOnScreenKeyboard()) {
        const char* label = IBISgetText(panelSystem.root, quantityPanel.Name(), Named("LABEL", row));
        quantityPanel.Focus();
        dialogs.SetEntryTarget(quantityPanel.Name(), field, !IsFuel(page));
        activeCommand = commandSystemRow;
        dialogs.OpenEntryDialog(
            commandSystemRow, Printed("Enter %s:", label ? label : "Value"), Unit(page, row));
        return;
    }
    keyboard.UpdateCaretMarkerByName(quantityPanel.Shown(), entry.field, removeMarker);
    if (entry.field == field) {
        CheckNumber(page);
    } else if (entry.field.empty() || (CheckNumber(page) && CheckRanges(page))) {
        entry.Begin(field);
        page.acceptedText = quantityPanel.Typed(field);
        ValueEntry::FocusEditAll(quantityPanel.Name(), field);
    }
}

bool QuantityPages::CheckNumber(Page& page)
{
    for (size_t row = 0; row < page.rows.size(); row++) {
        if (entry.field != FieldOf(row))
            continue;
        if (const std::string text = quantityPanel.Typed(entry.field); ValueEntry::IsNumberText(text)) {
            page.acceptedText = text;
            return true;
        }
        valueEntry.ReportError(Label(page, row) + " should be a number", quantityPanel.Find());
        quantityPanel.SetField(
            entry.field, ValueEntry::IsNumberText(page.acceptedText) ? page.acceptedText : "");
        quantityPanel.FocusField(entry.field);
        return false;
    }
    return true;
}

// A row that the instructor can't change can't be his mistake.
bool QuantityPages::CheckRanges(Page& page)
{
    for (size_t row = 0; row < page.rows.size(); row++) {
        const IOSItem& item = page.rows[row];
        if (!IsOffered(item))
            continue;
        const std::string text = quantityPanel.Typed(FieldOf(row), 25);
        entry.accepted = IsFuel(page)
            ? valueEntry.CheckRangeInt(LeadingNumber<int>(text), item.minimum, item.maximum, Label(page, row))
            : valueEntry.CheckRangeReal(
                LeadingNumber<double>(text), item.minimum, item.maximum, Label(page, row));
        if (entry.accepted)
            continue;
        entry.Begin(FieldOf(row));
        page.acceptedText = text;
        if (!pages.UsesOnScreenKeyboard())
            ValueEntry::FocusEditAll(quantityPanel.Name(), entry.field);
        return false;
    }
    return true;
}
