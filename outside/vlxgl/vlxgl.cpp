// Start and stop, and the calls that take effect at once also while a list is recorded.
#include "outside/vlxgl/vlxgl.h"

static HMODULE gdiLibrary;
VLXbackEndTable gdi;
VLXpoint units { 1, 1 };

// The GDI back end lies beside this one.
static bool Start(HINSTANCE self)
{
    char own[4096];
    const std::string path(own, GetModuleFileNameA(self, own, sizeof own));
    gdiLibrary = LoadLibraryA((path.substr(0, path.find_last_of("\\/") + 1) + "vlxgdi.dll").c_str());
    if (gdiLibrary)
        gdi = VLXexportsOf(gdiLibrary, "VGDI");
    return gdiLibrary;
}

EXPORTED int LibraryMain(HINSTANCE self, DWORD reason)
{
    if (reason == DLL_PROCESS_DETACH && gdiLibrary)
        FreeLibrary(gdiLibrary);
    return reason != DLL_PROCESS_ATTACH || Start(self);
}

int VGLoglTest(HINSTANCE, HWND) { return 1; }
void VGLsetPixelFormat(int format) { gdi.setPixelFormat(format); }

void VGLinst(HINSTANCE instance)
{
    ForgetGlyphs(); // the front end numbers its fonts anew
    gdi.inst(instance);
}

int VGLcreateView(HWND window, const char* name, int x, int y, int width, int height)
{
    units = { 1, 1 };
    return gdi.createView(window, name, x, y, width, height);
}

int VGLsetView(const char* name, double scaleX, double scaleY)
{
    units = { 1, 1 };
    return gdi.setView(name, scaleX, scaleY);
}

int VGLsetViewInit(const char* name, double scaleX, double scaleY)
{
    units = { 1, 1 };
    return gdi.setViewInit(name, scaleX, scaleY);
}

void VGLscaleTranslation(double x, double y)
{
    units = units * VLXpoint { x, y };
    gdi.scaleTranslation(x, y);
}

int VGLaddView(const char* name) { return gdi.addView(name); }
void VGLdestroyView(const char* name) { gdi.destroyView(name); }

int VGLmodifyView(const char* name, HWND window, int x, int y, double scaleX, double scaleY)
{
    return gdi.modifyView(name, window, x, y, scaleX, scaleY);
}

void VGLmoveView(double x, double y) { gdi.moveView(x, y); }
void VGLrotateView(const char* name, double angle) { gdi.rotateView(name, angle); }

int VGLsetViewInternal(const char* name, char* previous, int size)
{
    return gdi.setViewInternal(name, previous, size);
}

int VGLsetViewLum(const char* name, double luminance) { return gdi.setViewLum(name, luminance); }
void VGLcloseViewInit() { gdi.closeViewInit(); }
void VGLdrawView() { gdi.drawView(); }
int VGLviewWidth() { return gdi.viewWidth(); }
int VGLviewHeight() { return gdi.viewHeight(); }
double VGLviewScaleX() { return gdi.viewScaleX(); }
double VGLviewScaleY() { return gdi.viewScaleY(); }
VLXpoint VGLgetTranslation() { return gdi.getTranslation(); }

void VGLcreatePen(int pen, int red, int green, int blue) { gdi.createPen(pen, red, green, blue); }
int VGLregisterPen(int red, int green, int blue) { return gdi.registerPen(red, green, blue); }
COLORREF VGLgetPenColor(int pen) { return gdi.getPenColor(pen); }
double VGLgetLineWidth() { return gdi.getLineWidth(); }
double VGLgetLineWidthScaled(double x, double y) { return gdi.getLineWidthScaled(x, y); }
int VGLregisterLineStyle(const char* style) { return gdi.registerLineStyle(style); }
const char* VGLgetLineStyle(int index) { return gdi.getLineStyle(index); }
void VGLsetLineStyle(int index, const char* style) { gdi.setLineStyle(index, style); }

int VGLaddBitmap(const char* name) { return gdi.addBitmap(name); }

int VGLloadBitmap(const char* name, const char* file, double maxWidth, double maxHeight)
{
    return gdi.loadBitmap(name, file, maxWidth, maxHeight);
}

void VGLwxClearMap() { gdi.wxClearMap(); }
void VGLwxClearMapInView(const char* view) { gdi.wxClearMapInView(view); }

void VGLwxAddScan(double angle, double beamWidth, const BYTE* samples)
{
    gdi.wxAddScan(angle, beamWidth, samples);
}

void VGLwxAddScanToView(const char* view, double angle, double beamWidth, const BYTE* samples)
{
    gdi.wxAddScanToView(view, angle, beamWidth, samples);
}
