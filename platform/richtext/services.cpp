#include "platform/richtext/services.h"

#include <utility>

#include "platform/base/codepage.h"
#include "platform/richtext/doors.h"
#include "platform/richtext/formats.h"

namespace Layer::Rich {

constexpr DWORD keptProperties = TXTBIT_RICHTEXT | TXTBIT_MULTILINE | TXTBIT_READONLY | TXTBIT_HIDESELECTION
    | TXTBIT_AUTOWORDSEL | TXTBIT_WORDWRAP;

TextServices::TextServices(ITextHost& host, BYTE fontQuality)
    : host(host)
    , fontQuality(fontQuality)
    , usual { paragraphMark, std::make_shared<CharFormat>(), std::make_shared<ParaFormat>() }
{
    host.TxGetPropertyBits(keptProperties, &properties);
    editor.Set({ usual });
    TakeHostFormats();
}

HRESULT TextServices::QueryInterface(REFIID wanted, void** object)
{
    *object = nullptr;
    if (wanted != IID_IUnknown && wanted != IID_ITextServices)
        return E_NOINTERFACE;
    *object = static_cast<ITextServices*>(this);
    AddRef();
    return S_OK;
}

ULONG TextServices::Release()
{
    const ULONG left = --users;
    if (left == 0)
        delete this;
    return left;
}

HRESULT TextServices::TxSendMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    const Answer answer = Handle(message, wParam, lParam);
    if (result)
        *result = answer.value_or(0);
    return answer ? S_OK : S_FALSE;
}

HRESULT TextServices::OnTxInPlaceActivate(LPCRECT)
{
    isActive = true;
    Refresh();
    return S_OK;
}

HRESULT TextServices::OnTxInPlaceDeactivate()
{
    EndDrag();
    isActive = false;
    return S_OK;
}

HRESULT TextServices::TxSetText(LPCWSTR text)
{
    std::string plain;
    for (; text && *text; text++)
        plain += NearestLetter(*text);
    SetPlainText(plain);
    return S_OK;
}

HRESULT TextServices::TxGetDropTarget(IDropTarget** target)
{
    *target = this;
    AddRef();
    return S_OK;
}

HRESULT TextServices::OnTxPropertyBitsChange(DWORD mask, DWORD bits)
{
    properties = (properties & ~mask) | (bits & mask & keptProperties);
    if (mask & (TXTBIT_CHARFORMATCHANGE | TXTBIT_PARAFORMATCHANGE))
        TakeHostFormats();
    Refresh();
    return S_OK;
}

void TextServices::TakeHostFormats()
{
    const CHARFORMATW* format = nullptr;
    const PARAFORMAT2* paragraph = nullptr;
    host.TxGetCharFormat(&format);
    host.TxGetParaFormat(&paragraph);
    ChangeUsualFormats(format ? Changed(*usual.format, Narrow(*format)) : *usual.format,
        paragraph ? Changed(*usual.paragraph, *paragraph) : *usual.paragraph);
}

// Text that still has the old usual formats gets the new ones.
void TextServices::ChangeUsualFormats(const CharFormat& format, const ParaFormat& paragraph)
{
    if (format == *usual.format && paragraph == *usual.paragraph)
        return;
    const Letter old = std::exchange(usual,
        { paragraphMark, std::make_shared<CharFormat>(format), std::make_shared<ParaFormat>(paragraph) });
    Text text = editor.Get();
    for (Letter& letter : text) {
        if (letter.format == old.format)
            letter.format = usual.format;
        if (letter.paragraph == old.paragraph)
            letter.paragraph = usual.paragraph;
    }
    const size_t anchor = editor.Anchor(), caret = editor.Caret();
    editor.Set(std::move(text));
    editor.Select(anchor, caret);
    layout.reset();
}

void TextServices::SetText(Text whole)
{
    editor.Set(std::move(whole));
    scrolled = {};
    Edited();
}

void TextServices::SetPlainText(std::string_view plain)
{
    Text text = FromPlain(plain, usual);
    text.push_back(usual);
    SetText(std::move(text));
    isModified = false;
}

void TextServices::Edited()
{
    layout.reset();
    column.reset();
    isModified = true;
    if (eventMask & ENM_REQUESTRESIZE)
        RequestResize();
    Refresh();
    TellSelection();
    if (eventMask & ENM_CHANGE)
        host.TxNotify(EN_CHANGE, nullptr);
}

void TextServices::Select(size_t anchor, size_t caret)
{
    editor.Select(anchor, caret);
    column.reset();
    ScrollToCaret();
    TellSelection();
}

void TextServices::TellSelection()
{
    const Range selection = editor.Selection();
    if (std::exchange(toldSelection, selection) == selection || !(eventMask & ENM_SELCHANGE))
        return;
    SELCHANGE change = { {}, { LONG(selection.first), LONG(selection.end) } };
    host.TxNotify(EN_SELCHANGE, &change);
}

void TextServices::RequestResize()
{
    REQRESIZE request = {};
    host.TxGetClientRect(&request.rc);
    const RECT view = View();
    const SIZE size = Laid().Size();
    request.rc.bottom += size.cy - (view.bottom - view.top);
    if (!Is(TXTBIT_WORDWRAP))
        request.rc.right += size.cx - (view.right - view.left);
    host.TxNotify(EN_REQUESTRESIZE, &request);
}

}

// By default letters are smooth on windows only. Hosts draw these in a bitmap, over a copy of their window.
IUnknown* Layer::NewTextServices(ITextHost& host)
{
    return static_cast<ITextServices*>(new Rich::TextServices(host, ANTIALIASED_QUALITY));
}
