#include "kest/vlx2/instruments/compassrose.h"

#include "kest/components/nav/angles.h"
#include "kest/vlx2/draw/inside.h"
#include "kest/vlx2/draw/pens.h"
#include "kest/vlx2/text/stroketext.h"

#include <string>

namespace {

struct Style {
    bool indentsShortTicks; // by half a long tick
    int labelStep; // tens of degrees
    enum { letters, plain, twoDigits, northIs36 } text;
    enum { atTickEnd, belowTick, widelyOverTickEnd, outsideRim } place;
};

constexpr Style styles[] = {
    { false, 3, Style::twoDigits, Style::atTickEnd }, // for a number that isn't 1 to 7
    { false, 3, Style::letters, Style::atTickEnd },
    { false, 1, Style::twoDigits, Style::belowTick },
    { false, 3, Style::plain, Style::atTickEnd },
    { true, 3, Style::twoDigits, Style::widelyOverTickEnd },
    { true, 3, Style::northIs36, Style::outsideRim },
    { true, 1, Style::northIs36, Style::outsideRim },
    { true, 3, Style::plain, Style::atTickEnd },
};

struct Painter {
    const VLXcompassRoseSpec& rose;
    const Style& style;

    // An angle of 90 is the top of the rose; a smaller one lies to the left.
    VLXpoint Inside(double angle, double depth) const
    {
        return VLXpoint { rose.centreX, rose.centreY }
        - VLXpoint { Cos(angle), Sin(angle) } * (rose.radius - depth);
    }

    void DrawTick(double angle, bool isLong) const
    {
        const double indent = !isLong && style.indentsShortTicks ? rose.longTick / 2 : 0;
        const VLXpoint from = Inside(angle, indent),
                       to = Inside(angle, indent + (isLong ? rose.longTick : rose.shortTick));
        VLXline(from.x, from.y, to.x, to.y);
    }

    std::string TextOf(int tens) const
    {
        if (style.text == Style::letters && tens >= 0 && tens < 36 && tens % 9 == 0)
            return { "NESW"[tens / 9] };
        if (style.text == Style::northIs36 && tens == 0)
            return "36";
        const std::string number = std::to_string(tens).substr(0, 2);
        return style.text == Style::twoDigits && number.size() == 1 ? '0' + number : number;
    }

    double LabelDepth() const
    {
        switch (style.place) {
        case Style::belowTick:
            return rose.longTick * 1.4;
        case Style::widelyOverTickEnd:
            return rose.longTick - (VLXcharHeight(rose.textSize) + 5);
        case Style::outsideRim:
            return -(VLXcharHeight(rose.textSize) + 10);
        default:
            return rose.longTick;
        }
    }

    void DrawLabel(int tens, double angle) const
    {
        const double usualSpacing = VLXcharSpacingFactor();
        if (style.place == Style::widelyOverTickEnd)
            VLXsetCharSpacing(1);
        const std::string text = TextOf(tens);
        const double halfWidth
            = VLXcharWidth(rose.textSize) * (text.size() == 2 ? 1 + VLXcharSpacingFactor() / 2 : 0.5);
        const VLXpoint corner
            = Inside(angle, LabelDepth()) + VLXpoint { -Sin(angle), Cos(angle) } * halfWidth;
        VLXstrokeTextAt(corner, rose.textSize, 90 - angle, text.c_str());
        VLXsetCharSpacing(usualSpacing);
    }
};

}

static bool hasLabels = true;

void VLXsetCompassRoseLabels(bool on) { hasLabels = on; }

static int NextTens(int tens) { return tens == 35 || tens == INT32_MAX ? 0 : tens + 1; }

void VLXcompassRose(const VLXcompassRoseSpec& rose, double heading)
{
    const Painter painter { rose, styles[size_t(rose.style) < std::size(styles) ? rose.style : 0] };
    VLXpenColor(rose.pen);

    // The first tick lies at the arc's left end or up to a step beyond it; tens labels the next long tick.
    const double half = rose.arcWidth / 2.0, left = NormalizeCourse(NormalizeCourse(heading) - half);
    int tens = ToInt32(left * 0.1);
    double beyond = left - 10.0 * tens;
    bool isLong = beyond <= 5;
    if (!isLong)
        beyond -= 5;
    else if (beyond > 0)
        tens = NextTens(tens);

    for (int step = 0; step <= rose.arcWidth / 5 && step < vlxMostPieces; step++, isLong = !isLong) {
        const double angle = 90 - half + 5 * step - beyond;
        const bool isShown = angle >= 90 - half && angle <= 90 + half;
        if (isShown && isLong && hasLabels && tens % painter.style.labelStep == 0)
            painter.DrawLabel(tens, angle);
        if (isShown)
            painter.DrawTick(angle, isLong);
        if (isShown == isLong)
            tens = NextTens(tens);
    }
}
