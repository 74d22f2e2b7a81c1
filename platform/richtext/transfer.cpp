// How text comes and goes in pieces: streams, the clipboard, dropping.
#include <cstring>
#include <winbase.h>

#include "platform/richtext/rtf.h"
#include "platform/richtext/services.h"

namespace Layer::Rich {

constexpr LONG blockSize = 4096;
constexpr size_t longestStream = 64 << 20; // pictures count too, though they are skipped

static std::string ReadAll(EDITSTREAM& stream)
{
    std::string source;
    while (source.size() < longestStream) {
        char block[blockSize];
        LONG done = 0;
        stream.dwError
            = stream.pfnCallback(stream.dwCookie, reinterpret_cast<LPBYTE>(block), blockSize, &done);
        if (stream.dwError || done <= 0)
            break;
        const size_t length = strnlen(block, size_t(std::min(done, blockSize)));
        source.append(block, length);
        if (length < size_t(done))
            break;
    }
    return source;
}

// Bytes that should be RTF and aren't are shown as they are. A stream that fails changes nothing.
LRESULT TextServices::StreamIn(WPARAM kind, EDITSTREAM& stream)
{
    if (!stream.pfnCallback)
        return 0;
    const std::string source = ReadAll(stream);
    if (stream.dwError)
        return 0;
    if (kind & SFF_SELECTION) {
        const Text piece = PieceFrom(source, kind & SF_RTF);
        editor.ReplaceSelection(piece);
        Edited();
        return LRESULT(piece.size());
    }
    if (kind & SF_RTF && IsRtf(source)) {
        auto [text, lastMark] = ReadRtf(source, usual.format->face);
        if (text.empty() || !text.back().IsMark())
            text.push_back(lastMark);
        SetText(std::move(text));
    } else {
        SetPlainText(source);
    }
    return LRESULT(editor.Length());
}

LRESULT TextServices::StreamOut(WPARAM kind, EDITSTREAM& stream) const
{
    const bool isRtf = kind & SF_RTF;
    const Text piece
        = editor.Piece(kind & SFF_SELECTION ? editor.Selection() : Range { 0, editor.Length() + isRtf });
    std::string bytes = isRtf ? WriteRtf(piece) + '\0' : ToPlain(piece);
    size_t written = 0;
    stream.dwError = 0;
    while (stream.pfnCallback && written < bytes.size()) {
        const auto size = LONG(std::min<size_t>(bytes.size() - written, blockSize));
        LONG done = 0;
        stream.dwError
            = stream.pfnCallback(stream.dwCookie, reinterpret_cast<LPBYTE>(&bytes[written]), size, &done);
        if (stream.dwError || done <= 0)
            break;
        written += size_t(std::min(done, size));
    }
    return LRESULT(written);
}

// The source as text that can replace the selection.
Text TextServices::PieceFrom(std::string_view source, bool mayBeRtf) const
{
    if (!mayBeRtf || !IsRtf(source))
        return FromPlain(source, editor.Model());
    Text piece = ReadRtf(source, usual.format->face).letters;
    return Is(TXTBIT_RICHTEXT) ? piece : FromPlain(ToPlain(piece), editor.Model());
}

static UINT RtfFormat() { return RegisterClipboardFormatA("Rich Text Format"); }

static HGLOBAL BlockOf(const std::string& text)
{
    const HGLOBAL block = GlobalAlloc(GMEM_MOVEABLE, text.size() + 1);
    if (void* bytes = GlobalLock(block)) {
        memcpy(bytes, text.c_str(), text.size() + 1);
        GlobalUnlock(block);
    }
    return block;
}

static std::string TextIn(HGLOBAL block)
{
    const auto* bytes = static_cast<const char*>(GlobalLock(block));
    if (!bytes)
        return {};
    std::string text(bytes, strnlen(bytes, GlobalSize(block)));
    GlobalUnlock(block);
    return text;
}

void TextServices::Copy() const
{
    if (editor.Selection().IsEmpty() || !OpenClipboard(nullptr))
        return;
    const Text piece = editor.Piece(editor.Selection());
    EmptyClipboard();
    SetClipboardData(RtfFormat(), BlockOf(WriteRtf(piece)));
    SetClipboardData(CF_TEXT, BlockOf(ToPlain(piece)));
    CloseClipboard();
}

void TextServices::Paste()
{
    if (!CanPaste() || !OpenClipboard(nullptr))
        return;
    const bool hasRtf = IsClipboardFormatAvailable(RtfFormat());
    const std::string source = TextIn(GetClipboardData(hasRtf ? RtfFormat() : CF_TEXT));
    CloseClipboard();
    if (!source.empty())
        Insert(PieceFrom(source, hasRtf));
}

bool TextServices::CanPaste() const
{
    return !Is(TXTBIT_READONLY)
        && (IsClipboardFormatAvailable(RtfFormat()) || IsClipboardFormatAvailable(CF_TEXT));
}

static std::optional<FORMATETC> BestFormatOf(IDataObject& data)
{
    for (const UINT kind : { RtfFormat(), UINT(CF_TEXT) }) {
        FORMATETC format = { CLIPFORMAT(kind), nullptr, DVASPECT_CONTENT, -1, TYMED_HGLOBAL };
        if (data.QueryGetData(&format) == S_OK)
            return format;
    }
    return {};
}

HRESULT TextServices::DragEnter(IDataObject* data, DWORD keys, POINTL point, DWORD* effect)
{
    takesDrop = !Is(TXTBIT_READONLY) && BestFormatOf(*data);
    return DragOver(keys, point, effect);
}

HRESULT TextServices::DragOver(DWORD, POINTL, DWORD* effect)
{
    *effect &= takesDrop ? DROPEFFECT_COPY : DROPEFFECT_NONE;
    return S_OK;
}

HRESULT TextServices::Drop(IDataObject* data, DWORD keys, POINTL point, DWORD* effect)
{
    DragEnter(data, keys, point, effect);
    std::optional<FORMATETC> format = BestFormatOf(*data);
    STGMEDIUM medium = {};
    if (*effect == DROPEFFECT_NONE || FAILED(data->GetData(&*format, &medium))) {
        *effect = DROPEFFECT_NONE;
        return S_OK;
    }
    const std::string source = TextIn(medium.hGlobal);
    ReleaseStgMedium(&medium);
    host.TxScreenToClient(&point);
    const size_t position = PositionAt(point);
    editor.Select(position, position);
    Insert(PieceFrom(source, format->cfFormat != CF_TEXT));
    return S_OK;
}

}
