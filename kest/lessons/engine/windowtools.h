// Small helpers for the lessons' dialogs and windows.
#pragma once

#include "kest/lessons/model/lesson.h"

// Asks a dialog to show its record again. Only the lessons' own code sends it.
constexpr UINT refreshMessage = 12340;

// A modal dialog gives its result, another one its window; 0 when it can't be made.
INT_PTR YLPE_LoadDialog(const char* name, HWND parent, DLGPROC procedure, void* parameter, bool isModal);

// Rectangles are client areas in lesson coordinates. The view scrolls to one that lies outside it.
void YLPE_PlaceWindow(HWND window, const LessonRect& rect, bool repaint);
void YLPE_CheckRectInView(const LessonRect& rect);
LessonRect YLPE_GetWindowRectInSim(HWND window);

bool YLPE_IsWindowShown(HWND window);
POINT YLPE_PointToSimClient(HWND window, LPARAM clientPoint);
POINT LessonPointOf(HWND window, LPARAM clientPoint); // the same, plus the view offset
RECT YLPE_RectClientToScreen(HWND window, RECT rect);
RECT ScreenRectOf(const LessonRect& rect);
LessonRect InView(LessonRect rect); // moved by the view offset: where a new event goes

HWND CockpitWindow(); // the top-level window around the simulator's
// Over the editor, which can't be moved away while an event's dialog is open. The dialog stays in front.
void BringCockpitBeforeEditor();

constexpr int okButton = 101; // of display windows, in all .res files
void YLPE_PlaceOkButton(HWND window, bool show);

// The region of all pixels in the client area that differ from the key colour by more than the tolerance. The
// caller owns it; null when it can't be made.
HRGN YLPE_RegionFromDC(HWND window, HDC dc, COLORREF key, int tolerance);
// Repaints a rectangle of the screen in the window, its siblings below it in z-order, and all their children.
void YLPE_RedrawBeneath(HWND window, const RECT& onScreen);
// Repaints what lies below a transparent window, where no panel paints as long as the window is shown.
void RenewBeneath(HWND window);

// The filters of the file dialog.
enum class FileFilter {
    lessons = 1,
    bitmaps,
    audio,
    video,
    snapshots,
    executables,
    texts = 9,
    images,
    animations = 12,
    flash,
    powerPoint = 15,
    printed,
    layouts,
};
enum BrowseMode { browseToSave, browseToOpen };
// The path says where to begin, and stays as it is when the user cancels.
bool YLPE_BrowseFile(HWND owner, BrowseMode mode, FileFilter filter, std::string& path);
