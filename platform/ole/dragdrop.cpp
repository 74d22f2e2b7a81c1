// The loop in which data are dragged to a window that takes them.
#include <ole2.h>
#include <utility>

#include "platform/ole/cursors.h"
#include "platform/user/input.h"
#include "platform/user/modal.h"
#include "platform/user/window.h"

namespace Layer {

constexpr auto targetProperty = "DropTarget";

static IDropTarget* TargetOf(HWND window)
{
    return static_cast<IDropTarget*>(GetPropA(window, targetProperty));
}

// The drop target of the window under the point, or of the nearest one around it.
static IDropTarget* TargetAt(POINT point)
{
    const HWND under = WindowFromPoint(point);
    WindowsLock lock;
    IDropTarget* nearest = nullptr;
    for (const Window* window = Lookup(under); window; window = window->parent) {
        if (window->Has(WS_DISABLED) && window->IsTopLevel())
            return nullptr;
        if (!nearest)
            nearest = TargetOf(window->handle);
    }
    return nearest;
}

class Dragging {
public:
    Dragging(IDataObject& data, IDropSource& source, DWORD allowed)
        : data(data)
        , source(source)
        , allowed(allowed)
    {
    }

    HRESULT Run(DWORD& result)
    {
        // An invisible window captures the mouse, so that no other one takes its messages for itself.
        const HWND holder
            = CreateWindowExA(0, "Static", "", WS_POPUP, 0, 0, 0, 0, nullptr, nullptr, nullptr, nullptr);
        SetCapture(holder);
        const DWORD start = GetMessagePos();
        Follow({ SHORT(LOWORD(start)), SHORT(HIWORD(start)) }, false);
        RunModal([&] { return verdict == S_OK && GetCapture() == holder; },
            [&](const MSG& message) { return Take(message); });
        DestroyWindow(holder);
        SetCursor(LoadCursorA(nullptr, IDC_ARROW));

        result = DROPEFFECT_NONE;
        if (verdict == DRAGDROP_S_DROP && effect != DROPEFFECT_NONE) {
            result = allowed;
            target->Drop(&data, HeldButtons(), point, &result);
            std::exchange(target, nullptr)->Release();
        }
        Leave();
        return verdict == S_OK ? DRAGDROP_S_CANCEL : verdict;
    }

private:
    bool Take(const MSG& message)
    {
        const UINT what = message.message;
        if ((what < WM_MOUSEFIRST || what > WM_MOUSELAST) && (what < WM_KEYFIRST || what > WM_KEYLAST))
            return false;
        Follow(message.pt, what == WM_KEYDOWN && message.wParam == VK_ESCAPE);
        return what != WM_KEYUP; // a window may have seen the key go down
    }

    // The target's word counts, also for an effect that the source didn't offer.
    void Follow(POINT to, bool isEscape)
    {
        point = to;
        verdict = source.QueryContinueDrag(isEscape, HeldButtons());
        if (verdict != S_OK && verdict != DRAGDROP_S_DROP)
            return;
        IDropTarget* under = TargetAt(point);
        effect = under ? allowed : DROPEFFECT_NONE;
        if (under != target) {
            Leave();
            if ((target = under)) {
                target->AddRef();
                target->DragEnter(&data, HeldButtons(), point, &effect);
            }
        } else if (target) {
            target->DragOver(HeldButtons(), point, &effect);
        }
        if (source.GiveFeedback(effect) == DRAGDROP_S_USEDEFAULTCURSORS)
            SetCursor(DragCursor(effect));
    }

    void Leave()
    {
        if (!target)
            return;
        target->DragLeave();
        std::exchange(target, nullptr)->Release();
    }

    IDataObject& data;
    IDropSource& source;
    const DWORD allowed;
    IDropTarget* target = nullptr; // that has been entered
    POINT point = {};
    DWORD effect = DROPEFFECT_NONE;
    HRESULT verdict = S_OK;
};

}

using namespace Layer;

HRESULT OleInitialize(LPVOID reserved) { return CoInitialize(reserved); }
void OleUninitialize() { CoUninitialize(); }

HRESULT RegisterDragDrop(HWND window, IDropTarget* target)
{
    if (!target)
        return E_INVALIDARG;
    if (TargetOf(window))
        return DRAGDROP_E_ALREADYREGISTERED;
    if (!SetPropA(window, targetProperty, target))
        return DRAGDROP_E_INVALIDHWND;
    target->AddRef();
    return S_OK;
}

HRESULT RevokeDragDrop(HWND window)
{
    auto* target = static_cast<IDropTarget*>(RemovePropA(window, targetProperty));
    if (!target)
        return IsWindow(window) ? DRAGDROP_E_NOTREGISTERED : DRAGDROP_E_INVALIDHWND;
    target->Release();
    return S_OK;
}

HRESULT DoDragDrop(IDataObject* data, IDropSource* source, DWORD allowed, DWORD* effect)
{
    return data && source && effect ? Dragging(*data, *source, allowed).Run(*effect) : E_INVALIDARG;
}

HRESULT CoLockObjectExternal(IUnknown* object, BOOL lock, BOOL)
{
    if (!object)
        return E_INVALIDARG;
    lock ? object->AddRef() : object->Release();
    return S_OK;
}
