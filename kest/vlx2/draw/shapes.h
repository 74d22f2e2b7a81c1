// What the primitives of a glyph and the drawing objects have in common: their geometry and their stroke.
#pragma once

#include "kest/vlx2/draw/geometry.h"
#include "kest/vlx2/list.h"

#include <cmath>
#include <vector>

// The tables of elements in files/ have this order, and fonts take the kinds up to vlxArc.
enum VLXkind { vlxNoKind, vlxLine, vlxRectangle, vlxPolygon, vlxEllipse, vlxArc, vlxText, vlxChord };

// A width or an alpha of -1 isn't set. The alpha is kept for the files; nothing draws with it.
class VLXStroke {
public:
    double GetPenWidth() const { return penWidth; } // pixels
    double GetPenWidthScaled() const { return penWidthScaled; } // drawing units
    double GetPenAlpha() const { return penAlpha; }
    bool IsFilled() const { return filled; }
    void SetPenWidth(double width) { penWidth = width; }
    void SetPenWidthScaled(double width) { penWidthScaled = width; }
    void SetPenAlpha(double alpha) { penAlpha = alpha > 1 ? penAlpha : alpha; }
    void SetFilled(bool on) { filled = on; }

    // The width in a file is in pixels up to version 1, and scaled from then on.
    double GetPenWidthOfVersion(int version) const { return version > 1 ? penWidthScaled : penWidth; }
    void SetPenWidthOfVersion(int version, double width)
    {
        (version > 1 ? penWidthScaled : penWidth) = width;
    }

protected:
    void ApplyWidth() const;

private:
    double penWidth = -1, penWidthScaled = -1, penAlpha = -1;
    bool filled = false;
};

class VLXLineShape {
public:
    VLXpoint GetStart() const { return start; }
    VLXpoint GetEnd() const { return end; }
    void SetStart(const VLXpoint& point) { start = point; }
    void SetEnd(const VLXpoint& point) { end = point; }

protected:
    VLXpoint start, end;
};

class VLXRectangleShape {
public:
    VLXpoint GetCorner1() const { return { rect.x1, rect.y1 }; }
    VLXpoint GetCorner2() const { return { rect.x2, rect.y2 }; }
    double GetX1() const { return rect.x1; }
    double GetY1() const { return rect.y1; }
    double GetX2() const { return rect.x2; }
    double GetY2() const { return rect.y2; }
    double GetWidth() const { return std::abs(rect.x2 - rect.x1); }
    double GetHeight() const { return std::abs(rect.y2 - rect.y1); }
    void SetCorner1(const VLXpoint& point) { rect = { point.x, point.y, rect.x2, rect.y2 }; }
    void SetCorner2(const VLXpoint& point) { rect = { rect.x1, rect.y1, point.x, point.y }; }
    void SetX1(double x) { rect.x1 = x; }
    void SetY1(double y) { rect.y1 = y; }
    void SetX2(double x) { rect.x2 = x; }
    void SetY2(double y) { rect.y2 = y; }
    void Normalize() { rect = Normalized(); } // the first corner becomes the upper left one

protected:
    VLXrect Normalized() const { return VLXboundsOf(VLXcornersOf(rect).data(), 4); }

    VLXrect rect;
};

class VLXPolygonShape {
public:
    void AddVertex(const VLXpoint& point) { vertices.AddTail(point); }
    void SetLastVertex(const VLXpoint& point);
    void ClearVertices() { vertices.RemoveAll(); }
    int GetVertexCount() const { return vertices.GetCount(); }
    VLXList<VLXpoint>& GetVertexList() { return vertices; }
    const VLXList<VLXpoint>& GetVertexList() const { return vertices; }
    bool IsClosed() const { return closed; }
    void SetClosed(bool on) { closed = on; }

protected:
    // Good until the next call, of any polygon.
    template <typename Place> std::vector<VLXpoint>& PlacedVertices(Place place) const
    {
        scratch.clear();
        for (const VLXpoint& vertex : vertices)
            scratch.push_back(place(vertex));
        return scratch;
    }

    VLXList<VLXpoint> vertices;
    bool closed = false;

private:
    static inline std::vector<VLXpoint> scratch;
};

// A sweep keeps its sign, and one of a whole turn becomes 0.
class VLXArcAngles {
public:
    double GetStartAngle() const { return startAngle; }
    double GetSweepAngle() const { return sweepAngle; }
    void SetStartAngle(double given) { startAngle = VLXwithinOneTurn(given); }
    void SetSweepAngle(double given) { sweepAngle = std::fmod(given, 360); }

protected:
    double startAngle = 0, sweepAngle = 0;
};
