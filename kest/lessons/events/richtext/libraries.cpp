#include "kest/lessons/events/richtext/libraries.h"

#include "kest/components/dynamiclibrary.h"
#include "kest/lessons/engine/engine.h"

constexpr const char *textLayerClass = "RICHEDIT100", *maskLayerClass = "RICHEDIT200"; // registered below

static struct : DynamicLibrary {
    IMPORTED(CreateControlWindow, decltype(::CreateControlWindow));
    IMPORTED(DestroyControlWindow, decltype(::DestroyControlWindow));
    IMPORTED(SendControlWindow, decltype(::SendControlWindow));
} notepane;
static DynamicLibrary richEdit;
static std::atomic<bool> hasControl;
static WNDPROC richEditProcedure;

bool WindowlessText::IsAvailable() { return hasControl; }

bool WindowlessText::Create(HWND window, bool isTransparent)
{
    if (hasControl && !notepane.CreateControlWindow(window, isTransparent, &control))
        hasControl = false;
    return control;
}

void WindowlessText::Destroy()
{
    if (control)
        notepane.DestroyControlWindow(&control);
}

void WindowlessText::Send(HWND window, UINT message, WPARAM wParam, LPARAM lParam) const
{
    if (control)
        notepane.SendControlWindow(control, window, message, wParam, lParam);
}

// Keeps what stands there, lets the rich edit paint over it, and combines both, all within the update region.
static LRESULT PaintBlended(HWND layer, Layering layering)
{
    const HRGN due = CreateRectRgn(0, 0, 0, 0);
    GetUpdateRgn(layer, due, FALSE);
    const HDC dc = GetDC(layer), below = CreateCompatibleDC(dc);
    SelectClipRgn(dc, due);
    RECT seen {};
    GetClipBox(dc, &seen);
    const HBITMAP picture = CreateCompatibleBitmap(dc, seen.right, seen.bottom);
    SelectObject(below, picture);
    auto transfer = [&](HDC to, HDC from, DWORD operation) {
        BitBlt(to, 0, 0, seen.right, seen.bottom, from, 0, 0, operation);
    };

    transfer(below, dc, SRCCOPY);
    const LRESULT result = CallWindowProcA(richEditProcedure, layer, WM_PAINT, 0, 0);
    if (layering == Layering::mask) {
        transfer(below, dc, MERGEPAINT);
        transfer(dc, below, SRCCOPY);
    } else {
        transfer(dc, below, SRCAND);
    }

    DeleteDC(below);
    DeleteObject(picture);
    DeleteObject(due);
    ReleaseDC(layer, dc);
    return result;
}

static LRESULT LayerProcedure(Layering layering, HWND layer, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (layering != Layering::opaqueText && message == WM_ERASEBKGND)
        return TRUE;
    if (layering != Layering::opaqueText && message == WM_PAINT)
        return PaintBlended(layer, layering);
    return CallWindowProcA(richEditProcedure, layer, message, wParam, lParam);
}

static LRESULT YLPE_RichEdit100WndProc(HWND layer, UINT message, WPARAM wParam, LPARAM lParam)
{
    return LayerProcedure(Layering(GetWindowLongA(layer, GWL_USERDATA)), layer, message, wParam, lParam);
}

static LRESULT YLPE_RichEdit200WndProc(HWND layer, UINT message, WPARAM wParam, LPARAM lParam)
{
    return LayerProcedure(Layering::mask, layer, message, wParam, lParam);
}

HWND CreateTextLayer(HWND parent, Layering layering)
{
    constexpr INT_PTR layerId = 10192; // only tests look for it
    const HWND layer = CreateWindowExA(0, layering == Layering::mask ? maskLayerClass : textLayerClass, "",
        WS_CHILD | WS_VISIBLE | WS_DISABLED | ES_MULTILINE | ES_NOHIDESEL, 0, 0, 0, 0, parent, HMENU(layerId),
        sharedEngine.instance, nullptr);
    SetWindowLongA(layer, GWL_USERDATA, LONG_PTR(layering));
    SetWindowPos(layer, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    FitTextLayer(layer);
    return layer;
}

void FitTextLayer(HWND layer)
{
    RECT client {};
    GetClientRect(GetParent(layer), &client);
    MoveWindow(layer, 0, 0, client.right + 1, client.bottom + 1, FALSE);
}

static void RegisterLayerClass(const char* name, WNDPROC procedure)
{
    WNDCLASSA layer {};
    if (!GetClassInfoA(nullptr, "RichEdit", &layer))
        return;
    richEditProcedure = layer.lpfnWndProc;
    layer.lpfnWndProc = procedure;
    layer.hInstance = sharedEngine.instance;
    layer.hbrBackground = HBRUSH(COLOR_SCROLLBAR + 1);
    layer.lpszClassName = name;
    RegisterClassA(&layer);
}

void OpenRichTextLibraries()
{
    BindLibrary(notepane, "notepane.dll");
    hasControl = notepane.HasAllImports();

    BindLibrary(richEdit, "riched32.dll");
    RegisterLayerClass(textLayerClass, YLPE_RichEdit100WndProc);
    RegisterLayerClass(maskLayerClass, YLPE_RichEdit200WndProc);
}

void CloseRichTextLibraries()
{
    UnregisterClassA(textLayerClass, sharedEngine.instance);
    UnregisterClassA(maskLayerClass, sharedEngine.instance);
    richEdit.Free();
    hasControl = false;
    notepane.Free();
}
