// What programs ask of a text.
#include <utility>

#include "platform/base/givetext.h"
#include "platform/controls/control.h"
#include "platform/richtext/formats.h"
#include "platform/richtext/services.h"

namespace Layer::Rich {

// Null unless the record is there and its cbSize is right.
template <typename Record> static Record* Sized(LPARAM lParam)
{
    auto* record = reinterpret_cast<Record*>(lParam);
    return record && record->cbSize == sizeof(Record) ? record : nullptr;
}

static std::string_view TextOf(LPARAM lParam) { return lParam ? reinterpret_cast<LPCSTR>(lParam) : ""; }

TextServices::Answer TextServices::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    for (const auto handle : { &TextServices::HandleInput, &TextServices::HandleText,
             &TextServices::HandleSelection, &TextServices::HandleFormats, &TextServices::HandleLines }) {
        if (const Answer answer = (this->*handle)(message, wParam, lParam))
            return answer;
    }
    return {};
}

TextServices::Answer TextServices::HandleText(UINT message, WPARAM wParam, LPARAM lParam)
{
    auto plain = [&] { return ToPlain(editor.Piece({ 0, editor.Length() })); };
    switch (message) {
    case WM_SETTEXT:
        SetPlainText(TextOf(lParam));
        return TRUE;
    case WM_GETTEXT:
        return CopyText(plain(), reinterpret_cast<LPSTR>(lParam), int(wParam));
    case WM_GETTEXTLENGTH:
        return LRESULT(plain().size());
    case EM_STREAMIN:
        return lParam ? StreamIn(wParam, *reinterpret_cast<EDITSTREAM*>(lParam)) : 0;
    case EM_STREAMOUT:
        return lParam ? StreamOut(wParam, *reinterpret_cast<EDITSTREAM*>(lParam)) : 0;
    case EM_GETMODIFY:
        return isModified;
    case EM_SETMODIFY:
        isModified = wParam != 0;
        return 0;
    case EM_GETLIMITTEXT: {
        DWORD limit = 0;
        host.TxGetMaxLength(&limit);
        return limit;
    }
    case WM_UNDO:
    case EM_UNDO:
        return Undo(&Editor::Undo);
    case EM_CANUNDO:
        return editor.CanUndo();
    case EM_EMPTYUNDOBUFFER:
        editor.ForgetUndo();
        return 0;
    case EM_GETEVENTMASK:
        return eventMask;
    case EM_SETEVENTMASK:
        return std::exchange(eventMask, DWORD(lParam));
    case EM_REQUESTRESIZE:
        RequestResize();
        return 0;
    case WM_SYSCOLORCHANGE:
        Refresh();
        return 0;
    }
    return {};
}

TextServices::Answer TextServices::HandleSelection(UINT message, WPARAM wParam, LPARAM lParam)
{
    const Range selection = editor.Selection();
    auto* range = reinterpret_cast<CHARRANGE*>(lParam);
    // A negative start leaves only the caret, where it is. A negative end is the text's end.
    auto select = [&](LONG from, LONG to) {
        Select(from < 0 ? editor.Caret() : size_t(from), from < 0 ? editor.Caret() : size_t(to));
        return LRESULT(editor.Selection().end);
    };
    switch (message) {
    case EM_GETSEL:
        if (wParam)
            *reinterpret_cast<DWORD*>(wParam) = DWORD(selection.first);
        if (lParam)
            *reinterpret_cast<DWORD*>(lParam) = DWORD(selection.end);
        return MAKELONG(int(selection.first), int(selection.end));
    case EM_EXGETSEL:
        if (range)
            *range = { LONG(selection.first), LONG(selection.end) };
        return 0;
    case EM_SETSEL:
        return select(LONG(wParam), LONG(lParam));
    case EM_EXSETSEL:
        return range ? select(range->cpMin, range->cpMax) : 0;
    case EM_HIDESELECTION:
        if (!lParam) // else it is about the window's style, which is the host's
            hidesSelection = wParam != 0;
        Refresh();
        return 0;
    case EM_REPLACESEL:
        editor.ReplaceSelection(PieceFrom(TextOf(lParam), false));
        if (!wParam)
            editor.ForgetUndo();
        Edited();
        return 0;
    case WM_COPY:
        Copy();
        return 0;
    case WM_CUT:
        Copy();
        [[fallthrough]];
    case WM_CLEAR:
        Insert({});
        return 0;
    case WM_PASTE:
        Paste();
        return 0;
    case EM_CANPASTE:
        return CanPaste();
    }
    return {};
}

TextServices::Answer TextServices::HandleFormats(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == EM_GETCHARFORMAT || message == EM_SETCHARFORMAT) {
        auto* record = Sized<CHARFORMATA>(lParam);
        if (!record)
            return 0;
        if (message == EM_SETCHARFORMAT) {
            SetCharFormat(wParam, *record);
            return TRUE;
        }
        *record = wParam & SCF_SELECTION ? editor.SelectedLetters() : RecordOf(*usual.format);
        return record->dwMask;
    }
    if (message == EM_GETPARAFORMAT || message == EM_SETPARAFORMAT) {
        auto* record = Sized<PARAFORMAT2>(lParam);
        if (!record)
            return 0;
        if (message == EM_SETPARAFORMAT) {
            editor.FormatParagraphs(
                editor.Selection(), [&](const ParaFormat& old) { return Changed(old, *record); });
            Edited();
            return TRUE;
        }
        *record = editor.SelectedParagraphs();
        return record->dwMask;
    }
    return {};
}

void TextServices::SetCharFormat(WPARAM scope, const CHARFORMATA& record)
{
    auto change = [&](const CharFormat& old) { return Changed(old, record); };
    if (scope & SCF_ALL) {
        editor.FormatLetters({ 0, editor.Length() }, change);
    } else if (scope & SCF_SELECTION) {
        const bool takesWord = scope & SCF_WORD && editor.Selection().IsEmpty();
        editor.FormatLetters(takesWord ? WordAt(editor.Get(), editor.Caret()) : editor.Selection(), change);
    } else {
        ChangeUsualFormats(change(*usual.format), *usual.paragraph);
        const CHARFORMATW wide = Wide(RecordOf(*usual.format));
        host.OnTxCharFormatChange(&wide);
    }
    Edited();
}

TextServices::Answer TextServices::HandleLines(UINT message, WPARAM wParam, LPARAM lParam)
{
    // A negative position stands for the caret's, and a negative line for the caret's line.
    auto lineOfPosition = [&] {
        return Laid().LineOf(LONG(wParam) < 0 ? editor.Caret() : std::min(wParam, editor.Length()));
    };
    switch (message) {
    case EM_GETLINECOUNT:
        return LRESULT(Laid().Lines().size());
    case EM_GETFIRSTVISIBLELINE:
        return LRESULT(Laid().LineAt(scrolled.y));
    case EM_LINEFROMCHAR:
        return LRESULT(lineOfPosition());
    case EM_LINEINDEX: {
        const size_t line = LONG(wParam) < 0 ? lineOfPosition() : wParam;
        return line < Laid().Lines().size() ? LRESULT(Laid().Lines()[line].first) : -1;
    }
    case EM_LINELENGTH: {
        const Line line = Laid().Lines()[lineOfPosition()];
        return LRESULT(line.end - line.first - editor.Get()[line.end - 1].EndsLine());
    }
    case EM_POSFROMCHAR: {
        const POINT point = PointAt(std::min(wParam, editor.Length()));
        return MAKELONG(point.x, point.y);
    }
    case EM_CHARFROMPOS: {
        const size_t position = PositionAt(PointOf(lParam));
        return MAKELONG(int(position), int(Laid().LineOf(position)));
    }
    case EM_SCROLLCARET:
        ScrollToCaret();
        return TRUE;
    }
    return {};
}

}
