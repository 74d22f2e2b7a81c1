#include "kest/ios/pages/pckeyboard.h"

#include "kest/ios/core/cios.h"
#include "kest/main/windows/vare/core/panel.h"
#include "kest/main/windows/vare/windows/panelwindow.h"

#include <utility>

void InsertCharAt(std::string& text, char character, size_t position)
{
    if (position <= text.size())
        text.insert(position, 1, character);
}

void RemoveChar(std::string& text, char character) { std::erase(text, character); }

static TextSelection SelectionOf(const VARE_EDIT& edit)
{
    DWORD start = 0, end = 0;
    SendMessageA(edit.window, EM_GETSEL, WPARAM(&start), LPARAM(&end));
    return { start, end };
}

static void Select(const VARE_EDIT& edit, TextSelection selection)
{
    SendMessageA(edit.window, EM_SETSEL, selection.start, LPARAM(selection.caret));
    SendMessageA(edit.window, EM_SCROLLCARET, 0, 0);
}

// The marker is no typed text: the field's modified flag stays as it is.
static void ShowWithMarker(const VARE_PANEL& panel, const VARE_EDIT& edit, const std::string& text)
{
    const LRESULT isTyped = SendMessageA(edit.window, EM_GETMODIFY, 0, 0);
    PanelItems(&panel).SetField(edit.name, text);
    SendMessageA(edit.window, EM_SETMODIFY, WPARAM(isTyped), 0);
}

void CIOS_OnPanelChar(WPARAM character, LPARAM)
{
    CIOS::Instance().keyboard.OnPanelChar(unsigned(character));
}

bool CIOS_UpdateCaretMarker(VARE_PANEL* panel, VARE_EDIT* edit, bool blink, bool flag)
{
    return CIOS::Instance().keyboard.UpdateCaretMarker(panel, edit, blink, flag);
}

void PcKeyboard::Start()
{
    Reset();
    panelWindows.onCharacter = CIOS_OnPanelChar;
}

void PcKeyboard::Stop()
{
    Reset();
    panelWindows.onCharacter = nullptr;
}

void PcKeyboard::Reset()
{
    target = {};
    blinkTime = 0;
    wasShown = false;
}

void PcKeyboard::ForgetPanel(const VARE_PANEL* panel)
{
    if (target.panel != panel)
        return;
    UpdateCaretMarker(target.panel, target.edit, removeMarker);
    Reset();
}

void PcKeyboard::ForgetClosedPanel()
{
    if (target.panel && !target.panel->isVisible)
        ForgetPanel(target.panel);
}

void PcKeyboard::OnPanelChar(unsigned character)
{
    // Enter and Escape answer the dialog.
    if (!target.edit || character == VK_RETURN || character == VK_ESCAPE)
        return;
    const PanelItems panel(target.panel);
    PutCaretBack(*target.panel, *target.edit, panel.FieldText(target.edit->name));
    IBISsendEditKey(panel.Name(), target.edit->name, character);
    valueEntry.CheckEntryText();
    if (target.edit)
        selection = SelectionOf(*target.edit);
}

bool PcKeyboard::UpdateCaretMarkerByName(VARE_PANEL* panel, Text edit, bool blink, bool flag)
{
    return UpdateCaretMarker(panel, PanelItems(panel).Field(edit), blink, flag);
}

bool PcKeyboard::UpdateCaretMarker(VARE_PANEL* panel, VARE_EDIT* edit, bool blink, bool)
{
    if (!panel || !edit)
        return false;
    const std::string text = PanelItems(panel).FieldText(edit->name);
    if (edit->isActive && text.find(caretMarker) == text.npos) {
        if (target.edit == edit)
            wasShown = false; // the field's own caret moves from here on
        return false;
    }
    if (blink) {
        target = { panel, edit };
        Blink(text);
    } else {
        PutCaretBack(*panel, *edit, text);
        Reset();
    }
    return true;
}

void PcKeyboard::Blink(std::string text)
{
    constexpr double period = 0.3; // s
    if (wasShown && blinkTime <= period) {
        blinkTime += inputs.dt;
        return;
    }
    if (text.find(caretMarker) != text.npos) {
        RemoveChar(text, caretMarker);
    } else {
        if (!std::exchange(wasShown, true))
            selection = SelectionOf(*target.edit);
        InsertCharAt(text, caretMarker, std::min(selection.caret, text.size()));
    }
    ShowWithMarker(*target.panel, *target.edit, text);
    const size_t place = selection.caret + (text.find(caretMarker) != text.npos);
    Select(*target.edit, { place, place });
    blinkTime = 0;
}

// The real caret goes where the marker stood. What was selected when the field was left is selected again.
void PcKeyboard::PutCaretBack(const VARE_PANEL& panel, const VARE_EDIT& edit, std::string text)
{
    TextSelection place = wasShown && target.edit == &edit ? selection : SelectionOf(edit);
    const size_t marker = text.find(caretMarker);
    if (marker != text.npos && marker != place.caret)
        place = { marker, marker };
    RemoveChar(text, caretMarker);
    ShowWithMarker(panel, edit, text);
    Select(edit, place);
}
