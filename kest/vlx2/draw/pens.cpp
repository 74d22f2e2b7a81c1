#include "kest/vlx2/draw/pens.h"

#include "kest/vlx2/views.h"

#include <utility>

static int currentPen; // the number selected last, in whichever view

static bool IsChannel(const std::string& name, int value)
{
    if (value > 255) {
        VLXmessage("VLXcreatePen: You have attempted to modify a pen, that has a " + name
            + " value of greater than 255.");
    }
    return value <= 255;
}

void VLXcreatePen(int pen, int red, int green, int blue)
{
    if (!VLXgetViewMode()) {
        VLXmessage("VLXcreatePen: Called without an active view.");
        return;
    }
    const bool isRed = IsChannel("red", red), isGreen = IsChannel("green", green),
               isBlue = IsChannel("blue", blue);
    if (isRed && isGreen && isBlue)
        VLXcall(VLXcurrentTable().createPen, pen, red, green, blue);
}

COLORREF VLXgetPenColor(int pen)
{
    const auto get = VLXcurrentTable().getPenColor;
    return get ? get(pen) : COLORREF(-1);
}

int VLXregisterPen(BYTE red, BYTE green, BYTE blue)
{
    const auto add = VLXcurrentTable().registerPen;
    return add ? add(red, green, blue) : -1;
}

int VLXpenColor(int pen)
{
    VLXcall(VLXcurrentTable().penColor, pen);
    return std::exchange(currentPen, pen);
}

int VLXgetCurrentPen() { return currentPen; }

void VLXpenAlpha(double alpha) { VLXcall(VLXcurrentTable().penAlpha, alpha); }

double VLXsetLineWidth(double width) { return VLXcall(VLXcurrentTable().setLineWidth, width); }

double VLXsetLineWidthScaled(double width)
{
    return VLXcall(VLXcurrentTable().setLineWidthScaled, width, VLXscalePair().x, VLXscalePair().y);
}

double VLXgetLineWidth() { return VLXcall(VLXcurrentTable().getLineWidth); }

double VLXgetLineWidthScaled()
{
    return VLXcall(VLXcurrentTable().getLineWidthScaled, VLXscalePair().x, VLXscalePair().y);
}

int VLXregisterLineStyle(const char* pattern)
{
    const auto add = VLXcurrentTable().registerLineStyle;
    return add ? add(pattern) : -1;
}

const char* VLXgetLineStyle(int style) { return VLXcall(VLXcurrentTable().getLineStyle, style); }

void VLXsetLineStyle(int style, const char* pattern)
{
    VLXcall(VLXcurrentTable().setLineStyle, style, pattern);
}
