#include "kest/generic/include/within.h"
#include "kest/vlx2/draw/inside.h"
#include "kest/vlx2/draw/pens.h"
#include "kest/vlx2/views.h"

#include <algorithm>
#include <cmath>

static bool isCulling = true;

void VLXsetClipTest(bool on) { isCulling = on; }

// The view and a margin of so many pixels round it, in drawing units from the present origin.
static VLXrect Surroundings(double pixels)
{
    const VLXbackEndTable& table = VLXcurrentTable();
    const VLXpoint unit = VLXpixelsPerUnit(), origin = VLXcall(table.getTranslation);
    const VLXpoint size { VLXviewWidth() * VLXcall(table.viewScaleX),
        VLXviewHeight() * VLXcall(table.viewScaleY) };
    const VLXpoint corners[] = {
        { (-pixels - origin.x) / unit.x, (-pixels - origin.y) / unit.y },
        { (size.x + pixels - origin.x) / unit.x, (size.y + pixels - origin.y) / unit.y },
    };
    return VLXboundsOf(corners, 2);
}

// Strokes are wider than their lines, and rounding moves them by up to a pixel.
static VLXrect Reach() { return Surroundings(std::max(VLXgetLineWidth(), 0.0) / 2 + 1); }

void VLXgetClipBounds(VLXrect* bounds) { *bounds = Surroundings(0); }

static bool Overlap(double a1, double a2, double b1, double b2)
{
    return std::min(a1, a2) <= std::max(b1, b2) && std::min(b1, b2) <= std::max(a1, a2);
}

bool VLXrectVisible(const VLXrect& shape, const VLXrect& bounds)
{
    return Overlap(shape.x1, shape.x2, bounds.x1, bounds.x2)
        && Overlap(shape.y1, shape.y2, bounds.y1, bounds.y2);
}

bool VLXisCulled(const VLXrect& shape) { return isCulling && !VLXrectVisible(shape, Reach()); }

namespace {

// The piece of a segment that is left, as parts of its length.
struct Share {
    double first = 0, last = 1;

    bool KeepBetween(double lowest, double highest, double start, double way)
    {
        if (way == 0)
            return start >= lowest && start <= highest;
        const double toLowest = (lowest - start) / way, toHighest = (highest - start) / way;
        first = std::max(first, std::min(toLowest, toHighest));
        last = std::min(last, std::max(toLowest, toHighest));
        return first <= last;
    }
};

}

bool VLXclipSegment(VLXsegment* segment, const VLXrect& bounds)
{
    const VLXpoint start = segment->start, end = segment->end, way = end - start;
    if (VLXrectHolds(bounds, start) && VLXrectHolds(bounds, end))
        return true;
    Share share;
    if (!std::isfinite(way.x + way.y) || !share.KeepBetween(bounds.x1, bounds.x2, start.x, way.x)
        || !share.KeepBetween(bounds.y1, bounds.y2, start.y, way.y))
        return false;
    if (share.first == share.last && (way.x == 0 || way.y == 0))
        return false; // it only touches an edge with its tip

    auto at = [&](double part) -> VLXpoint {
        const VLXpoint point = start + way * part;
        return { Within(point.x, bounds.x1, bounds.x2), Within(point.y, bounds.y1, bounds.y2) };
    };
    *segment = { at(share.first), VLXrectHolds(bounds, end) ? end : at(share.last) };
    return true;
}

bool VLXsegmentVisible(VLXsegment* segment)
{
    VLXrect view;
    VLXgetClipBounds(&view);
    return VLXclipSegment(segment, view);
}

// A line that was cut at the view's edge would take another way through the pixels, and its dashes would
// begin elsewhere. So it is cut only far outside, where numbers grow too large.
bool VLXisCulled(VLXsegment* segment)
{
    constexpr double farAway = 100'000; // pixels
    if (!isCulling)
        return false;
    VLXsegment visible = *segment;
    return !VLXclipSegment(&visible, Reach()) || !VLXclipSegment(segment, Surroundings(farAway));
}
