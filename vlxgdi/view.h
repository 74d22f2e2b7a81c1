// A view: an off-screen surface on which a frame is drawn before it goes to its window in one piece.
#pragma once

#include <array>
#include <string>
#include <windows.h>

constexpr int penCount = 255;

struct DrawingLevel {
    double x = 0, y = 0; // translation, pixels
    double luminance = 1;
};

struct View {
    std::string name;
    HWND window = nullptr;
    HDC surface = nullptr;
    HBITMAP bitmap = nullptr;
    HGDIOBJ previousBitmap = nullptr;
    SIZE surfaceSize {};

    int x = 0, y = 0; // in the window, in view units
    int width = 0, height = 0; // at scale 1
    double scaleX = 1, scaleY = 1;
    double angle = 0; // of the picture in the window, degrees
    double luminance = 1;
    char antiAlias = 1; // only other back ends can

    std::array<COLORREF, penCount> pens {};
    int registeredPens = 0;
    int pen = 0;
    double penAlpha = 1, lineWidth = 1;
    HPEN penHandle = nullptr;
    HBRUSH brushHandle = nullptr;

    std::array<DrawingLevel, 16> levels {}; // the first is in force, behind it those pushed
    int pushedLevels = 0;
};

extern View* currentView;

void VGDIregisterDefaultPens(View& view);
void SelectPen(View& view); // in its colour, dimmed
void FreePen(View& view);
void FillSurface(View& view, const RECT& rect);
