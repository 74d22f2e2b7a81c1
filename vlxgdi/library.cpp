#include "vlxgdi/view.h"

static HMODULE dimmer; // darkens bitmaps with the view's luminance
decltype(DimDC) DimDC;

static void vlxgdiStartup()
{
    dimmer = LoadLibraryA("oscompat.dll");
    DimDC = reinterpret_cast<decltype(DimDC)>(dimmer ? GetProcAddress(dimmer, "DimDC") : nullptr);
}

static void vlxgdiShutdown()
{
    FreeViews();
    FreeBitmaps();
    FreeRegions();
    if (dimmer)
        FreeLibrary(dimmer);
}

static LRESULT VGDIchildWndProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_PAINT) {
        PAINTSTRUCT paint;
        BeginPaint(window, &paint);
        EndPaint(window, &paint);
    }
    const bool isHandled = message == WM_PAINT || message == WM_CREATE || message == WM_DESTROY;
    return isHandled ? 0 : DefWindowProcA(window, message, wParam, lParam);
}

void VGDIfillChildClass(WNDCLASSA* windowClass, HINSTANCE instance)
{
    *windowClass = { .style = CS_HREDRAW | CS_VREDRAW,
        .lpfnWndProc = VGDIchildWndProc,
        .hInstance = instance,
        .hCursor = LoadCursorA(nullptr, IDC_ARROW),
        .hbrBackground = HBRUSH(GetStockObject(GRAY_BRUSH)),
        .lpszClassName = "CHILDWINDOW" };
}

EXPORTED int LibraryMain(HINSTANCE, DWORD reason)
{
    if (reason == DLL_PROCESS_ATTACH)
        vlxgdiStartup();
    if (reason == DLL_PROCESS_DETACH)
        vlxgdiShutdown();
    return TRUE;
}
