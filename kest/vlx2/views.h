// Views: named drawing surfaces in windows. Each frame selects one, draws, and ends with VLXdrawView.
#pragma once

#include "kest/vlx2/backend.h"

#include <array>
#include <list>

struct VLXview {
    std::string name;
    int mode = 0;
    VLXbackEndTable backEnd {}; // of its mode when it was made
    int clipDepth = 0; // open regions
    std::array<VLXpoint, vlxViewLevels> translations {};
    size_t translationDepth = 0;
};

// By name; 0 when there is no such view, or it can't be made.
int VLXcreateView(HWND window, const char* name, int x, int y, int width, int height, int mode);
void VLXdestroyView(const char* name);
int VLXmodifyView(const char* name, HWND window, int x, int y, double scaleX, double scaleY);
int VLXrotateView(const char* name, double angle);
int VLXsetViewLum(const char* name, double luminance);
int VLXsetView(const char* name, double scaleX = vlxKeepScale, double scaleY = vlxKeepScale);
int VLXsetViewInit(const char* name, double scaleX, double scaleY);
int VLXsetViewInternal(const char* name, char* previous, int size);

// On the current view.
void VLXdrawView();
void VLXclearView();
void VLXcloseViewInit();
int VLXviewWidth(); // pixels
int VLXviewHeight();
void VLXviewLum(double luminance);
void VLXsetAntiAlias(char on);
void VLXmoveView(double x, double y); // from the next VLXsetView on
int VLXgetViewMode();

// Drawing units: every coordinate is multiplied by the scale. VLXsetView resets it to 1.
void VLXsetScale(double x, double y);
void VLXgetScale(double* x, double* y); // multiplied by the view's own
VLXpoint VLXpixelsPerUnit(); // the same
const VLXpoint& VLXscalePair(); // without the view's own
double VLXviewWidthUnits();
double VLXviewHeightUnits();
void VLXgetViewRect(VLXrect* rect);
void VLXsetViewWidthUnits(double width);
void VLXsetViewHeightUnits(double height);
void VLXsetViewUnits(double width, double height);

// Where the origin lies; each translation replaces the last. Push saves it and pop restores it.
void VLXtranslate(double x, double y);
void VLXtranslatePoint(const VLXpoint& point);
void VLXgetTranslation(VLXpoint* point);
void VLXresetTranslation();
void VLXpushViewParams();
void VLXpopViewParams();

// The registry of views. None of these calls the back end.
const std::list<VLXview>& VLXviews(); // the newest first
VLXview* VLXcurrentView();
VLXview* VLXfindView(const char* name);
VLXview* VLXnewView(const char* name, int mode); // or the one of that name, whatever its mode; else null
void VLXinitViewRecord(VLXview* view);
void VLXselectView(VLXview* view);
void VLXremoveView(const char* name);
void VLXfreeViews();

const VLXbackEndTable& VLXcurrentTable(); // of the view selected last, even when that is gone
bool VLXroundsToPixels(); // coordinates, before they go to the back end
inline int VLXtrue() { return 1; }
