// Drawing objects: shapes and texts that keep their geometry, their pen and a transform of their own.
#pragma once

#include "kest/vlx2/draw/shapes.h"

#include <optional>
#include <string>

class VLXObjectLibrary;
struct XMLstream;

// A copy of an object has the same shape and pen, but begins without a transform.
class VLXTransform {
public:
    VLXTransform() = default;
    VLXTransform(const VLXTransform&) { }
    VLXTransform& operator=(const VLXTransform&);

    void Move(const VLXpoint& offset) { position = position + offset; }
    void Rotate(double turn) { angle = VLXwithinHalfTurn(angle + turn); }
    void Scale(double factor) { Scale(factor, factor); }
    void Scale(double x, double y) { scale = scale * VLXpoint { x, y }; }

protected:
    VLXpoint position, scale { 1, 1 };
    double angle = 0;
};

class VLXObject : public VLXStroke, public VLXTransform {
public:
    virtual ~VLXObject() = default;
    virtual VLXObject* Clone() const { return new VLXObject(*this); }
    virtual void Translate(const VLXpoint&) { } // the geometry, not the position
    virtual void Release() { }
    virtual VLXrect GetBounds() const { return {}; } // of the geometry, without the transform

    // The order of turning, moving and scaling depends on the kind and the overload. The pen stays selected.
    void Draw(const VLXpoint& offset) const;
    void Draw(const VLXpoint& offset, double turn) const;
    void Draw(const VLXpoint& offset, double turn, double factor) const
    {
        Draw(offset, turn, factor, factor);
    }
    void Draw(const VLXpoint& offset, double turn, double factorX, double factorY) const;
    void ApplyPen() const;
    virtual bool IsOnLine(const VLXpoint&) const { return false; }

    int GetKind() const { return kind; }
    int GetColorIndex() const { return colorIndex; }
    int GetVectorIndex() const { return vectorIndex; }
    bool IsRotatable() const { return rotatable; }
    void SetKind(int given) { kind = given >= vlxNoKind && given <= vlxChord ? given : kind; }
    void SetColorIndex(int pen) { colorIndex = pen; } // -1 keeps the current pen
    void SetVectorIndex(int style) { vectorIndex = style; } // solid when negative
    void SetRotatable(bool on) { rotatable = on; } // whether the axes of a curve turn with it

    // These give an XMLresult. Reading begins behind the start tag.
    virtual int ReadElement(XMLstream*) { return -1; }
    virtual int WriteElement(const VLXObjectLibrary*, XMLstream*) { return -1; }

protected:
    // What the caller has given, joined with the object's own transform.
    struct Placement {
        enum { moved, turned, scaled } form;
        VLXpoint offset, position, scale;
        double angle;

        VLXpoint TurnedFirst(const VLXpoint& point) const
        {
            return (VLXrotated(point, angle) + position) * scale + offset;
        }
        VLXpoint TurnedLast(const VLXpoint& point) const
        {
            return VLXrotated((point + position) * scale, angle) + offset;
        }
    };
    virtual void DrawShape(const Placement&) const { }
    void DrawSides(const VLXpoint* points, int count, bool isClosed) const;

private:
    int kind = vlxNoKind, colorIndex = -1, vectorIndex = 0;
    bool rotatable = true;
};

class VLXLine : public VLXObject, public VLXLineShape {
public:
    VLXLine() { SetKind(vlxLine); }
    VLXLine* Clone() const override { return new VLXLine(*this); }
    void Translate(const VLXpoint& offset) override;
    VLXrect GetBounds() const override;
    bool IsOnLine(const VLXpoint& point) const override; // closer than 2 units
    int ReadElement(XMLstream* stream) override;
    int WriteElement(const VLXObjectLibrary* library, XMLstream* stream) override;

private:
    void DrawShape(const Placement& place) const override;
};

class VLXRectangle : public VLXObject, public VLXRectangleShape {
public:
    VLXRectangle() { SetKind(vlxRectangle); }
    VLXRectangle* Clone() const override { return new VLXRectangle(*this); }
    void Translate(const VLXpoint& offset) override { rect = rect + offset; }
    VLXrect GetBounds() const override { return Normalized(); }
    int ReadElement(XMLstream* stream) override;
    int WriteElement(const VLXObjectLibrary* library, XMLstream* stream) override;

private:
    void DrawShape(const Placement& place) const override;
};

class VLXPolygon : public VLXObject, public VLXPolygonShape {
public:
    VLXPolygon() { SetKind(vlxPolygon); }
    VLXPolygon* Clone() const override { return new VLXPolygon(*this); }
    void Translate(const VLXpoint& offset) override;
    VLXrect GetBounds() const override;
    void Release() override { ClearVertices(); }
    int ReadElement(XMLstream* stream) override;
    int WriteElement(const VLXObjectLibrary* library, XMLstream* stream) override;

    // A vertex is found by its value; where there is none, these give the origin.
    VLXpoint GetFirstVertex() const { return vertices.GetHead(); }
    VLXpoint GetNextVertex(const VLXpoint& vertex) const { return vertices.GetAfter(vertex); }
    void RemoveVertex(const VLXpoint& vertex) { vertices.RemoveAt(vertices.Find(vertex)); }
    void ScaleVertices(double x, double y);
    void RotateVertices(double turn);
    void Reset(); // empty, open, solid and thin; the scaled width and the transform stay

private:
    void DrawShape(const Placement& place) const override;
};

class VLXEllipse : public VLXObject {
public:
    VLXEllipse() { SetKind(vlxEllipse); }
    VLXEllipse* Clone() const override { return new VLXEllipse(*this); }
    void Translate(const VLXpoint& offset) override { center = center + offset; }
    VLXrect GetBounds() const override; // of the whole ellipse, also for a piece of it
    int ReadElement(XMLstream* stream) override;
    int WriteElement(const VLXObjectLibrary* library, XMLstream* stream) override;

    VLXpoint GetCenter() const { return center; }
    VLXpoint GetRadius() const { return radius; }
    void SetCenter(const VLXpoint& point) { center = point; }
    void SetRadius(const VLXpoint& radii) { radius = radii; }

protected:
    virtual void DrawCurve(const VLXpoint& centre, const VLXpoint& radii, double rotation) const;

    VLXpoint center, radius;

private:
    void DrawShape(const Placement& place) const override;
};

// A pie when it is filled.
class VLXArc : public VLXEllipse, public VLXArcAngles {
public:
    VLXArc() { SetKind(vlxArc); }
    VLXArc* Clone() const override { return new VLXArc(*this); }

private:
    void DrawCurve(const VLXpoint& centre, const VLXpoint& radii, double rotation) const override;
};

class VLXChord : public VLXEllipse, public VLXArcAngles {
public:
    VLXChord() { SetKind(vlxChord); }
    VLXChord* Clone() const override { return new VLXChord(*this); }

private:
    void DrawCurve(const VLXpoint& centre, const VLXpoint& radii, double rotation) const override;
};

// Scaling moves its anchor; the glyphs keep their size. Its font stays the current one after drawing.
class VLXText : public VLXObject {
public:
    VLXText() { SetKind(vlxText); }
    VLXText* Clone() const override { return new VLXText(*this); }
    void Translate(const VLXpoint& offset) override { anchor = anchor + offset; }
    VLXrect GetBounds() const override;
    void Release() override { string.reset(); }
    int ReadElement(XMLstream* stream) override;
    int WriteElement(const VLXObjectLibrary* library, XMLstream* stream) override;
    void CopyFrom(const VLXText& other); // with its transform

    VLXpoint GetAnchor() const { return anchor; }
    const char* GetString() const { return string ? string->c_str() : nullptr; }
    int GetVertAlign() const { return vertAlign; }
    int GetLatAlign() const { return latAlign; }
    double GetTextAngle() const { return textAngle; }
    int GetSize() const { return sizeClass; }
    int GetFont() const { return fontIndex; }
    bool IsVertical() const { return vertical; }
    bool IsAlternate() const { return alternate; }

    void SetAnchor(const VLXpoint& point) { anchor = point; }
    void SetString(const char* text) { string = text ? text : ""; }
    void SetVertAlign(int given) { vertAlign = given >= 0 && given <= 2 ? given : vertAlign; }
    void SetLatAlign(int given) { latAlign = given >= 0 && given <= 2 ? given : latAlign; }
    void SetTextAngle(double given) { textAngle = VLXwithinHalfTurn(given); }
    void SetSize(int given) { sizeClass = given; }
    void SetFont(int index) { fontIndex = index; } // -1 for the current one
    void SetVertical(bool on) { vertical = on; }
    void SetAlternate(bool on) { alternate = on; }
    // Checks nothing.
    void SetAll(const VLXpoint& point, int font, int pen, int size, double turn, int lateralAlignment,
        int verticalAlignment, bool isVertical, const char* text, bool isAlternate);

private:
    void DrawShape(const Placement& place) const override;

    // No text until one is set; a copy of no text is an empty one.
    struct String : std::optional<std::string> {
        String() = default;
        String(const String& other)
            : optional(other.value_or(""))
        {
        }
        String& operator=(const String& other)
        {
            emplace(other.value_or(""));
            return *this;
        }
        using optional::operator=;
    };

    VLXpoint anchor;
    String string;
    int vertAlign = 0, latAlign = 0, sizeClass = 0, fontIndex = -1;
    double textAngle = 0;
    bool vertical = false, alternate = false;
};
