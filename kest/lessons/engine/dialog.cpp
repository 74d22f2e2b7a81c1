#include "kest/lessons/engine/dialog.h"

#include "kest/VIWIN/helpers.h"
#include "kest/components/print.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/generic/include/text.h"
#include "kest/lessons/engine/engine.h"

#include <algorithm>
#include <commctrl.h>
#include <commdlg.h>
#include <map>
#include <typeindex>
#include <utility>

LessonDialog::LessonDialog(HWND dialog)
    : dialog(dialog)
{
}

void LessonDialog::Open()
{
    SetWindowLongA(dialog, DWL_USER, LONG_PTR(this));
    Refresh();
}

bool IsThreadEnding()
{
    MSG quit;
    return PeekMessageA(&quit, nullptr, WM_QUIT, WM_QUIT, PM_NOREMOVE);
}

INT_PTR LessonDialog::Dispatch(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    auto* self = reinterpret_cast<LessonDialog*>(GetWindowLongA(window, DWL_USER));
    if (!self)
        return FALSE;
    // An open dialog that the trainer's end closes is accepted, so that the author's work can still be saved.
    if (message == WM_DESTROY && !self->isAnswered && IsThreadEnding())
        engine.hasConfirmedAtEnd = self->Accept();
    if (message == WM_NCDESTROY) {
        SetWindowLongA(window, DWL_USER, 0);
        delete self;
        return FALSE;
    }
    std::optional<LRESULT> answer = self->Handle(message, wParam, lParam);
    if (!answer)
        answer = self->HandleAsUsual(message, wParam);
    if (answer)
        SetWindowLongA(window, DWL_MSGRESULT, *answer);
    return answer.has_value();
}

std::optional<LRESULT> LessonDialog::HandleAsUsual(UINT message, WPARAM wParam)
{
    switch (message) {
    case WM_COMMAND:
        if (!isWriting)
            Command(LOWORD(wParam), HIWORD(wParam));
        return 0;
    case refreshMessage:
        Refresh();
        return 0;
    case WM_PAINT: {
        PAINTSTRUCT paint;
        const HDC dc = BeginPaint(dialog, &paint);
        for (const auto& [id, color] : swatches)
            YLPE_DrawColorSwatch(dialog, dc, id, color);
        Paint(dc);
        EndPaint(dialog, &paint);
        return 0;
    }
    }
    return {};
}

void LessonDialog::Command(int id, int code)
{
    if (id == IDOK || id == IDCANCEL) {
        if (!MayClose() || (id == IDOK && !Accept()))
            return;
        isAnswered = true;
        EndDialog(dialog, id == IDOK);
        return;
    }
    bool hasChanged = false;
    for (const Binding& binding : bindings)
        hasChanged |= binding.id == id && binding.take(code);
    OnCommand(id, code);
    if (hasChanged)
        Quietly([&] { Update(); });
}

void LessonDialog::Quietly(const std::function<void()>& write)
{
    const bool wasWriting = std::exchange(isWriting, true);
    write();
    isWriting = wasWriting;
}

void LessonDialog::Refresh()
{
    Quietly([&] {
        for (const Binding& binding : bindings) {
            if (binding.show)
                binding.show();
        }
        Update();
    });
}

void LessonDialog::BindText(int id, std::string& text, size_t longest)
{
    const bool isCombo = GetWindow(Item(id), GW_CHILD) != nullptr;
    Send(id, isCombo ? CB_LIMITTEXT : EM_LIMITTEXT, longest);
    auto take = [=, this, &text](int code) {
        if (isCombo && code == CBN_SELCHANGE) { // its edit box hasn't followed yet
            const LRESULT line = Send(id, CB_GETCURSEL);
            text.assign(std::max<LRESULT>(Send(id, CB_GETLBTEXTLEN, line), 0), '\0');
            Send(id, CB_GETLBTEXT, line, text.data());
        } else if (code == (isCombo ? CBN_EDITCHANGE : EN_CHANGE)) {
            text = Text(id);
        } else {
            return false;
        }
        text.resize(std::min(text.size(), longest));
        return true;
    };
    bindings.push_back({ id, [this, id, &text] { SetText(id, text); }, take });
}

void LessonDialog::BindNumber(int id, int32_t& number, Limits limits)
{
    Send(id, EM_LIMITTEXT, mostDigits);
    auto take = [=, this, &number](int code) {
        if (code == EN_CHANGE)
            number = std::clamp(Number(id), limits.lowest, limits.highest);
        return code == EN_CHANGE;
    };
    bindings.push_back({ id, [this, id, &number] { SetNumber(id, number); }, take });
}

void LessonDialog::BindCheck(int id, bool& flag)
{
    auto take = [this, id, &flag](int) { return std::exchange(flag, IsChecked(id)) != flag; };
    bindings.push_back({ id, [this, id, &flag] { Check(id, flag); }, take });
}

void LessonDialog::BindRadios(std::vector<int> ids, int32_t& choice)
{
    for (int32_t index = 0; index < int32_t(ids.size()); index++) {
        const int id = ids[index];
        auto take = [this, index, &choice](int code) {
            if (code == BN_CLICKED && std::exchange(choice, index) != index)
                Refresh();
            return code == BN_CLICKED;
        };
        bindings.push_back({ id, [=, this, &choice] { Check(id, choice == index); }, take });
    }
}

void LessonDialog::BindChoice(int id, int32_t& choice, std::span<const char* const> texts)
{
    for (const char* text : texts)
        Send(id, CB_ADDSTRING, 0, text);
    auto take = [this, id, &choice](int code) {
        if (code == CBN_SELCHANGE)
            choice = std::max(int32_t(Send(id, CB_GETCURSEL)), 0);
        return code == CBN_SELCHANGE;
    };
    bindings.push_back({ id, [this, id, &choice] { Send(id, CB_SETCURSEL, choice); }, take });
}

void LessonDialog::BindButton(int id, std::function<void()> action)
{
    auto take = [action](int code) {
        if (code == BN_CLICKED)
            action();
        return code == BN_CLICKED;
    };
    bindings.push_back({ id, nullptr, take });
}

bool LessonDialog::ChooseColor(COLORREF& color) const
{
    static std::map<std::type_index, CustomColors> customColors;
    CHOOSECOLORA request = { .lStructSize = sizeof request,
        .hwndOwner = dialog,
        .rgbResult = color,
        .lpCustColors = customColors[typeid(*this)].data(),
        .Flags = CC_RGBINIT | CC_FULLOPEN };
    if (!ChooseColorA(&request))
        return false;
    color = request.rgbResult;
    Repaint();
    return true;
}

void LessonDialog::BindColor(int button, int swatch, COLORREF& color)
{
    swatches.push_back({ swatch, color });
    BindButton(button, [this, &color] { ChooseColor(color); });
}

void LessonDialog::BindFont(int button, LOGFONTA& font, COLORREF& color)
{
    BindButton(button, [this, &font, &color] {
        CHOOSEFONTA request = { .lStructSize = sizeof request,
            .hwndOwner = dialog,
            .lpLogFont = &font,
            .Flags = CF_SCREENFONTS | CF_EFFECTS | CF_FORCEFONTEXIST | CF_INITTOLOGFONTSTRUCT,
            .rgbColors = color };
        if (ChooseFontA(&request))
            color = request.rgbColors;
        Repaint();
    });
}

void LessonDialog::BindFile(int id, int browseButton, std::string& name, FileFilter filter)
{
    BindText(id, name, longestName);
    BindButton(browseButton, [this, filter, &name] {
        YLPE_BrowseFile(dialog, browseToOpen, filter, name);
        Refresh();
    });
}

void LessonDialog::OfferFile(int id, int browseButton, std::string& name, FileFilter filter)
{
    OfferText(id, name, longestName);
    BindButton(browseButton, [this, id, filter, &name] {
        if (YLPE_BrowseFile(dialog, browseToOpen, filter, name))
            SetText(id, name);
    });
}

void LessonDialog::BindSpin(int spin, int edit, Limits limits)
{
    Send(spin, UDM_SETBUDDY, INT_PTR(Item(edit)));
    Send(spin, UDM_SETRANGE, 0, MAKELPARAM(limits.highest, limits.lowest));
}

bool TakeNumber(std::string& text)
{
    std::string number(WithoutBlanks(text));
    std::ranges::replace(number, ',', '.');
    const char *begin = number.data() + number.starts_with('+'), *end = number.data() + number.size();
    double value = 0;
    const auto [stop, error] = std::from_chars(begin, end, value);
    if (error != std::errc() || stop != end || !std::isfinite(value)) {
        YLPE_ErrorBox(Printed("\"%s\" is not a number", text.c_str()));
        return false;
    }
    text = number;
    return true;
}

std::string FieldText(HWND dialog, int id)
{
    const HWND item = GetDlgItem(dialog, id);
    std::string text(GetWindowTextLengthA(item), '\0');
    text.resize(GetWindowTextA(item, text.data(), int(text.size() + 1)));
    return text;
}

std::string LessonDialog::Text(int id) const { return FieldText(dialog, id); }

void LessonDialog::OfferText(int id, const std::string& text, size_t longest) const
{
    Send(id, EM_LIMITTEXT, longest);
    SetText(id, text);
}

int32_t LessonDialog::Number(int id) const { return LeadingNumber<int32_t>(Text(id)); }

void LessonDialog::SetText(int id, const std::string& text) const
{
    if (Text(id) != text)
        SetDlgItemTextA(dialog, id, text.c_str());
}

// What is being typed, such as a lone sign, stays as it is.
void LessonDialog::SetNumber(int id, int32_t number) const
{
    if (GetFocus() != Item(id) || Number(id) != number)
        SetText(id, std::to_string(number));
}

void LessonDialog::Enable(std::initializer_list<int> ids, bool isEnabled) const
{
    for (const int id : ids)
        EnableWindow(Item(id), isEnabled);
}

void LessonDialog::FillList(int id, const std::vector<std::string>& lines) const
{
    const int selection = Selection(id);
    const LRESULT top = Send(id, LB_GETTOPINDEX);
    Send(id, LB_RESETCONTENT);
    for (const std::string& line : lines)
        Send(id, LB_ADDSTRING, 0, line.c_str());
    Send(id, LB_SETCURSEL, std::min(selection, int(lines.size()) - 1));
    Send(id, LB_SETTOPINDEX, top);
}

void YLPE_DrawColorSwatch(HWND dialog, HDC dc, int id, COLORREF color)
{
    RECT place {};
    GetWindowRect(GetDlgItem(dialog, id), &place);
    ScreenToClientRect(dialog, &place);
    const HGDIOBJ previous = SelectObject(dc, CreateSolidBrush(color));
    Rectangle(dc, place.left, place.top, place.right, place.bottom + 1);
    DeleteObject(SelectObject(dc, previous));
}
