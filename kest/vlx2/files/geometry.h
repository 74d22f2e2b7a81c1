// The elements of shapes, whose children are the same in a font and in an object library.
#pragma once

#include "kest/vlx2/draw/shapes.h"
#include "kest/vlx2/files/document.h"

#include <optional>

// The end tag of either name closes an element that the other has opened.
struct VLXelementNames {
    std::string_view outline, filled = outline;

    bool Has(std::string_view name) const { return name == outline || name == filled; }
    std::string_view Of(const VLXStroke& shape) const { return shape.IsFilled() ? filled : outline; }
};

// Calls read(tag) for each child up to the element's end tag, or until read gives a fault. End tags named
// passedEnd are passed over.
template <typename Read>
int VLXreadChildren(
    XMLstream* stream, const VLXelementNames& names, Read read, const char* passedEnd = nullptr)
{
    for (XMLtag tag; XMLnextTag(stream, &tag);) {
        if (names.Has(tag.GetName()))
            return tag.IsEnd() ? xmlComplete : xmlReopened;
        if (tag.IsEnd() && passedEnd && tag.GetName() == passedEnd)
            continue;
        if (const int fault = tag.IsEnd() ? xmlMisplaced : read(tag))
            return fault;
    }
    return xmlEndOfFile;
}

// A child that must stand exactly once.
struct VLXpointChild {
    const char* name;
    VLXpoint* point;
    bool isRead = false;

    bool Awaits(const XMLtag& tag) const { return !isRead && tag.GetName() == name; }
    int Read(const XMLtag& tag);
};

// What a start tag says besides the pen's colour and style.
struct VLXshapeAttributes {
    explicit VLXshapeAttributes(const XMLtag& tag);
    int Check(int kind) const;
    void ApplyTo(VLXArcAngles& arc) const;

    double alpha, width, start, sweep;
};

// Each reads up to and with the end tag.
int VLXreadPoints(XMLstream* stream, const VLXelementNames& names, VLXpointChild first, VLXpointChild second);
int VLXreadRectangle(XMLstream* stream, const VLXelementNames& names, VLXRectangleShape* rectangle);
int VLXreadPolygon(XMLstream* stream, const VLXelementNames& names, VLXPolygonShape* polygon);

void VLXwritePoint(XMLstream* stream, const char* name, const VLXpoint& point);
void VLXwriteEllipse(XMLstream* stream, const VLXpoint& centre, const VLXpoint& radii);
void VLXwriteRectangle(XMLstream* stream, const VLXRectangleShape& rectangle);
void VLXwritePolygon(XMLstream* stream, const VLXPolygonShape& polygon);
XMLwriter& VLXwriteAngles(XMLwriter& tag, const VLXArcAngles& arc);
