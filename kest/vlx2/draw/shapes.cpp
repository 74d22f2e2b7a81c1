#include "kest/vlx2/draw/shapes.h"

#include "kest/vlx2/draw/pens.h"

void VLXStroke::ApplyWidth() const
{
    if (penWidth > 0)
        VLXsetLineWidth(penWidth);
    if (penWidthScaled > 0)
        VLXsetLineWidthScaled(penWidthScaled);
}

void VLXPolygonShape::SetLastVertex(const VLXpoint& point)
{
    if (!vertices.IsEmpty())
        vertices.SetAt(vertices.GetTailPosition(), point);
}
