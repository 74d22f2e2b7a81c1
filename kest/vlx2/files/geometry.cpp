#include "kest/vlx2/files/geometry.h"

constexpr double noAngle = -999, noSize = -1;

// Only the first letters of the two names count.
static int ReadPoint(const XMLtag& tag, VLXpoint* point)
{
    const char first = tag.GetAttributeName(0)[0], second = tag.GetAttributeName(1)[0];
    if (tag.GetAttributeCount() == 0)
        return xmlMissingAttribute;
    if (tag.GetAttributeCount() > 2 || (first != 'X' && first != 'Y') || (second != 'X' && second != 'Y'))
        return xmlExtraAttribute;
    if (first == second)
        return xmlMissingAttribute;
    *point = { tag.GetAttributeDouble(first == 'X' ? 0 : 1), tag.GetAttributeDouble(first == 'X' ? 1 : 0) };
    return xmlComplete;
}

static int ReadSize(const XMLtag& tag, std::optional<VLXpoint>* size)
{
    if (tag.GetAttributeCount() > 2)
        return xmlExtraAttribute;
    *size = { tag.Real("WIDTH", noSize), tag.Real("HEIGHT", noSize) };
    return (*size)->x == noSize || (*size)->y == noSize ? xmlMissingAttribute : xmlComplete;
}

int VLXpointChild::Read(const XMLtag& tag)
{
    if (!Awaits(tag))
        return xmlMisplaced;
    isRead = true;
    return ReadPoint(tag, point);
}

VLXshapeAttributes::VLXshapeAttributes(const XMLtag& tag)
    : alpha(tag.Real("PENALPHA", -1))
    , width(tag.Real("PENWIDTH", -1))
    , start(tag.Real("STARTANGLE", noAngle))
    , sweep(tag.Real("SWEEPANGLE", noAngle))
{
}

int VLXshapeAttributes::Check(int kind) const
{
    if ((kind == vlxArc || kind == vlxChord) && (start == noAngle || sweep == noAngle))
        return xmlMissingAttribute;
    return alpha > 1 ? xmlBadAlpha : xmlComplete;
}

void VLXshapeAttributes::ApplyTo(VLXArcAngles& arc) const
{
    arc.SetStartAngle(start);
    arc.SetSweepAngle(sweep);
}

int VLXreadPoints(XMLstream* stream, const VLXelementNames& names, VLXpointChild first, VLXpointChild second)
{
    const int result = VLXreadChildren(
        stream, names, [&](const XMLtag& tag) { return (first.Awaits(tag) ? first : second).Read(tag); });
    return result == xmlComplete && !(first.isRead && second.isRead) ? xmlMissingChild : result;
}

int VLXreadRectangle(XMLstream* stream, const VLXelementNames& names, VLXRectangleShape* rectangle)
{
    VLXpoint corner = rectangle->GetCorner1();
    VLXpointChild vertex { "VERTEX", &corner };
    std::optional<VLXpoint> size;
    const int result = VLXreadChildren(stream, names, [&](const XMLtag& tag) {
        return tag.GetName() == "SIZE" && !size ? ReadSize(tag, &size) : vertex.Read(tag);
    });
    rectangle->SetCorner1(corner);
    if (result != xmlComplete && result != xmlEndOfFile)
        return result;
    if (!vertex.isRead || !size)
        return xmlMissingChild; // even where the file has ended
    rectangle->SetCorner2(corner + *size);
    rectangle->Normalize();
    return result;
}

int VLXreadPolygon(XMLstream* stream, const VLXelementNames& names, VLXPolygonShape* polygon)
{
    const int before = polygon->GetVertexCount();
    const int result = VLXreadChildren(stream, names, [&](const XMLtag& tag) {
        VLXpoint vertex;
        const int fault = VLXpointChild { "VERTEX", &vertex }.Read(tag);
        if (!fault)
            polygon->AddVertex(vertex);
        return fault;
    });
    return result == xmlComplete && polygon->GetVertexCount() - before < 2 ? xmlMissingChild : result;
}

void VLXwritePoint(XMLstream* stream, const char* name, const VLXpoint& point)
{
    XMLwriter(stream, name).Real("X", point.x).Real("Y", point.y).Empty();
}

void VLXwriteEllipse(XMLstream* stream, const VLXpoint& centre, const VLXpoint& radii)
{
    VLXwritePoint(stream, "VERTEX", centre);
    VLXwritePoint(stream, "RADIUS", radii);
}

void VLXwriteRectangle(XMLstream* stream, const VLXRectangleShape& rectangle)
{
    VLXRectangleShape ordered = rectangle;
    ordered.Normalize();
    VLXwritePoint(stream, "VERTEX", ordered.GetCorner1());
    XMLwriter(stream, "SIZE").Real("WIDTH", ordered.GetWidth()).Real("HEIGHT", ordered.GetHeight()).Empty();
}

void VLXwritePolygon(XMLstream* stream, const VLXPolygonShape& polygon)
{
    stream->isSpoiled |= polygon.GetVertexCount() < 2;
    for (const VLXpoint& vertex : polygon.GetVertexList())
        VLXwritePoint(stream, "VERTEX", vertex);
}

XMLwriter& VLXwriteAngles(XMLwriter& tag, const VLXArcAngles& arc)
{
    return tag.Real("STARTANGLE", arc.GetStartAngle()).Real("SWEEPANGLE", arc.GetSweepAngle());
}
