#include "kest/lessons/events/richtext/streams.h"

#include "kest/generic/include/leadingnumber.h"

#include <richedit.h>

constexpr struct {
    PageControl field;
    int32_t YLPE_RTextPage::*margin;
} marginFields[] = {
    { leftField, &YLPE_RTextPage::left },
    { rightField, &YLPE_RTextPage::right },
    { topField, &YLPE_RTextPage::top },
    { bottomField, &YLPE_RTextPage::bottom },
};

void YLPE_RTextSetMargins(HWND control, const YLPE_RTextPage& page)
{
    RECT client {};
    GetClientRect(control, &client);
    const RECT text = { page.left, page.top, client.right - page.right, client.bottom - page.bottom };
    SendMessageA(control, EM_SETRECT, 0, LPARAM(&text));
}

void StreamIn(HWND control, std::string_view rtf)
{
    auto handOut = [](DWORD_PTR cookie, BYTE* block, LONG size, LONG* given) -> DWORD {
        auto& rest = *reinterpret_cast<std::string_view*>(cookie);
        *given = LONG(rest.copy(reinterpret_cast<char*>(block), size));
        rest.remove_prefix(*given);
        return 0;
    };
    EDITSTREAM stream = { DWORD_PTR(&rtf), 0, handOut };
    SendMessageA(control, EM_STREAMIN, SF_RTF, LPARAM(&stream));
}

static std::string StreamOut(HWND control)
{
    auto append = [](DWORD_PTR cookie, BYTE* block, LONG size, LONG* taken) -> DWORD {
        reinterpret_cast<std::string*>(cookie)->append(reinterpret_cast<char*>(block), size);
        *taken = size;
        return 0;
    };
    std::string rtf;
    EDITSTREAM stream = { DWORD_PTR(&rtf), 0, append };
    SendMessageA(control, EM_STREAMOUT, SF_RTF, LPARAM(&stream));
    return rtf.c_str(); // the stream may end with a zero
}

static int32_t MarginIn(HWND dialog, PageControl field)
{
    char text[16] = "";
    GetDlgItemTextA(dialog, field, text, sizeof text);
    return std::clamp(
        LeadingNumber<int32_t>(text), -YLPE_RTextPage::widestMargin, YLPE_RTextPage::widestMargin);
}

void YLPE_RTextPageLoad(HWND dialog, YLPE_RTextEvData& record, int index)
{
    const YLPE_RTextPage* page = YLPE_RTextPageAt(record, index);
    if (!page)
        return;
    for (const auto& [field, margin] : marginFields) {
        if (MarginIn(dialog, field) != page->*margin) // else the author may be typing it
            SetDlgItemTextA(dialog, field, std::to_string(page->*margin).c_str());
    }
    const HWND editor = GetDlgItem(dialog, pageEditor);
    YLPE_RTextSetMargins(editor, *page);
    if (page->text.empty())
        return;
    StreamIn(editor, page->text);
    SendMessageA(editor, EM_SETMODIFY, FALSE, 0);
}

void YLPE_RTextPageSave(HWND dialog, YLPE_RTextPage& page)
{
    page.text = StreamOut(GetDlgItem(dialog, pageEditor));
    for (const auto& [field, margin] : marginFields)
        page.*margin = MarginIn(dialog, field);
}
