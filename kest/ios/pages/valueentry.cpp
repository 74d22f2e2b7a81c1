// Which field is being edited, and the look-ups and range checks that all fields share.
#include "kest/ios/pages/valueentry.h"

#include "kest/components/print.h"
#include "kest/ios/core/cios.h"
#include "kest/ios/pages/pagefields.h"
#include "kest/main/windows/vare/core/input.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/mousequeue.h"
#include "kest/navdb/lookups.h"

void ValueEntry::SetEnteredText(Text name, Text text)
{
    if (auto found = enteredTexts.find(name); found != enteredTexts.end())
        found->second = text;
}

bool ValueEntry::GetEnteredText(Text name, std::string* text) const
{
    auto found = enteredTexts.find(name);
    if (found != enteredTexts.end())
        *text = found->second;
    return found != enteredTexts.end();
}

void ValueEntry::FollowPageFields(VARE_PANEL& page)
{
    if (VARE_EDIT* active = IBISfindActiveEdit(&page)) {
        FollowActiveField(page, *active);
        return;
    }
    if (!GetForegroundWindow()) // in another program the user may look up what he types here
        return;
    if (!SimControlPages::HasEditField(&page, entry.field))
        return;
    // The field was left. If that was for a press on one of the panel's keys, the click commits or cancels.
    const bool isKeyDown = SlotOf(0).panel || IsPressWaiting();
    if (!CheckEntryText() || (isKeyDown && entry.isChanged))
        return;
    if (CommitEntry(&page))
        entry.Forget();
}

void ValueEntry::FollowActiveField(VARE_PANEL& page, VARE_EDIT& field)
{
    if (keys.Take(VK_RETURN)) {
        if (MoveOnTo(page, field) && CommitEntry(&page)) {
            PanelItems(&page).Focus();
            entry.Forget();
        }
        return;
    }
    if (keys.Take(VK_ESCAPE))
        TakeBack(page);
    if (SameIgnoringCase(field.name, entry.field)) {
        CheckEntryText();
    } else if (!MoveOnTo(page, field)) {
        FocusEditAll(page.name, entry.field);
    } else if (SameIgnoringCase(field.name, "TBDESARPRT_EDIT")) {
        PanelItems(&page).Focus();
        ios.ExecuteCommand(commandLandingRunway);
    } else {
        FocusEditAll(page.name, field.name);
    }
}

// False when the field before it was refused.
bool ValueEntry::MoveOnTo(VARE_PANEL& page, const VARE_EDIT& field)
{
    if (SameIgnoringCase(field.name, entry.field))
        return true;
    if (!entry.field.empty() && !CommitEntry(&page))
        return false;
    entry.Begin(field.name);
    acceptedText = textBefore = PanelItems(&page).Typed(field.name);
    return true;
}

// The field is as it was before anything was typed into it.
void ValueEntry::TakeBack(const VARE_PANEL& page)
{
    PanelItems(&page).SetField(entry.field, textBefore);
    FocusEditAll(page.name, entry.field);
    CheckEntryText();
    ShowPressures(PanelItems(&page)); // the other units had followed
    entry.isChanged = false;
    entry.accepted = true; // also when what was typed had been refused
}

bool ValueEntry::OnEntryKey(Text hotspot)
{
    constexpr auto okKey = "TBKEY44", cancelKey = "TBKEY45", pagesCancelKey = "TBSMCA";
    if (activeCommand == commandAirport || activeCommand == commandLandingRunway)
        return !SameIgnoringCase(hotspot, okKey) || CommitEntry(letterKeyboard.Shown());
    if (activeCommand == commandPosition || activeCommand == commandGroundReset
        || IsOneOf(hotspot, { cancelKey, pagesCancelKey })) // whatever is in the field, cancel leaves
        return true;
    return !entry.isChanged || CommitEntry(nullptr);
}

bool ValueEntry::IsNumberText(std::string_view text)
{
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    if (text.starts_with('-') || text.starts_with('+'))
        text.remove_prefix(1);
    return text.find_first_not_of("0123456789.|") == text.npos && std::ranges::count(text, '.') <= 1;
}

void ValueEntry::UpperCase(std::string& text)
{
    for (char& c : text)
        c = c >= 'a' && c <= 'z' ? char(c - 'a' + 'A') : c;
}

void ValueEntry::SetEditCase(Text panel, Text edit, EditCase letters)
{
    IBISsetEditCase(panel, edit, letters == lowerCase ? 2 : 1);
}

void ValueEntry::FocusEditAll(Text panel, Text edit)
{
    const PanelItems items(panel);
    CIOS_UpdateCaretMarker(items.Find(), items.Field(edit), removeMarker); // later, that would move the caret
    IBISsetEditFocus(panel, edit);
    const HWND window = IBISgetEditWindow(panel, edit);
    SendMessageA(window, EM_SETSEL, 0, -1);
    SendMessageA(window, EM_SETMODIFY, FALSE, 0); // so another click selects it all again
    if (GetCapture() == window) // by the press that led here; an unsteady hand would select a part
        ReleaseCapture();
}

int ValueEntry::FindEditIndex(const VARE_PANEL* panel, Text edit)
{
    for (size_t i = 0; panel && i < panel->edits.size(); i++) {
        if (SameIgnoringCase(panel->edits[i].name, edit))
            return int(i);
    }
    return -1;
}

void ValueEntry::ReportError(const std::string& text, const VARE_PANEL* panel)
{
    display.Report(text, "Error", MB_ICONEXCLAMATION, panel);
}

constexpr double rangeTolerance = 0.00001;

static std::string OutOfRange(Text label, double minimum, double maximum, int decimals)
{
    return Printed("Out of range for Aircraft %s\nEnter the value between %.*f and %.*f",
        std::string(label).c_str(), decimals, minimum, decimals, maximum);
}

bool ValueEntry::CheckRangeInt(int value, double minimum, double maximum, Text label)
{
    maximum = std::round(maximum);
    if (value >= minimum - rangeTolerance && value <= maximum)
        return true;
    ReportError(OutOfRange(label, minimum, maximum, 1));
    return false;
}

bool ValueEntry::CheckRangeReal(double value, double minimum, double maximum, Text label)
{
    if (value >= minimum - rangeTolerance && value <= maximum)
        return true;
    ReportError(OutOfRange(label, minimum, maximum, 2));
    return false;
}

static const char* AsIdent(std::string& text)
{
    text = std::string(IBIStrimLine(text));
    ValueEntry::UpperCase(text);
    return text.c_str();
}

static bool Found(const NdbPlace* record, FoundPlace* place, float elevation = noValue)
{
    if (record && place)
        *place = { record->latitude, record->longitude, elevation == noValue ? noAltitude : elevation };
    return record;
}

bool ValueEntry::LookUpAirport(std::string& ident, FoundPlace* place)
{
    const NdbAirport* airport = NDBfindAirport(AsIdent(ident));
    entry.accepted
        = airport ? Found(airport, place, airport->elevation) : Found(NDBfindWaypoint(ident.c_str()), place);
    return entry.accepted;
}

bool ValueEntry::LookUpNavaid(std::string& ident, FoundPlace* place)
{
    entry.accepted = Found(NDBfindNavaidNearest(AsIdent(ident), inputs.latitude, inputs.longitude), place);
    return entry.accepted;
}
