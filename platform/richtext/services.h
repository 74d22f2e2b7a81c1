// The rich text engine: it keeps and edits a formatted text and draws it in the window of its host.
#pragma once

#include <atomic>
#include <textserv.h>

#include "platform/richtext/editor.h"
#include "platform/richtext/layout.h"

namespace Layer::Rich {

class TextServices final : public ITextServices, private IDropTarget {
public:
    TextServices(ITextHost& host, BYTE fontQuality);

    HRESULT QueryInterface(REFIID wanted, void** object) override;
    ULONG AddRef() override { return ++users; }
    ULONG Release() override;

    HRESULT TxSendMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) override;
    HRESULT TxDraw(DWORD aspect, LONG index, void* aspectInfo, DVTARGETDEVICE* device, HDC dc, HDC targetDC,
        const RECTL* bounds, const RECTL* metafileBounds, LPRECT update, BOOL (*goOn)(DWORD),
        DWORD goOnParameter, LONG view) override;
    HRESULT OnTxInPlaceActivate(LPCRECT client) override;
    HRESULT OnTxInPlaceDeactivate() override;
    HRESULT TxSetText(LPCWSTR text) override;
    HRESULT TxGetDropTarget(IDropTarget** target) override;
    HRESULT OnTxPropertyBitsChange(DWORD mask, DWORD bits) override;

private:
    using Answer = std::optional<LRESULT>;
    static constexpr int scrollStep = 16; // pixels

    bool Is(DWORD property) const { return properties & property; }
    void TakeHostFormats();
    void ChangeUsualFormats(const CharFormat& format, const ParaFormat& paragraph);
    void SetText(Text whole);
    void SetPlainText(std::string_view plain);
    void Edited();
    void Select(size_t anchor, size_t caret);
    void TellSelection();
    void RequestResize();

    // messages.cpp
    Answer Handle(UINT message, WPARAM wParam, LPARAM lParam);
    Answer HandleText(UINT message, WPARAM wParam, LPARAM lParam);
    Answer HandleSelection(UINT message, WPARAM wParam, LPARAM lParam);
    Answer HandleFormats(UINT message, WPARAM wParam, LPARAM lParam);
    Answer HandleLines(UINT message, WPARAM wParam, LPARAM lParam);
    void SetCharFormat(WPARAM scope, const CHARFORMATA& record);

    // input.cpp
    Answer HandleInput(UINT message, WPARAM wParam, LPARAM lParam);
    void SetFocused(bool isFocused);
    void PressKey(int key);
    void MoveCaret(int key, bool hasControl, bool hasShift);
    void Type(char code);
    void Erase(size_t reach);
    void Insert(Text piece, bool isTyped = false);
    bool Undo(bool (Editor::*step)());
    void PressButton(POINT point, WPARAM keys, bool isDouble);
    void DragTo(POINT point);
    void EndDrag();

    // transfer.cpp
    LRESULT StreamIn(WPARAM kind, EDITSTREAM& stream);
    LRESULT StreamOut(WPARAM kind, EDITSTREAM& stream) const;
    Text PieceFrom(std::string_view source, bool mayBeRtf) const;
    void Copy() const;
    void Paste();
    bool CanPaste() const;
    HRESULT DragEnter(IDataObject* data, DWORD keys, POINTL point, DWORD* effect) override;
    HRESULT DragOver(DWORD keys, POINTL point, DWORD* effect) override;
    HRESULT DragLeave() override { return S_OK; }
    HRESULT Drop(IDataObject* data, DWORD keys, POINTL point, DWORD* effect) override;

    // view.cpp
    RECT Inside(RECT bounds) const;
    RECT View() const;
    const Layout& LaidFor(const RECT& view);
    const Layout& Laid() { return LaidFor(View()); }
    POINT Origin() const;
    POINT PointAt(size_t position);
    size_t PositionAt(POINT point);
    size_t LetterAt(POINT point);
    void Refresh();
    void UpdateScrollBars(SIZE range);
    void PlaceCaret();
    void ScrollToCaret();
    void Scroll(int bar, int code, int thumb);

    ITextHost& host;
    const BYTE fontQuality;
    std::atomic<ULONG> users = 1;
    DWORD properties = 0, eventMask = ENM_NONE;
    bool isActive = false, hasFocus = false, hidesSelection = false, isModified = false;

    Letter usual; // the formats of text that brings none
    Editor editor;
    std::optional<Layout> layout; // made when it is needed
    POINT scrolled = {};
    std::optional<int> column; // the x that the caret keeps on its way up and down
    Range toldSelection;

    struct Drag {
        Range start;
        bool isByWords;
        POINT point;
    };
    std::optional<Drag> drag;
    bool takesDrop = false;
};

}
