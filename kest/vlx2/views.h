// Views: named drawing surfaces in windows. Each frame selects one, draws, and ends with VLXdrawView.
#pragma once

#include "kest/vlx2/backend.h"

constexpr double vlxKeepScale = -998;

// By name; 0 when there is no such view, or it can't be.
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
void VLXgetScale(double* x, double* y); // with the view's own
const VLXpoint& VLXscalePair(); // without it
double VLXviewWidthUnits();
double VLXviewHeightUnits();
void VLXsetViewWidthUnits(double width);
void VLXsetViewHeightUnits(double height);
void VLXsetViewUnits(double width, double height);

// Where the origin lies. Push and pop keep it, up to 15 levels deep.
void VLXtranslate(double x, double y);
void VLXtranslatePoint(const VLXpoint& point);
void VLXgetTranslation(VLXpoint* point);
void VLXresetTranslation();
void VLXpushViewParams();
void VLXpopViewParams();

void VLXfreeViews();
const VLXbackEndTable& VLXcurrentTable(); // of the view selected last
bool VLXroundsToPixels(); // coordinates, before they go to the back end
int& VLXclipDepth(); // regions open in the current view
