// Bodies for the calls that are still awaited: each logs its name once and answers zero. A real body, where
// there is one, takes its place by itself.
#include <atomic>
#include <commctrl.h>
#include <cstdlib>
#include <layertest.h>
#include <mmsystem.h>
#include <openfile.h>
#include <windows.h>

#define AWAITED(...)                                                                                         \
    static std::atomic<bool> logged;                                                                         \
    if (!logged.exchange(true))                                                                              \
        fprintf(stderr, "awaited: %s\n", __func__);                                                          \
    return __VA_ARGS__

__attribute__((weak)) DWORD GetLastError() { AWAITED({}); }
__attribute__((weak)) void SetLastError(DWORD) { AWAITED(); }
__attribute__((weak)) BOOL CloseHandle(HANDLE) { AWAITED({}); }
__attribute__((weak)) HANDLE CreateEventA(SECURITY_ATTRIBUTES*, BOOL, BOOL, LPCSTR) { AWAITED({}); }
__attribute__((weak)) BOOL SetEvent(HANDLE) { AWAITED({}); }
__attribute__((weak)) BOOL ResetEvent(HANDLE) { AWAITED({}); }
__attribute__((weak)) HANDLE CreateMutexA(SECURITY_ATTRIBUTES*, BOOL, LPCSTR) { AWAITED({}); }
__attribute__((weak)) BOOL ReleaseMutex(HANDLE) { AWAITED({}); }
__attribute__((weak)) HANDLE CreateSemaphoreA(SECURITY_ATTRIBUTES*, LONG, LONG, LPCSTR) { AWAITED({}); }
__attribute__((weak)) BOOL ReleaseSemaphore(HANDLE, LONG, LONG*) { AWAITED({}); }
__attribute__((weak)) DWORD WaitForSingleObject(HANDLE, DWORD) { AWAITED({}); }
__attribute__((weak)) DWORD WaitForMultipleObjects(DWORD, const HANDLE*, BOOL, DWORD) { AWAITED({}); }
__attribute__((weak)) HANDLE CreateThread(
    SECURITY_ATTRIBUTES*, SIZE_T, LPTHREAD_START_ROUTINE, LPVOID, DWORD, DWORD*)
{
    AWAITED({});
}
__attribute__((weak)) void ExitThread(DWORD) { abort(); }
__attribute__((weak)) BOOL GetExitCodeThread(HANDLE, DWORD*) { AWAITED({}); }
__attribute__((weak)) BOOL SetThreadPriority(HANDLE, int) { AWAITED({}); }
__attribute__((weak)) HANDLE GetCurrentThread() { AWAITED({}); }
__attribute__((weak)) DWORD GetCurrentThreadId() { AWAITED({}); }
__attribute__((weak)) uintptr_t _beginthreadex(
    void*, unsigned, unsigned (*)(void*), void*, unsigned, unsigned*)
{
    AWAITED({});
}
__attribute__((weak)) void _endthreadex(unsigned) { abort(); }
__attribute__((weak)) void Sleep(DWORD) { AWAITED(); }
__attribute__((weak)) DWORD GetTickCount() { AWAITED({}); }
__attribute__((weak)) void GetLocalTime(SYSTEMTIME*) { AWAITED(); }
__attribute__((weak)) void GetSystemTime(SYSTEMTIME*) { AWAITED(); }
__attribute__((weak)) BOOL QueryPerformanceCounter(LARGE_INTEGER*) { AWAITED({}); }
__attribute__((weak)) BOOL QueryPerformanceFrequency(LARGE_INTEGER*) { AWAITED({}); }
__attribute__((weak)) int64_t ProcessClockMs() { AWAITED({}); }
__attribute__((weak)) void GetStartupInfoA(STARTUPINFOA*) { AWAITED(); }
__attribute__((weak)) BOOL CreateProcessA(LPCSTR, LPSTR, SECURITY_ATTRIBUTES*, SECURITY_ATTRIBUTES*, BOOL,
    DWORD, LPVOID, LPCSTR, STARTUPINFOA*, PROCESS_INFORMATION*)
{
    AWAITED({});
}
__attribute__((weak)) BOOL GetExitCodeProcess(HANDLE, DWORD*) { AWAITED({}); }
__attribute__((weak)) DWORD GetCurrentProcessId() { AWAITED({}); }
__attribute__((weak)) LPSTR GetCommandLineA() { AWAITED({}); }
__attribute__((weak)) DWORD GetEnvironmentVariableA(LPCSTR, LPSTR, DWORD) { AWAITED({}); }
__attribute__((weak)) BOOL SetEnvironmentVariableA(LPCSTR, LPCSTR) { AWAITED({}); }
__attribute__((weak)) void OutputDebugStringA(LPCSTR) { AWAITED(); }
__attribute__((weak)) HMODULE LoadLibraryA(LPCSTR) { AWAITED({}); }
__attribute__((weak)) BOOL FreeLibrary(HMODULE) { AWAITED({}); }
__attribute__((weak)) FARPROC GetProcAddress(HMODULE, LPCSTR) { AWAITED({}); }
__attribute__((weak)) HMODULE GetModuleHandleA(LPCSTR) { AWAITED({}); }
__attribute__((weak)) DWORD GetModuleFileNameA(HMODULE, LPSTR, DWORD) { AWAITED({}); }
__attribute__((weak)) HRSRC FindResourceA(HMODULE, LPCSTR, LPCSTR) { AWAITED({}); }
__attribute__((weak)) HGLOBAL LoadResource(HMODULE, HRSRC) { AWAITED({}); }
__attribute__((weak)) LPVOID LockResource(HGLOBAL) { AWAITED({}); }
__attribute__((weak)) DWORD SizeofResource(HMODULE, HRSRC) { AWAITED({}); }
__attribute__((weak)) HGLOBAL GlobalAlloc(UINT, SIZE_T) { AWAITED({}); }
__attribute__((weak)) HGLOBAL GlobalReAlloc(HGLOBAL, SIZE_T, UINT) { AWAITED({}); }
__attribute__((weak)) HGLOBAL GlobalFree(HGLOBAL) { AWAITED({}); }
__attribute__((weak)) SIZE_T GlobalSize(HGLOBAL) { AWAITED({}); }
__attribute__((weak)) LPVOID GlobalLock(HGLOBAL) { AWAITED({}); }
__attribute__((weak)) BOOL GlobalUnlock(HGLOBAL) { AWAITED({}); }
__attribute__((weak)) HANDLE CreateFileA(LPCSTR, DWORD, DWORD, SECURITY_ATTRIBUTES*, DWORD, DWORD, HANDLE)
{
    AWAITED({});
}
__attribute__((weak)) BOOL ReadFile(HANDLE, LPVOID, DWORD, DWORD*, LPVOID) { AWAITED({}); }
__attribute__((weak)) BOOL WriteFile(HANDLE, LPCVOID, DWORD, DWORD*, LPVOID) { AWAITED({}); }
__attribute__((weak)) DWORD SetFilePointer(HANDLE, LONG, LONG*, DWORD) { AWAITED({}); }
__attribute__((weak)) DWORD GetFileSize(HANDLE, DWORD*) { AWAITED({}); }
__attribute__((weak)) BOOL FlushFileBuffers(HANDLE) { AWAITED({}); }
__attribute__((weak)) HANDLE CreateFileMappingA(HANDLE, SECURITY_ATTRIBUTES*, DWORD, DWORD, DWORD, LPCSTR)
{
    AWAITED({});
}
__attribute__((weak)) LPVOID MapViewOfFile(HANDLE, DWORD, DWORD, DWORD, SIZE_T) { AWAITED({}); }
__attribute__((weak)) BOOL FlushViewOfFile(LPCVOID, SIZE_T) { AWAITED({}); }
__attribute__((weak)) BOOL UnmapViewOfFile(LPCVOID) { AWAITED({}); }
__attribute__((weak)) HFILE OpenFile(LPCSTR, OFSTRUCT*, UINT) { AWAITED({}); }
__attribute__((weak)) HFILE _lopen(LPCSTR, int) { AWAITED({}); }
__attribute__((weak)) UINT _lread(HFILE, LPVOID, UINT) { AWAITED({}); }
__attribute__((weak)) LONG _llseek(HFILE, LONG, int) { AWAITED({}); }
__attribute__((weak)) HFILE _lclose(HFILE) { AWAITED({}); }
__attribute__((weak)) HANDLE FindFirstFileA(LPCSTR, WIN32_FIND_DATAA*) { AWAITED({}); }
__attribute__((weak)) BOOL FindNextFileA(HANDLE, WIN32_FIND_DATAA*) { AWAITED({}); }
__attribute__((weak)) BOOL FindClose(HANDLE) { AWAITED({}); }
__attribute__((weak)) BOOL DeleteFileA(LPCSTR) { AWAITED({}); }
__attribute__((weak)) BOOL MoveFileA(LPCSTR, LPCSTR) { AWAITED({}); }
__attribute__((weak)) BOOL CopyFileA(LPCSTR, LPCSTR, BOOL) { AWAITED({}); }
__attribute__((weak)) BOOL CreateDirectoryA(LPCSTR, SECURITY_ATTRIBUTES*) { AWAITED({}); }
__attribute__((weak)) BOOL RemoveDirectoryA(LPCSTR) { AWAITED({}); }
__attribute__((weak)) DWORD GetFileAttributesA(LPCSTR) { AWAITED({}); }
__attribute__((weak)) BOOL SetFileAttributesA(LPCSTR, DWORD) { AWAITED({}); }
__attribute__((weak)) DWORD GetCurrentDirectoryA(DWORD, LPSTR) { AWAITED({}); }
__attribute__((weak)) BOOL SetCurrentDirectoryA(LPCSTR) { AWAITED({}); }
__attribute__((weak)) DWORD GetTempPathA(DWORD, LPSTR) { AWAITED({}); }
__attribute__((weak)) UINT GetTempFileNameA(LPCSTR, LPCSTR, UINT, LPSTR) { AWAITED({}); }
__attribute__((weak)) DWORD GetFullPathNameA(LPCSTR, DWORD, LPSTR, LPSTR*) { AWAITED({}); }
__attribute__((weak)) UINT GetWindowsDirectoryA(LPSTR, UINT) { AWAITED({}); }
__attribute__((weak)) DWORD GetPrivateProfileStringA(LPCSTR, LPCSTR, LPCSTR, LPSTR, DWORD, LPCSTR)
{
    AWAITED({});
}
__attribute__((weak)) UINT GetPrivateProfileIntA(LPCSTR, LPCSTR, INT, LPCSTR) { AWAITED({}); }
__attribute__((weak)) BOOL WritePrivateProfileStringA(LPCSTR, LPCSTR, LPCSTR, LPCSTR) { AWAITED({}); }
__attribute__((weak)) DWORD GetProfileStringA(LPCSTR, LPCSTR, LPCSTR, LPSTR, DWORD) { AWAITED({}); }
__attribute__((weak)) DWORD FormatMessageA(DWORD, LPCVOID, DWORD, DWORD, LPSTR, DWORD, void*) { AWAITED({}); }
__attribute__((weak)) int MulDiv(int, int, int) { AWAITED({}); }
__attribute__((weak)) int lstrcmpiA(LPCSTR, LPCSTR) { AWAITED({}); }
__attribute__((weak)) HDC CreateCompatibleDC(HDC) { AWAITED({}); }
__attribute__((weak)) HDC CreateDCA(LPCSTR, LPCSTR, LPCSTR, LPCVOID) { AWAITED({}); }
__attribute__((weak)) BOOL DeleteDC(HDC) { AWAITED({}); }
__attribute__((weak)) int SaveDC(HDC) { AWAITED({}); }
__attribute__((weak)) BOOL RestoreDC(HDC, int) { AWAITED({}); }
__attribute__((weak)) int GetDeviceCaps(HDC, int) { AWAITED({}); }
__attribute__((weak)) HGDIOBJ SelectObject(HDC, HGDIOBJ) { AWAITED({}); }
__attribute__((weak)) BOOL DeleteObject(HGDIOBJ) { AWAITED({}); }
__attribute__((weak)) int GetObjectA(HGDIOBJ, int, LPVOID) { AWAITED({}); }
__attribute__((weak)) HGDIOBJ GetStockObject(int) { AWAITED({}); }
__attribute__((weak)) BOOL SetViewportOrgEx(HDC, int, int, POINT*) { AWAITED({}); }
__attribute__((weak)) BOOL GetViewportOrgEx(HDC, POINT*) { AWAITED({}); }
__attribute__((weak)) BOOL OffsetViewportOrgEx(HDC, int, int, POINT*) { AWAITED({}); }
__attribute__((weak)) BOOL SetWindowOrgEx(HDC, int, int, POINT*) { AWAITED({}); }
__attribute__((weak)) BOOL SetBrushOrgEx(HDC, int, int, POINT*) { AWAITED({}); }
__attribute__((weak)) COLORREF SetTextColor(HDC, COLORREF) { AWAITED({}); }
__attribute__((weak)) COLORREF GetTextColor(HDC) { AWAITED({}); }
__attribute__((weak)) COLORREF SetBkColor(HDC, COLORREF) { AWAITED({}); }
__attribute__((weak)) COLORREF GetBkColor(HDC) { AWAITED({}); }
__attribute__((weak)) int SetBkMode(HDC, int) { AWAITED({}); }
__attribute__((weak)) int GetBkMode(HDC) { AWAITED({}); }
__attribute__((weak)) int SetROP2(HDC, int) { AWAITED({}); }
__attribute__((weak)) int GetROP2(HDC) { AWAITED({}); }
__attribute__((weak)) int SetPolyFillMode(HDC, int) { AWAITED({}); }
__attribute__((weak)) int SetStretchBltMode(HDC, int) { AWAITED({}); }
__attribute__((weak)) UINT SetTextAlign(HDC, UINT) { AWAITED({}); }
__attribute__((weak)) HPEN CreatePen(int, int, COLORREF) { AWAITED({}); }
__attribute__((weak)) HPEN ExtCreatePen(DWORD, DWORD, const LOGBRUSH*, DWORD, const DWORD*) { AWAITED({}); }
__attribute__((weak)) HBRUSH CreateSolidBrush(COLORREF) { AWAITED({}); }
__attribute__((weak)) HBRUSH CreateHatchBrush(int, COLORREF) { AWAITED({}); }
__attribute__((weak)) HBRUSH CreatePatternBrush(HBITMAP) { AWAITED({}); }
__attribute__((weak)) HBRUSH CreateBrushIndirect(const LOGBRUSH*) { AWAITED({}); }
__attribute__((weak)) BOOL MoveToEx(HDC, int, int, POINT*) { AWAITED({}); }
__attribute__((weak)) BOOL LineTo(HDC, int, int) { AWAITED({}); }
__attribute__((weak)) BOOL Polyline(HDC, const POINT*, int) { AWAITED({}); }
__attribute__((weak)) BOOL PolyPolyline(HDC, const POINT*, const DWORD*, DWORD) { AWAITED({}); }
__attribute__((weak)) BOOL Polygon(HDC, const POINT*, int) { AWAITED({}); }
__attribute__((weak)) BOOL Rectangle(HDC, int, int, int, int) { AWAITED({}); }
__attribute__((weak)) BOOL RoundRect(HDC, int, int, int, int, int, int) { AWAITED({}); }
__attribute__((weak)) BOOL Ellipse(HDC, int, int, int, int) { AWAITED({}); }
__attribute__((weak)) BOOL Arc(HDC, int, int, int, int, int, int, int, int) { AWAITED({}); }
__attribute__((weak)) BOOL Pie(HDC, int, int, int, int, int, int, int, int) { AWAITED({}); }
__attribute__((weak)) BOOL BeginPath(HDC) { AWAITED({}); }
__attribute__((weak)) BOOL EndPath(HDC) { AWAITED({}); }
__attribute__((weak)) BOOL StrokePath(HDC) { AWAITED({}); }
__attribute__((weak)) BOOL FillPath(HDC) { AWAITED({}); }
__attribute__((weak)) BOOL StrokeAndFillPath(HDC) { AWAITED({}); }
__attribute__((weak)) COLORREF GetPixel(HDC, int, int) { AWAITED({}); }
__attribute__((weak)) COLORREF SetPixel(HDC, int, int, COLORREF) { AWAITED({}); }
__attribute__((weak)) BOOL SetPixelV(HDC, int, int, COLORREF) { AWAITED({}); }
__attribute__((weak)) HBITMAP CreateCompatibleBitmap(HDC, int, int) { AWAITED({}); }
__attribute__((weak)) HBITMAP CreateBitmap(int, int, UINT, UINT, LPCVOID) { AWAITED({}); }
__attribute__((weak)) HBITMAP CreateDIBitmap(
    HDC, const BITMAPINFOHEADER*, DWORD, LPCVOID, const BITMAPINFO*, UINT)
{
    AWAITED({});
}
__attribute__((weak)) HBITMAP CreateDIBSection(HDC, const BITMAPINFO*, UINT, LPVOID*, HANDLE, DWORD)
{
    AWAITED({});
}
__attribute__((weak)) int GetDIBits(HDC, HBITMAP, UINT, UINT, LPVOID, BITMAPINFO*, UINT) { AWAITED({}); }
__attribute__((weak)) int SetDIBits(HDC, HBITMAP, UINT, UINT, LPCVOID, const BITMAPINFO*, UINT)
{
    AWAITED({});
}
__attribute__((weak)) UINT GetDIBColorTable(HDC, UINT, UINT, RGBQUAD*) { AWAITED({}); }
__attribute__((weak)) UINT SetDIBColorTable(HDC, UINT, UINT, const RGBQUAD*) { AWAITED({}); }
__attribute__((weak)) LONG GetBitmapBits(HBITMAP, LONG, LPVOID) { AWAITED({}); }
__attribute__((weak)) LONG SetBitmapBits(HBITMAP, DWORD, LPCVOID) { AWAITED({}); }
__attribute__((weak)) BOOL BitBlt(HDC, int, int, int, int, HDC, int, int, DWORD) { AWAITED({}); }
__attribute__((weak)) BOOL PatBlt(HDC, int, int, int, int, DWORD) { AWAITED({}); }
__attribute__((weak)) BOOL StretchBlt(HDC, int, int, int, int, HDC, int, int, int, int, DWORD)
{
    AWAITED({});
}
__attribute__((weak)) int StretchDIBits(
    HDC, int, int, int, int, int, int, int, int, LPCVOID, const BITMAPINFO*, UINT, DWORD)
{
    AWAITED({});
}
__attribute__((weak)) int SetDIBitsToDevice(
    HDC, int, int, DWORD, DWORD, int, int, UINT, UINT, LPCVOID, const BITMAPINFO*, UINT)
{
    AWAITED({});
}
__attribute__((weak)) BOOL GdiFlush() { AWAITED({}); }
__attribute__((weak)) HPALETTE CreatePalette(const LOGPALETTE*) { AWAITED({}); }
__attribute__((weak)) HPALETTE SelectPalette(HDC, HPALETTE, BOOL) { AWAITED({}); }
__attribute__((weak)) UINT RealizePalette(HDC) { AWAITED({}); }
__attribute__((weak)) UINT GetPaletteEntries(HPALETTE, UINT, UINT, PALETTEENTRY*) { AWAITED({}); }
__attribute__((weak)) UINT SetPaletteEntries(HPALETTE, UINT, UINT, const PALETTEENTRY*) { AWAITED({}); }
__attribute__((weak)) UINT GetNearestPaletteIndex(HPALETTE, COLORREF) { AWAITED({}); }
__attribute__((weak)) UINT GetSystemPaletteEntries(HDC, UINT, UINT, PALETTEENTRY*) { AWAITED({}); }
__attribute__((weak)) HRGN CreateRectRgn(int, int, int, int) { AWAITED({}); }
__attribute__((weak)) HRGN CreateRectRgnIndirect(const RECT*) { AWAITED({}); }
__attribute__((weak)) HRGN CreateEllipticRgn(int, int, int, int) { AWAITED({}); }
__attribute__((weak)) HRGN CreateRoundRectRgn(int, int, int, int, int, int) { AWAITED({}); }
__attribute__((weak)) HRGN CreatePolygonRgn(const POINT*, int, int) { AWAITED({}); }
__attribute__((weak)) HRGN CreatePolyPolygonRgn(const POINT*, const INT*, int, int) { AWAITED({}); }
__attribute__((weak)) int CombineRgn(HRGN, HRGN, HRGN, int) { AWAITED({}); }
__attribute__((weak)) int OffsetRgn(HRGN, int, int) { AWAITED({}); }
__attribute__((weak)) int GetRgnBox(HRGN, RECT*) { AWAITED({}); }
__attribute__((weak)) BOOL SetRectRgn(HRGN, int, int, int, int) { AWAITED({}); }
__attribute__((weak)) BOOL PtInRegion(HRGN, int, int) { AWAITED({}); }
__attribute__((weak)) BOOL RectInRegion(HRGN, const RECT*) { AWAITED({}); }
__attribute__((weak)) BOOL EqualRgn(HRGN, HRGN) { AWAITED({}); }
__attribute__((weak)) DWORD GetRegionData(HRGN, DWORD, RGNDATA*) { AWAITED({}); }
__attribute__((weak)) BOOL FillRgn(HDC, HRGN, HBRUSH) { AWAITED({}); }
__attribute__((weak)) BOOL PaintRgn(HDC, HRGN) { AWAITED({}); }
__attribute__((weak)) int SelectClipRgn(HDC, HRGN) { AWAITED({}); }
__attribute__((weak)) int ExtSelectClipRgn(HDC, HRGN, int) { AWAITED({}); }
__attribute__((weak)) int GetClipRgn(HDC, HRGN) { AWAITED({}); }
__attribute__((weak)) int GetClipBox(HDC, RECT*) { AWAITED({}); }
__attribute__((weak)) int IntersectClipRect(HDC, int, int, int, int) { AWAITED({}); }
__attribute__((weak)) int ExcludeClipRect(HDC, int, int, int, int) { AWAITED({}); }
__attribute__((weak)) BOOL PtVisible(HDC, int, int) { AWAITED({}); }
__attribute__((weak)) BOOL RectVisible(HDC, const RECT*) { AWAITED({}); }
__attribute__((weak)) HFONT CreateFontA(
    int, int, int, int, int, DWORD, DWORD, DWORD, DWORD, DWORD, DWORD, DWORD, DWORD, LPCSTR)
{
    AWAITED({});
}
__attribute__((weak)) HFONT CreateFontIndirectA(const LOGFONTA*) { AWAITED({}); }
__attribute__((weak)) BOOL GetTextMetricsA(HDC, TEXTMETRICA*) { AWAITED({}); }
__attribute__((weak)) BOOL GetTextExtentPointA(HDC, LPCSTR, int, SIZE*) { AWAITED({}); }
__attribute__((weak)) BOOL GetTextExtentPoint32A(HDC, LPCSTR, int, SIZE*) { AWAITED({}); }
__attribute__((weak)) BOOL GetTextExtentExPointA(HDC, LPCSTR, int, int, INT*, INT*, SIZE*) { AWAITED({}); }
__attribute__((weak)) BOOL GetCharABCWidthsA(HDC, UINT, UINT, ABC*) { AWAITED({}); }
__attribute__((weak)) BOOL GetCharWidth32A(HDC, UINT, UINT, INT*) { AWAITED({}); }
__attribute__((weak)) int GetTextFaceA(HDC, int, LPSTR) { AWAITED({}); }
__attribute__((weak)) BOOL TextOutA(HDC, int, int, LPCSTR, int) { AWAITED({}); }
__attribute__((weak)) BOOL ExtTextOutA(HDC, int, int, UINT, const RECT*, LPCSTR, UINT, const INT*)
{
    AWAITED({});
}
__attribute__((weak)) ATOM RegisterClassA(const WNDCLASSA*) { AWAITED({}); }
__attribute__((weak)) ATOM RegisterClassExA(const WNDCLASSEXA*) { AWAITED({}); }
__attribute__((weak)) BOOL UnregisterClassA(LPCSTR, HINSTANCE) { AWAITED({}); }
__attribute__((weak)) BOOL GetClassInfoA(HINSTANCE, LPCSTR, WNDCLASSA*) { AWAITED({}); }
__attribute__((weak)) BOOL GetClassInfoExA(HINSTANCE, LPCSTR, WNDCLASSEXA*) { AWAITED({}); }
__attribute__((weak)) int GetClassNameA(HWND, LPSTR, int) { AWAITED({}); }
__attribute__((weak)) HWND CreateWindowExA(
    DWORD, LPCSTR, LPCSTR, DWORD, int, int, int, int, HWND, HMENU, HINSTANCE, LPVOID)
{
    AWAITED({});
}
__attribute__((weak)) BOOL DestroyWindow(HWND) { AWAITED({}); }
__attribute__((weak)) BOOL IsWindow(HWND) { AWAITED({}); }
__attribute__((weak)) LONG_PTR GetWindowLongA(HWND, int) { AWAITED({}); }
__attribute__((weak)) LONG_PTR SetWindowLongA(HWND, int, LONG_PTR) { AWAITED({}); }
__attribute__((weak)) HANDLE GetPropA(HWND, LPCSTR) { AWAITED({}); }
__attribute__((weak)) BOOL SetPropA(HWND, LPCSTR, HANDLE) { AWAITED({}); }
__attribute__((weak)) HANDLE RemovePropA(HWND, LPCSTR) { AWAITED({}); }
__attribute__((weak)) DWORD GetWindowThreadProcessId(HWND, DWORD*) { AWAITED({}); }
__attribute__((weak)) BOOL ShowWindow(HWND, int) { AWAITED({}); }
__attribute__((weak)) BOOL CloseWindow(HWND) { AWAITED({}); }
__attribute__((weak)) BOOL ShowOwnedPopups(HWND, BOOL) { AWAITED({}); }
__attribute__((weak)) BOOL MoveWindow(HWND, int, int, int, int, BOOL) { AWAITED({}); }
__attribute__((weak)) BOOL SetWindowPos(HWND, HWND, int, int, int, int, UINT) { AWAITED({}); }
__attribute__((weak)) BOOL BringWindowToTop(HWND) { AWAITED({}); }
__attribute__((weak)) BOOL AdjustWindowRect(RECT*, DWORD, BOOL) { AWAITED({}); }
__attribute__((weak)) BOOL AdjustWindowRectEx(RECT*, DWORD, BOOL, DWORD) { AWAITED({}); }
__attribute__((weak)) BOOL GetWindowRect(HWND, RECT*) { AWAITED({}); }
__attribute__((weak)) BOOL GetClientRect(HWND, RECT*) { AWAITED({}); }
__attribute__((weak)) BOOL GetWindowPlacement(HWND, WINDOWPLACEMENT*) { AWAITED({}); }
__attribute__((weak)) BOOL SetWindowPlacement(HWND, const WINDOWPLACEMENT*) { AWAITED({}); }
__attribute__((weak)) BOOL ClientToScreen(HWND, POINT*) { AWAITED({}); }
__attribute__((weak)) BOOL ScreenToClient(HWND, POINT*) { AWAITED({}); }
__attribute__((weak)) int MapWindowPoints(HWND, HWND, POINT*, UINT) { AWAITED({}); }
__attribute__((weak)) HWND WindowFromPoint(POINT) { AWAITED({}); }
__attribute__((weak)) HWND ChildWindowFromPoint(HWND, POINT) { AWAITED({}); }
__attribute__((weak)) HWND ChildWindowFromPointEx(HWND, POINT, UINT) { AWAITED({}); }
__attribute__((weak)) HWND GetParent(HWND) { AWAITED({}); }
__attribute__((weak)) HWND SetParent(HWND, HWND) { AWAITED({}); }
__attribute__((weak)) HWND GetWindow(HWND, UINT) { AWAITED({}); }
__attribute__((weak)) HWND GetTopWindow(HWND) { AWAITED({}); }
__attribute__((weak)) HWND GetDesktopWindow() { AWAITED({}); }
__attribute__((weak)) HWND FindWindowA(LPCSTR, LPCSTR) { AWAITED({}); }
__attribute__((weak)) HWND FindWindowExA(HWND, HWND, LPCSTR, LPCSTR) { AWAITED({}); }
__attribute__((weak)) BOOL EnumChildWindows(HWND, WNDENUMPROC, LPARAM) { AWAITED({}); }
__attribute__((weak)) BOOL EnumThreadWindows(DWORD, WNDENUMPROC, LPARAM) { AWAITED({}); }
__attribute__((weak)) BOOL IsChild(HWND, HWND) { AWAITED({}); }
__attribute__((weak)) BOOL IsWindowVisible(HWND) { AWAITED({}); }
__attribute__((weak)) BOOL IsWindowEnabled(HWND) { AWAITED({}); }
__attribute__((weak)) BOOL IsIconic(HWND) { AWAITED({}); }
__attribute__((weak)) BOOL IsZoomed(HWND) { AWAITED({}); }
__attribute__((weak)) BOOL EnableWindow(HWND, BOOL) { AWAITED({}); }
__attribute__((weak)) BOOL SetWindowTextA(HWND, LPCSTR) { AWAITED({}); }
__attribute__((weak)) int GetWindowTextA(HWND, LPSTR, int) { AWAITED({}); }
__attribute__((weak)) int GetWindowTextLengthA(HWND) { AWAITED({}); }
__attribute__((weak)) int SetWindowRgn(HWND, HRGN, BOOL) { AWAITED({}); }
__attribute__((weak)) BOOL PeekMessageA(MSG*, HWND, UINT, UINT, UINT) { AWAITED({}); }
__attribute__((weak)) BOOL GetMessageA(MSG*, HWND, UINT, UINT) { AWAITED({}); }
__attribute__((weak)) BOOL TranslateMessage(const MSG*) { AWAITED({}); }
__attribute__((weak)) LRESULT DispatchMessageA(const MSG*) { AWAITED({}); }
__attribute__((weak)) BOOL WaitMessage() { AWAITED({}); }
__attribute__((weak)) DWORD MsgWaitForMultipleObjects(DWORD, const HANDLE*, BOOL, DWORD, DWORD)
{
    AWAITED({});
}
__attribute__((weak)) LRESULT SendMessageA(HWND, UINT, WPARAM, LPARAM) { AWAITED({}); }
__attribute__((weak)) BOOL SendNotifyMessageA(HWND, UINT, WPARAM, LPARAM) { AWAITED({}); }
__attribute__((weak)) BOOL PostMessageA(HWND, UINT, WPARAM, LPARAM) { AWAITED({}); }
__attribute__((weak)) BOOL PostThreadMessageA(DWORD, UINT, WPARAM, LPARAM) { AWAITED({}); }
__attribute__((weak)) void PostQuitMessage(int) { AWAITED(); }
__attribute__((weak)) DWORD GetMessagePos() { AWAITED({}); }
__attribute__((weak)) LONG GetMessageTime() { AWAITED({}); }
__attribute__((weak)) UINT RegisterWindowMessageA(LPCSTR) { AWAITED({}); }
__attribute__((weak)) LRESULT DefWindowProcA(HWND, UINT, WPARAM, LPARAM) { AWAITED({}); }
__attribute__((weak)) LRESULT CallWindowProcA(WNDPROC, HWND, UINT, WPARAM, LPARAM) { AWAITED({}); }
__attribute__((weak)) UINT_PTR SetTimer(HWND, UINT_PTR, UINT, TIMERPROC) { AWAITED({}); }
__attribute__((weak)) BOOL KillTimer(HWND, UINT_PTR) { AWAITED({}); }
__attribute__((weak)) HHOOK SetWindowsHookExA(int, HOOKPROC, HINSTANCE, DWORD) { AWAITED({}); }
__attribute__((weak)) BOOL UnhookWindowsHookEx(HHOOK) { AWAITED({}); }
__attribute__((weak)) LRESULT CallNextHookEx(HHOOK, int, WPARAM, LPARAM) { AWAITED({}); }
__attribute__((weak)) HDC BeginPaint(HWND, PAINTSTRUCT*) { AWAITED({}); }
__attribute__((weak)) BOOL EndPaint(HWND, const PAINTSTRUCT*) { AWAITED({}); }
__attribute__((weak)) HDC GetDC(HWND) { AWAITED({}); }
__attribute__((weak)) HDC GetWindowDC(HWND) { AWAITED({}); }
__attribute__((weak)) int ReleaseDC(HWND, HDC) { AWAITED({}); }
__attribute__((weak)) HWND WindowFromDC(HDC) { AWAITED({}); }
__attribute__((weak)) BOOL InvalidateRect(HWND, const RECT*, BOOL) { AWAITED({}); }
__attribute__((weak)) BOOL InvalidateRgn(HWND, HRGN, BOOL) { AWAITED({}); }
__attribute__((weak)) BOOL ValidateRect(HWND, const RECT*) { AWAITED({}); }
__attribute__((weak)) BOOL UpdateWindow(HWND) { AWAITED({}); }
__attribute__((weak)) BOOL RedrawWindow(HWND, const RECT*, HRGN, UINT) { AWAITED({}); }
__attribute__((weak)) BOOL GetUpdateRect(HWND, RECT*, BOOL) { AWAITED({}); }
__attribute__((weak)) int GetUpdateRgn(HWND, HRGN, BOOL) { AWAITED({}); }
__attribute__((weak)) BOOL ScrollWindow(HWND, int, int, const RECT*, const RECT*) { AWAITED({}); }
__attribute__((weak)) int ScrollWindowEx(HWND, int, int, const RECT*, const RECT*, HRGN, RECT*, UINT)
{
    AWAITED({});
}
__attribute__((weak)) int DrawTextA(HDC, LPCSTR, int, RECT*, UINT) { AWAITED({}); }
__attribute__((weak)) int FillRect(HDC, const RECT*, HBRUSH) { AWAITED({}); }
__attribute__((weak)) int FrameRect(HDC, const RECT*, HBRUSH) { AWAITED({}); }
__attribute__((weak)) BOOL InvertRect(HDC, const RECT*) { AWAITED({}); }
__attribute__((weak)) BOOL DrawFocusRect(HDC, const RECT*) { AWAITED({}); }
__attribute__((weak)) BOOL DrawEdge(HDC, RECT*, UINT, UINT) { AWAITED({}); }
__attribute__((weak)) BOOL DrawIcon(HDC, int, int, HICON) { AWAITED({}); }
__attribute__((weak)) BOOL SetRect(RECT*, int, int, int, int) { AWAITED({}); }
__attribute__((weak)) BOOL SetRectEmpty(RECT*) { AWAITED({}); }
__attribute__((weak)) BOOL CopyRect(RECT*, const RECT*) { AWAITED({}); }
__attribute__((weak)) BOOL InflateRect(RECT*, int, int) { AWAITED({}); }
__attribute__((weak)) BOOL OffsetRect(RECT*, int, int) { AWAITED({}); }
__attribute__((weak)) BOOL IntersectRect(RECT*, const RECT*, const RECT*) { AWAITED({}); }
__attribute__((weak)) BOOL UnionRect(RECT*, const RECT*, const RECT*) { AWAITED({}); }
__attribute__((weak)) BOOL SubtractRect(RECT*, const RECT*, const RECT*) { AWAITED({}); }
__attribute__((weak)) BOOL IsRectEmpty(const RECT*) { AWAITED({}); }
__attribute__((weak)) BOOL EqualRect(const RECT*, const RECT*) { AWAITED({}); }
__attribute__((weak)) BOOL PtInRect(const RECT*, POINT) { AWAITED({}); }
__attribute__((weak)) HWND GetFocus() { AWAITED({}); }
__attribute__((weak)) HWND SetFocus(HWND) { AWAITED({}); }
__attribute__((weak)) HWND GetActiveWindow() { AWAITED({}); }
__attribute__((weak)) HWND SetActiveWindow(HWND) { AWAITED({}); }
__attribute__((weak)) HWND GetForegroundWindow() { AWAITED({}); }
__attribute__((weak)) BOOL SetForegroundWindow(HWND) { AWAITED({}); }
__attribute__((weak)) HWND GetCapture() { AWAITED({}); }
__attribute__((weak)) HWND SetCapture(HWND) { AWAITED({}); }
__attribute__((weak)) BOOL ReleaseCapture() { AWAITED({}); }
__attribute__((weak)) SHORT GetKeyState(int) { AWAITED({}); }
__attribute__((weak)) SHORT GetAsyncKeyState(int) { AWAITED({}); }
__attribute__((weak)) BOOL GetKeyboardState(BYTE*) { AWAITED({}); }
__attribute__((weak)) BOOL GetCursorPos(POINT*) { AWAITED({}); }
__attribute__((weak)) BOOL SetCursorPos(int, int) { AWAITED({}); }
__attribute__((weak)) UINT GetDoubleClickTime() { AWAITED({}); }
__attribute__((weak)) BOOL RegisterHotKey(HWND, int, UINT, UINT) { AWAITED({}); }
__attribute__((weak)) BOOL UnregisterHotKey(HWND, int) { AWAITED({}); }
__attribute__((weak)) BOOL CreateCaret(HWND, HBITMAP, int, int) { AWAITED({}); }
__attribute__((weak)) BOOL DestroyCaret() { AWAITED({}); }
__attribute__((weak)) BOOL ShowCaret(HWND) { AWAITED({}); }
__attribute__((weak)) BOOL HideCaret(HWND) { AWAITED({}); }
__attribute__((weak)) BOOL SetCaretPos(int, int) { AWAITED({}); }
__attribute__((weak)) BOOL GetCaretPos(POINT*) { AWAITED({}); }
__attribute__((weak)) int SetScrollInfo(HWND, int, const SCROLLINFO*, BOOL) { AWAITED({}); }
__attribute__((weak)) BOOL GetScrollInfo(HWND, int, SCROLLINFO*) { AWAITED({}); }
__attribute__((weak)) int SetScrollPos(HWND, int, int, BOOL) { AWAITED({}); }
__attribute__((weak)) int GetScrollPos(HWND, int) { AWAITED({}); }
__attribute__((weak)) BOOL SetScrollRange(HWND, int, int, int, BOOL) { AWAITED({}); }
__attribute__((weak)) BOOL GetScrollRange(HWND, int, int*, int*) { AWAITED({}); }
__attribute__((weak)) BOOL ShowScrollBar(HWND, int, BOOL) { AWAITED({}); }
__attribute__((weak)) BOOL EnableScrollBar(HWND, UINT, UINT) { AWAITED({}); }
__attribute__((weak)) int GetSystemMetrics(int) { AWAITED({}); }
__attribute__((weak)) COLORREF GetSysColor(int) { AWAITED({}); }
__attribute__((weak)) HBRUSH GetSysColorBrush(int) { AWAITED({}); }
__attribute__((weak)) BOOL MessageBeep(UINT) { AWAITED({}); }
__attribute__((weak)) HCURSOR LoadCursorA(HINSTANCE, LPCSTR) { AWAITED({}); }
__attribute__((weak)) HICON LoadIconA(HINSTANCE, LPCSTR) { AWAITED({}); }
__attribute__((weak)) HBITMAP LoadBitmapA(HINSTANCE, LPCSTR) { AWAITED({}); }
__attribute__((weak)) HANDLE LoadImageA(HINSTANCE, LPCSTR, UINT, int, int, UINT) { AWAITED({}); }
__attribute__((weak)) int LoadStringA(HINSTANCE, UINT, LPSTR, int) { AWAITED({}); }
__attribute__((weak)) HCURSOR SetCursor(HCURSOR) { AWAITED({}); }
__attribute__((weak)) HCURSOR GetCursor() { AWAITED({}); }
__attribute__((weak)) int ShowCursor(BOOL) { AWAITED({}); }
__attribute__((weak)) BOOL DestroyIcon(HICON) { AWAITED({}); }
__attribute__((weak)) BOOL DestroyCursor(HCURSOR) { AWAITED({}); }
__attribute__((weak)) int MessageBoxA(HWND, LPCSTR, LPCSTR, UINT) { AWAITED({}); }
__attribute__((weak)) INT_PTR DialogBoxIndirectParamA(HINSTANCE, const DLGTEMPLATE*, HWND, DLGPROC, LPARAM)
{
    AWAITED({});
}
__attribute__((weak)) INT_PTR DialogBoxParamA(HINSTANCE, LPCSTR, HWND, DLGPROC, LPARAM) { AWAITED({}); }
__attribute__((weak)) HWND CreateDialogIndirectParamA(HINSTANCE, const DLGTEMPLATE*, HWND, DLGPROC, LPARAM)
{
    AWAITED({});
}
__attribute__((weak)) HWND CreateDialogParamA(HINSTANCE, LPCSTR, HWND, DLGPROC, LPARAM) { AWAITED({}); }
__attribute__((weak)) BOOL EndDialog(HWND, INT_PTR) { AWAITED({}); }
__attribute__((weak)) BOOL IsDialogMessageA(HWND, MSG*) { AWAITED({}); }
__attribute__((weak)) BOOL MapDialogRect(HWND, RECT*) { AWAITED({}); }
__attribute__((weak)) LONG GetDialogBaseUnits() { AWAITED({}); }
__attribute__((weak)) HWND GetDlgItem(HWND, int) { AWAITED({}); }
__attribute__((weak)) int GetDlgCtrlID(HWND) { AWAITED({}); }
__attribute__((weak)) BOOL SetDlgItemTextA(HWND, int, LPCSTR) { AWAITED({}); }
__attribute__((weak)) UINT GetDlgItemTextA(HWND, int, LPSTR, int) { AWAITED({}); }
__attribute__((weak)) BOOL SetDlgItemInt(HWND, int, UINT, BOOL) { AWAITED({}); }
__attribute__((weak)) UINT GetDlgItemInt(HWND, int, BOOL*, BOOL) { AWAITED({}); }
__attribute__((weak)) LRESULT SendDlgItemMessageA(HWND, int, UINT, WPARAM, LPARAM) { AWAITED({}); }
__attribute__((weak)) BOOL CheckDlgButton(HWND, int, UINT) { AWAITED({}); }
__attribute__((weak)) BOOL CheckRadioButton(HWND, int, int, int) { AWAITED({}); }
__attribute__((weak)) UINT IsDlgButtonChecked(HWND, int) { AWAITED({}); }
__attribute__((weak)) HWND GetNextDlgTabItem(HWND, HWND, BOOL) { AWAITED({}); }
__attribute__((weak)) BOOL GetComboBoxInfo(HWND, COMBOBOXINFO*) { AWAITED({}); }
__attribute__((weak)) void InitCommonControls() { AWAITED(); }
__attribute__((weak)) BOOL InitCommonControlsEx(const INITCOMMONCONTROLSEX*) { AWAITED({}); }
__attribute__((weak)) MMRESULT timeGetDevCaps(TIMECAPS*, UINT) { AWAITED({}); }
__attribute__((weak)) MMRESULT timeBeginPeriod(UINT) { AWAITED({}); }
__attribute__((weak)) MMRESULT timeEndPeriod(UINT) { AWAITED({}); }
__attribute__((weak)) DWORD timeGetTime() { AWAITED({}); }
__attribute__((weak)) MMRESULT timeSetEvent(UINT, UINT, LPTIMECALLBACK, DWORD_PTR, UINT) { AWAITED({}); }
__attribute__((weak)) MMRESULT timeKillEvent(UINT) { AWAITED({}); }
__attribute__((weak)) FilePointer OpenFilePath(const std::string&, const char*) { AWAITED({}); }
__attribute__((weak)) std::string NativePath(const std::string&) { AWAITED({}); }
__attribute__((weak)) std::optional<std::string> ReadWholeFile(const std::string&) { AWAITED({}); }
__attribute__((weak)) bool ReplaceWholeFile(const std::string&, std::string_view) { AWAITED({}); }
namespace Layer {
__attribute__((weak)) void StopClock() { AWAITED(); }
__attribute__((weak)) void WaitUntilIdle() { AWAITED(); }
__attribute__((weak)) void Advance(int) { AWAITED(); }
__attribute__((weak)) void MoveMouse(int, int) { AWAITED(); }
__attribute__((weak)) void PressButton(int, bool) { AWAITED(); }
__attribute__((weak)) void Click(int, int) { AWAITED(); }
__attribute__((weak)) void TurnWheel(int) { AWAITED(); }
__attribute__((weak)) void PressKey(int, bool) { AWAITED(); }
__attribute__((weak)) void TypeKey(int) { AWAITED(); }
__attribute__((weak)) void TypeText(const std::string&) { AWAITED(); }
__attribute__((weak)) COLORREF PixelAt(int, int) { AWAITED({}); }
__attribute__((weak)) bool SavePicture(const std::string&) { AWAITED({}); }
__attribute__((weak)) void AnswerBoxes(int) { AWAITED(); }
__attribute__((weak)) std::vector<ShownBox> TakeShownBoxes() { AWAITED({}); }
}
