#include "kest/main/windows/vare/items/edits.h"

#include "kest/components/print.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/record.h"
#include "kest/main/windows/vare/windows/controls.h"

constexpr const char* alignments[] = { "LEFT", "CENTER", "RIGHT" }; // by their style bits

static int AlignmentNamed(std::string_view word)
{
    for (int i = 0; i < int(std::size(alignments)); i++) {
        if (SameIgnoringCase(word, alignments[i]))
            return i;
    }
    return -1;
}

void IBISfileLoadEdit(PanelRecord& record, VARE_EDIT& edit, VARE_PANEL& panel)
{
    ReadNameAndPlace(record, edit, 49);
    std::string_view field = record.Next(controlSeparators);
    if (int alignment = AlignmentNamed(field); alignment >= 0) {
        edit.alignment = alignment;
        field = record.Next(controlSeparators);
    }
    edit.font = FontNamedBy(field, panel);
    ReadFlags(record, edit);
}

void IBISfileSaveEdits(std::string& file, const VARE_PANEL& panel)
{
    file += "//Edit Fields\n//@EDIT_nnn:{name}:x,y,w,h,alignment,@FONT_nnn,visible,enable\n";
    for (const VARE_EDIT& edit : panel.edits) {
        const Box& box = edit.box.design;
        Print(file, "@EDIT_%03d:{%s}:%d,%d,%d,%d,", NumberOf(&edit, panel.edits), edit.name.c_str(), box.x,
            box.y, box.width, box.height);
        if (edit.alignment)
            Print(file, "%s,", alignments[edit.alignment]);
        if (edit.font)
            Print(file, "@FONT_%03d", NumberOf(edit.font, panel.fonts));
        else
            file += "none"; // the place has to be filled
        Print(file, ",%d,%d\n", edit.isVisible, edit.isEnabled);
    }
}

static void GiveFont(const VARE_EDIT& edit, const VARE_PANEL& panel)
{
    const VARE_FONT* font = FontOrFirst(edit.font, panel);
    if (!font)
        return;
    SendMessageA(edit.window, WM_SETFONT, reinterpret_cast<WPARAM>(font->font), TRUE);
    SendMessageA(edit.window, EM_SETMARGINS, EC_LEFTMARGIN, 0);
}

void ForgetEdit(VARE_EDIT& edit)
{
    edit.window = nullptr;
    edit.isActive = false;
}

void RescaleEdit(VARE_EDIT& edit, const VARE_PANEL& panel)
{
    edit.box.Rescale(panel.scaleX, panel.scaleY);
    PlaceControl(edit.window, edit.box.current, panel);
    if (edit.window)
        GiveFont(edit, panel);
}

constexpr DWORD caseStyles[] = { 0, ES_UPPERCASE, ES_LOWERCASE };

static DWORD CaseStyle(int mode) { return mode == 1 || mode == 2 ? caseStyles[mode] : 0; }

static bool CanTakeFocus(const VARE_EDIT& edit) { return edit.isVisible && edit.isEnabled && edit.window; }

static bool IsTabStop(const VARE_EDIT& edit) { return GetWindowLongA(edit.window, GWL_STYLE) & WS_TABSTOP; }

// Tab goes round all fields of the panel.
static void MoveFocus(VARE_PANEL& panel, int from, int direction)
{
    int count = int(panel.edits.size());
    for (int step = 1; step <= count; step++) {
        const VARE_EDIT& edit = panel.edits[((from + direction * step) % count + count) % count];
        if (CanTakeFocus(edit) && IsTabStop(edit)) {
            SetFocus(edit.window);
            return;
        }
    }
}

static bool TakeKey(HWND window, WPARAM key)
{
    VARE_PANEL* panel = IBISfindPanelOfEdit(window, panelSystem.root);
    VARE_EDIT* active = panel ? IBISfindActiveEdit(panel) : nullptr;
    if (!active)
        return false;
    if (key == VK_RETURN)
        active->entered = 1;
    else
        MoveFocus(*panel, NumberOf(active, panel->edits), GetKeyState(VK_SHIFT) < 0 ? -1 : 1);
    return true;
}

static WNDPROC editProcedure; // the system's, which ours calls

// Until somebody types, a click selects a number or a name whole, so that the next one takes its place. In a
// runway such as 10L it only sets the caret, for who corrects the letter.
static void SelectUntypedValue(HWND window)
{
    const auto selection = DWORD(SendMessageA(window, EM_GETSEL, 0, 0));
    const std::string text = TextOf(window);
    const bool isNumber = text.find_first_not_of("0123456789.-") == text.npos;
    const bool isName
        = (GetWindowLongA(window, GWL_STYLE) & ES_UPPERCASE) && text.find_first_of("0123456789") == text.npos;
    if ((isNumber || isName) && LOWORD(selection) == HIWORD(selection)
        && !SendMessageA(window, EM_GETMODIFY, 0, 0))
        SendMessageA(window, EM_SETSEL, 0, -1);
}

static LRESULT IBISeditWndProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_GETDLGCODE)
        return DLGC_WANTALLKEYS;
    bool isOurs = wParam == VK_TAB || wParam == VK_RETURN; // as a character too
    if (isOurs && (message == WM_CHAR || (message == WM_KEYDOWN && TakeKey(window, wParam))))
        return 0;
    if (message == WM_RBUTTONDOWN) // the panel has just taken the focus
        SetFocus(window);
    const LRESULT result = CallWindowProcA(editProcedure, window, message, wParam, lParam);
    if (message == WM_LBUTTONUP)
        SelectUntypedValue(window);
    return result;
}

static void CreateEdit(VARE_EDIT& edit, VARE_PANEL& panel)
{
    DWORD style = WS_BORDER | WS_TABSTOP | ES_AUTOHSCROLL | DWORD(edit.alignment) | CaseStyle(edit.caseMode);
    if (&edit == panel.edits.data())
        style |= WS_GROUP;
    std::string text = edit.text; // edit.text follows the window's text, which is empty at first
    CreateControl(edit, panel, { "EDIT", style });
    if (!edit.window)
        return;
    GiveFont(edit, panel);
    SetWindowTextA(edit.window, text.c_str());
    edit.changed = 0;
    auto replaced = SetWindowLongA(edit.window, GWL_WNDPROC, reinterpret_cast<LONG_PTR>(IBISeditWndProc));
    editProcedure = reinterpret_cast<WNDPROC>(replaced);
}

void IBIScreateEditControls(VARE_PANEL& panel)
{
    for (VARE_EDIT& edit : panel.edits)
        CreateEdit(edit, panel);
}

VARE_EDIT* IBISfindEdit(Text panel, Text edit)
{
    return FindItem(&VARE_PANEL::edits, panelSystem.root, panel, edit).item;
}

HWND IBISgetEditWindow(Text panel, Text name)
{
    const VARE_EDIT* edit = IBISfindEdit(panel, name);
    return edit ? edit->window : nullptr;
}

static void PutCaretAtEnd(HWND window)
{
    SendMessageA(window, EM_SETSEL, 0, -1);
    SendMessageA(window, EM_SETSEL, WPARAM(-1), -1);
}

int IBISsetEditText(Text panel, Text name, Text text)
{
    VARE_EDIT* edit = IBISfindEdit(panel, name);
    if (!edit)
        return 0;
    edit->text = text;
    if (edit->window) {
        SetWindowTextA(edit->window, std::string(text).c_str());
        PutCaretAtEnd(edit->window);
    }
    return 1;
}

int IBISgetEditText(Text panel, Text name, int size, char* buffer)
{
    const VARE_EDIT* edit = IBISfindEdit(panel, name);
    if (!edit || size <= 0)
        return 0;
    std::string text = edit->window ? TextOf(edit->window) : edit->text;
    std::ranges::replace(text, '\xA0', ' '); // no-break spaces come with what is pasted from a web page
    buffer[text.copy(buffer, size - 1)] = '\0';
    return 1;
}

int IBISisEditActive(Text panel, Text name)
{
    const VARE_EDIT* edit = IBISfindEdit(panel, name);
    return edit && edit->isActive;
}

int IBISsetEditFocus(Text panel, Text name)
{
    VARE_EDIT* edit = IBISfindEdit(panel, name);
    if (edit && edit->window) {
        SetFocus(edit->window);
        edit->isActive = true;
        PutCaretAtEnd(edit->window);
    }
    return edit != nullptr;
}

VARE_EDIT* IBISfindActiveEdit(VARE_PANEL* panel)
{
    auto active = std::ranges::find(panel->edits, true, &VARE_EDIT::isActive);
    return active != panel->edits.end() ? &*active : nullptr;
}

int IBISsendEditKey(Text panel, Text name, unsigned key)
{
    constexpr unsigned virtualKeys = 0x10000;
    const VARE_EDIT* edit = IBISfindEdit(panel, name);
    if (!edit)
        return 0;
    if (edit->window)
        SendMessageA(edit->window, key < virtualKeys ? WM_CHAR : WM_KEYDOWN, LOWORD(key), 0);
    return 1;
}

int IBISenableEdit(Text panel, Text edit, bool enable)
{
    return EnableControl(IBISfindEdit(panel, edit), enable);
}

int IBISshowEdit(Text panel, Text edit, bool show) { return ShowControl(IBISfindEdit(panel, edit), show); }

static void ReplaceStyle(HWND window, DWORD removed, DWORD added)
{
    DWORD style = DWORD(GetWindowLongA(window, GWL_STYLE));
    SetWindowLongA(window, GWL_STYLE, LONG_PTR((style & ~removed) | added));
}

int IBISsetEditAlign(Text panel, Text name, int alignment)
{
    VARE_EDIT* edit = IBISfindEdit(panel, name);
    if (!edit)
        return 0;
    edit->alignment = alignment >= 0 && alignment < int(std::size(alignments)) ? alignment : 0;
    if (edit->window) {
        ReplaceStyle(edit->window, ES_CENTER | ES_RIGHT, DWORD(edit->alignment));
        InvalidateRect(edit->window, nullptr, TRUE);
    }
    return 1;
}

int IBISsetEditCase(Text panel, Text name, int mode)
{
    VARE_EDIT* edit = IBISfindEdit(panel, name);
    if (!edit)
        return 0;
    edit->caseMode = mode;
    if (edit->window) {
        std::string text = TextOf(edit->window);
        ReplaceStyle(edit->window, ES_UPPERCASE | ES_LOWERCASE, CaseStyle(mode));
        SetWindowTextA(edit->window, text.c_str()); // which converts it
    }
    return 1;
}

int IBISsetEditCaseStyle(Text panel, Text name, int style)
{
    HWND window = IBISgetEditWindow(panel, name);
    if (window)
        ReplaceStyle(window, ES_UPPERCASE | ES_LOWERCASE, DWORD(style) & (ES_UPPERCASE | ES_LOWERCASE));
    return window != nullptr;
}

int IBISgetEditValue(Text panel, Text edit)
{
    return GetMark(IBISfindEdit(panel, edit), &VARE_EDIT::entered);
}
int IBISsetEditValue(Text panel, Text edit, int value)
{
    return SetMark(IBISfindEdit(panel, edit), &VARE_EDIT::entered, value);
}
int IBISgetEditChanged(Text panel, Text edit)
{
    return GetMark(IBISfindEdit(panel, edit), &VARE_EDIT::changed);
}
int IBISsetEditChanged(Text panel, Text edit, int value)
{
    return SetMark(IBISfindEdit(panel, edit), &VARE_EDIT::changed, value);
}

VARE_PANEL* IBISfindPanelOfEdit(HWND window, VARE_PANEL* panel)
{
    if (!panel || panelSystem.isBusy)
        return nullptr;
    if (FindByWindow(panel->edits, window))
        return panel;
    for (auto& subPanel : panel->subPanels) {
        if (VARE_PANEL* found = IBISfindPanelOfEdit(window, subPanel.get()))
            return found;
    }
    return nullptr;
}
