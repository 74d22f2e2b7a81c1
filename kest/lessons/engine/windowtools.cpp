#include "kest/lessons/engine/windowtools.h"

#include "kest/VIWIN/dialogs.h"
#include "kest/VIWIN/helpers.h"
#include "kest/generic/include/text.h"
#include "kest/lessons/engine/engine.h"
#include "kest/lessons/engine/mailbox.h"
#include "kest/lessons/model/paths.h"
#include "kest/main/core/simsettings.h"

#include <commdlg.h>
#include <utility>

INT_PTR YLPE_LoadDialog(const char* name, HWND parent, DLGPROC procedure, void* parameter, bool isModal)
{
    engine.hasConfirmedAtEnd = false;
    const INT_PTR result
        = LoadDialogTemplateParam(sharedEngine.instance, name, parent, procedure, LPARAM(parameter), isModal);
    return isModal && std::exchange(engine.hasConfirmedAtEnd, false) ? IDOK : result;
}

static RECT InSimulator(const LessonRect& rect)
{
    const POINT view = sharedEngine.viewOffset;
    return { rect.x - view.x, rect.y - view.y, rect.x - view.x + rect.width, rect.y - view.y + rect.height };
}

void YLPE_CheckRectInView(const LessonRect& rect)
{
    RECT client {};
    GetClientRect(sharedEngine.simulatorWindow, &client);
    const RECT seen = InSimulator(rect);
    if (seen.right < 0 || seen.bottom < 0 || seen.left >= client.right || seen.top >= client.bottom) {
        Mailbox()->scrollTo
            = POINT { rect.x - (client.right - rect.width) / 2, rect.y - (client.bottom - rect.height) / 2 };
    }
}

void YLPE_PlaceWindow(HWND window, const LessonRect& rect, bool repaint)
{
    YLPE_CheckRectInView(rect);
    RECT frame = InSimulator(rect);
    AdjustWindowRectEx(&frame, GetWindowLongA(window, GWL_STYLE), FALSE, GetWindowLongA(window, GWL_EXSTYLE));
    SetWindowPos(window, HWND_TOP, frame.left, frame.top, frame.right - frame.left, frame.bottom - frame.top,
        SWP_NOACTIVATE | (repaint ? 0 : SWP_NOREDRAW));
}

LessonRect YLPE_GetWindowRectInSim(HWND window)
{
    RECT client {};
    GetClientRect(window, &client);
    const POINT corner = LessonPointOf(window, 0);
    Mailbox()->lastWindow = { corner.x, corner.y, corner.x + client.right, corner.y + client.bottom };
    return { corner.x, corner.y, client.right, client.bottom };
}

bool YLPE_IsWindowShown(HWND window) { return IsWindow(window) && IsWindowVisible(window); }

POINT YLPE_PointToSimClient(HWND window, LPARAM clientPoint)
{
    POINT point = { SHORT(LOWORD(clientPoint)), SHORT(HIWORD(clientPoint)) };
    MapWindowPoints(window, sharedEngine.simulatorWindow, &point, 1);
    return point;
}

POINT LessonPointOf(HWND window, LPARAM clientPoint)
{
    const POINT point = YLPE_PointToSimClient(window, clientPoint), view = sharedEngine.viewOffset;
    return { point.x + view.x, point.y + view.y };
}

RECT YLPE_RectClientToScreen(HWND window, RECT rect)
{
    ClientToScreenRect(window, &rect);
    return rect;
}

RECT ScreenRectOf(const LessonRect& rect)
{
    return YLPE_RectClientToScreen(sharedEngine.simulatorWindow, InSimulator(rect));
}

LessonRect InView(LessonRect rect)
{
    const POINT view = sharedEngine.viewOffset;
    return { rect.x + view.x, rect.y + view.y, rect.width, rect.height };
}

HWND CockpitWindow()
{
    HWND window = sharedEngine.simulatorWindow;
    while (GetWindowLongA(window, GWL_STYLE) & WS_CHILD)
        window = GetParent(window);
    return window;
}

void BringCockpitBeforeEditor()
{
    SetWindowPos(CockpitWindow(), engine.eventDialog, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
}

void YLPE_PlaceOkButton(HWND window, bool show)
{
    constexpr int margin = 5;
    const HWND button = GetDlgItem(window, okButton);
    RECT client {}, frame {};
    if (!show || !GetWindowRect(button, &frame))
        return;
    GetClientRect(window, &client);
    const int width = frame.right - frame.left, height = frame.bottom - frame.top;
    MoveWindow(button, (client.right - width) / 2, client.bottom - height - margin, width, height, FALSE);
    ShowWindow(button, SW_HIDE);
    ShowWindow(button, SW_SHOWNA);
}

static bool IsNear(RGBQUAD pixel, COLORREF key, int tolerance)
{
    return std::abs(pixel.rgbRed - GetRValue(key)) <= tolerance
        && std::abs(pixel.rgbGreen - GetGValue(key)) <= tolerance
        && std::abs(pixel.rgbBlue - GetBValue(key)) <= tolerance;
}

static HRGN RegionOf(const std::vector<RECT>& runs, SIZE size)
{
    const RGNDATAHEADER header = { sizeof header, RDH_RECTANGLES, DWORD(runs.size()),
        DWORD(runs.size() * sizeof(RECT)), { 0, 0, size.cx, size.cy } };
    std::string data(reinterpret_cast<const char*>(&header), sizeof header);
    data.append(reinterpret_cast<const char*>(runs.data()), header.nRgnSize);
    return ExtCreateRegion(nullptr, DWORD(data.size()), reinterpret_cast<const RGNDATA*>(data.data()));
}

HRGN YLPE_RegionFromDC(HWND window, HDC dc, COLORREF key, int tolerance)
{
    RECT client {};
    GetClientRect(window, &client);
    const LONG width = client.right, height = client.bottom;
    const BITMAPINFO description = { { sizeof(BITMAPINFOHEADER), width, -height, 1, 32, BI_RGB } };
    void* bits = nullptr;
    const HBITMAP copy = CreateDIBSection(dc, &description, DIB_RGB_COLORS, &bits, nullptr, 0);
    if (!copy)
        return nullptr;
    const HDC memory = CreateCompatibleDC(dc);
    SelectObject(memory, copy);
    BitBlt(memory, 0, 0, width, height, dc, 0, 0, SRCCOPY);
    DeleteDC(memory);

    std::vector<RECT> runs;
    for (LONG y = 0; y < height; y++) {
        const RGBQUAD* row = static_cast<RGBQUAD*>(bits) + y * width;
        for (LONG x = 0; x < width; x++) {
            const LONG first = x;
            while (x < width && !IsNear(row[x], key, tolerance))
                x++;
            if (x > first)
                runs.push_back({ first, y, x, y + 1 });
        }
    }
    DeleteObject(copy);
    return RegionOf(runs, { width, height });
}

void YLPE_RedrawBeneath(HWND window, const RECT& onScreen)
{
    for (; window; window = GetWindow(window, GW_HWNDNEXT)) {
        RECT part {};
        GetWindowRect(window, &part);
        if (!IsWindowVisible(window) || !IntersectRect(&part, &part, &onScreen))
            continue;
        ScreenToClientRect(window, &part);
        const UINT erases = window == engine.eventDialog ? RDW_ERASE : 0;
        RedrawWindow(
            window, &part, nullptr, RDW_INVALIDATE | RDW_FRAME | RDW_NOCHILDREN | RDW_UPDATENOW | erases);
        YLPE_RedrawBeneath(GetWindow(window, GW_CHILD), onScreen);
    }
}

void RenewBeneath(HWND window)
{
    if (!IsWindowVisible(window))
        return;
    RECT frame {};
    GetWindowRect(window, &frame);
    const bool hadMouse = GetCapture() == window, hadKeyboard = GetFocus() == window;
    ShowWindow(window, SW_HIDE);
    YLPE_RedrawBeneath(sharedEngine.simulatorWindow, frame);
    ShowWindow(window, SW_SHOWNA);
    if (hadKeyboard)
        SetFocus(window);
    if (hadMouse) // or dragging it would end with its first step
        SetCapture(window);
}

constexpr struct {
    FileFilter filter;
    const char *description, *patterns, *extension;
} filters[] = {
    { FileFilter::lessons, "Lesson files(*.lpn,*.xlp)", "*.lpn;*.xlp", "lpn" },
    { FileFilter::bitmaps, "Bitmap files(*.bmp,*.jpg)", "*.bmp;*.jpg;*.jpeg", "bmp" },
    { FileFilter::audio, "Audio files(*.wav;*.wma;*.mp3)", "*.wav;*.wma;*.mp3", "wav" },
    { FileFilter::video, "Video files(*.avi;*.mpg;*.wmv)", "*.avi;*.mpg;*.wmv", "avi" },
    { FileFilter::snapshots, "Snapshot files(*.snp)", "*.snp", "snp" },
    { FileFilter::executables, "Executable files(*.exe)", "*.exe", "exe" },
    { FileFilter::texts, "Text files(*.txt)", "*.txt", "txt" },
    { FileFilter::images, "Image files(*.bmp,*.jpg,*.gif)", "*.bmp;*.jpg;*.jpeg;*.gif;*.png", "bmp" },
    { FileFilter::animations, "Animation files(*.gif)", "*.gif", "gif" },
    { FileFilter::flash, "Flash files(*.swf)", "*.swf", "swf" },
    { FileFilter::powerPoint, "PowerPoint files(*.ppt)", "*.ppt", "ppt" },
    { FileFilter::printed, "PDF files(*.pdf)", "*.pdf", "pdf" },
    { FileFilter::layouts, "Layout files(*.cfg)", "*.cfg", "cfg" },
};

bool YLPE_BrowseFile(HWND owner, BrowseMode mode, FileFilter filter, std::string& path)
{
    const auto& chosen = *std::ranges::find(filters, filter, [](const auto& row) { return row.filter; });
    std::string list;
    for (const char* text : { chosen.description, chosen.patterns, "All files(*.*)", "*.*" })
        (list += text) += '\0';

    std::string folder = FolderOf(path);
    if (folder.empty() && filter == FileFilter::snapshots)
        folder = SimSettings.PATH_SNP; // where the instructor's lie
    if (folder.empty() && engine.lesson)
        folder = FolderOf(engine.lesson->fileName);
    if (folder.empty())
        folder = LessonFolder();
    char name[longestName + 1];
    SetText(name, mode == browseToSave ? NameOf(path) : "");

    OPENFILENAMEA request = { .lStructSize = sizeof request,
        .hwndOwner = owner,
        .lpstrFilter = list.c_str(),
        .nFilterIndex = 1,
        .lpstrFile = name,
        .nMaxFile = sizeof name,
        .lpstrInitialDir = folder.c_str(),
        .Flags = DWORD(OFN_HIDEREADONLY | OFN_NOCHANGEDIR | OFN_PATHMUSTEXIST
            | (mode == browseToSave ? OFN_OVERWRITEPROMPT : OFN_FILEMUSTEXIST)),
        .lpstrDefExt = chosen.extension };
    if (mode == browseToSave ? GetSaveFileNameA(&request) : GetOpenFileNameA(&request)) {
        path = name;
        return true;
    }
    if (CommDlgExtendedError() == FNERR_BUFFERTOOSMALL)
        YLPE_ErrorBox("The file's name is too long for a lesson");
    return false;
}
