#include "kest/ios/malfunctions/armdialog.h"

#include "kest/generic/include/leadingnumber.h"
#include "kest/ios/core/cios.h"
#include "kest/main/windows/vare/core/registry.h"

#include <utility>

// A radio button with its text. It gives a flag of its condition one of the two values.
struct Choice {
    const char *name, *label;
    IOSControl ArmControls::*control;
    bool ArmCondition::*flag;
    bool value;
};

struct ArmDialog::Row {
    const char* name; // of its check box and its field
    IOSControl ArmControls::*control;
    ArmCondition MalfunctionEntry::*condition;
    std::initializer_list<Choice> choices;
    bool keepsText; // when it is switched off
    const char *blankMessage, *boxCaption;
};

const ArmDialog::Row ArmDialog::rows[] = {
    { .name = "SPEED",
        .control = &ArmControls::speed,
        .condition = &MalfunctionEntry::speed,
        .choices = { { "SPD>=", ">=", &ArmControls::speedAtLeast, &ArmCondition::atLeast, true },
            { "SPD<=", "<=", &ArmControls::speedAtMost, &ArmCondition::atLeast, false } },
        .keepsText = false,
        .blankMessage = "Speed can not be blank",
        .boxCaption = "Malfunction Arm" },
    { .name = "ALTITUDE",
        .control = &ArmControls::altitude,
        .condition = &MalfunctionEntry::altitude,
        .choices = { { "ALT>=", ">=", &ArmControls::altitudeAtLeast, &ArmCondition::atLeast, true },
            { "ALT<=", "<=", &ArmControls::altitudeAtMost, &ArmCondition::atLeast, false },
            { "ALTFT", "Ft", &ArmControls::feet, &ArmCondition::feet, true },
            { "ALTMTR", "M", &ArmControls::metres, &ArmCondition::feet, false } },
        .keepsText = false,
        .blankMessage = "Altitude can not be blank",
        .boxCaption = "Malfucntion Arm" },
    { .name = "TIME",
        .control = &ArmControls::time,
        .condition = &MalfunctionEntry::time,
        .choices = { { "TIME>=", ">=", &ArmControls::timeAtLeast, &ArmCondition::atLeast, true },
            { "TIMEMIN", "Min", &ArmControls::minutes, &ArmCondition::minutes, true },
            { "TIMESEC", "Sec", &ArmControls::seconds, &ArmCondition::minutes, false } },
        .keepsText = true,
        .blankMessage = "Time can not be blank",
        .boxCaption = "Malfucntion Arm" },
};

void ArmDialog::Show(const Row& row) const
{
    const ArmCondition& condition = choices.*row.condition;
    armPanel.SetElement(row.name, condition.enabled);
    armPanel.ShowField(row.name, condition.enabled);
    for (const Choice& choice : row.choices) {
        IBISshowElement(armPanel.Name(), choice.name, !condition.enabled);
        armPanel.SetElement(choice.name, condition.*choice.flag == choice.value);
        armPanel.SetText(choice.name, condition.enabled ? choice.label : "");
    }
    armPanel.SetText("SPDKTS", choices.speed.enabled ? "Kts/Mach" : "");
    armPanel.SetElement("TIME<=", 0); // some panels have it, but no key chooses it
}

bool ArmDialog::Open(const MalfunctionEntry& malfunction)
{
    choices = malfunction;
    if (const ActiveMalfunction* active = malfunctions.active.FindActiveMalfunction(choices.identifier))
        ActiveMalfunctions::ActiveToEntry(choices, *active);
    for (const Row& row : rows) {
        Show(row);
        const ArmCondition& condition = choices.*row.condition;
        if (condition.enabled || LeadingNumber<double>(condition.value) > 0)
            armPanel.SetField(row.name, condition.value);
    }

    int commandBefore = std::exchange(activeCommand, commandMalfunctionArm);
    VARE_PANEL* dialog = display.ShowPanelNear(
        armPanel.Name(), weightsPage.Name(), 0, 0, placeCentred, config.VPT ? showAsTopDialog : showListed);
    if (!dialog) {
        activeCommand = commandBefore;
        return false;
    }
    display.SetPanelModal(dialog, true);
    display.SetSimControlPagesModal(false);
    return true;
}

void ArmDialog::TakeClicks(const Row& row)
{
    ArmCondition& condition = choices.*row.condition;
    bool isClicked = (controls.arm.*row.control).IsPressed();
    if (isClicked) {
        condition.enabled = !condition.enabled;
        if (!condition.enabled && !row.keepsText)
            armPanel.SetField(row.name, "");
    }
    for (const Choice& choice : row.choices) {
        if ((controls.arm.*choice.control).IsPressed()) {
            condition.*choice.flag = choice.value;
            isClicked = true;
        }
    }
    if (!isClicked)
        return;
    Show(row);
    if (condition.enabled)
        ValueEntry::FocusEditAll(armPanel.Name(), row.name);
}

void ArmDialog::FollowFields(VARE_PANEL& dialog)
{
    const VARE_EDIT* field = IBISfindActiveEdit(&dialog);
    if (!field) {
        if (ios.pressCountdown == 0)
            keyboard.UpdateCaretMarkerByName(&dialog, entry.field, blinkMarker);
        return;
    }
    keyboard.UpdateCaretMarkerByName(&dialog, entry.field, removeMarker);
    if (SameIgnoringCase(entry.field, field->name)) {
        valueEntry.CheckEntryText();
    } else if (entry.field.empty() || valueEntry.CommitEntry(&dialog)) {
        entry.Begin(field->name);
        ValueEntry::FocusEditAll(armPanel.Name(), field->name);
    }
}

// Enter and Escape are the keyboard's OK and Cancel, as in every other dialog.
void ArmDialog::TakeKeys()
{
    if (keys.Take(VK_RETURN))
        dialogs.OnKeyboardKey(EntryDialogs::okKey);
    else if (keys.Take(VK_ESCAPE))
        dialogs.OnKeyboardKey(EntryDialogs::cancelKey);
}

void ArmDialog::Follow()
{
    VARE_PANEL& dialog = *armPanel.Find();
    for (const Row& row : rows)
        TakeClicks(row);
    FollowFields(dialog);
    TakeKeys();
}

bool ArmDialog::TakeValues()
{
    constexpr size_t longestValue = 14; // as snapshots keep it
    constexpr int lowestKnots = 2; // below it is a Mach number
    if (!valueEntry.CheckEntryText()) // the last key may have come in this very frame
        return false;
    for (const Row& row : rows) {
        ArmCondition& condition = choices.*row.condition;
        if (!condition.enabled)
            continue;
        std::string text = armPanel.Typed(row.name);
        if (text.empty()) {
            display.Report(
                row.blankMessage, display.messageBox ? row.boxCaption : "Malfunction Arm", MB_ICONERROR);
            armPanel.FocusField(row.name);
            return false;
        }
        condition.value = text.substr(0, longestValue);
        condition.elapsed = 0;
    }
    if (choices.speed.enabled)
        choices.speed.knots = LeadingNumber<int>(choices.speed.value) >= lowestKnots;
    return IsInRange("SPEED", choices.speed) && IsInRange("ALTITUDE", choices.altitude);
}

// The text counts as newly typed, for it may be left from an earlier opening. A hidden field isn't checked.
bool ArmDialog::IsInRange(const char* field, const ArmCondition& condition)
{
    if (!condition.enabled)
        return true;
    entry.Begin(field);
    entry.isChanged = true;
    return valueEntry.CommitEntry(armPanel.Find());
}

void ArmDialog::Close()
{
    choices = {};
    keyboard.UpdateCaretMarkerByName(armPanel.Find(), entry.field, removeMarker);
    entry.Reset();
    display.SetSimControlPagesModal(true);
    display.HidePanelObject(armPanel.Find());
}
