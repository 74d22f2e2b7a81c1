// A vector font: for each character the primitives of its glyph, designed round the centre of its cell.
#pragma once

#include "kest/vlx2/draw/shapes.h"

#include <array>
#include <string>
#include <string_view>

class VLXFont;
class XMLtag;
struct XMLstream;

enum VLXsizeClass {
    vlxSizeXXS,
    vlxSizeXS,
    vlxSizeS,
    vlxSizeM,
    vlxSizeL,
    vlxSizeXL,
    vlxSizeXXL,
    vlxSizeCount
};
constexpr std::string_view vlxSizeNames[] = { "XXS", "XS", "S", "M", "L", "XL", "XXL" };
constexpr bool VLXisSizeClass(int sizeClass) { return sizeClass >= 0 && sizeClass < vlxSizeCount; }

// Which side of a text lies at its position; files/objectelements.cpp has the words in this order. A font
// takes the vertical one first, VLXtext the horizontal one.
enum VLXhorizontal : int { vlxLeft, vlxCentre, vlxRight };
enum VLXvertical : int { vlxTop, vlxMiddle, vlxBottom };

// How far a text of that extent begins before its position.
constexpr double VLXalignmentShift(int alignment, double extent)
{
    return alignment == vlxCentre ? extent / 2 : alignment == vlxRight ? extent : 0;
}

class VLXFontPrimitive : public VLXStroke {
public:
    virtual ~VLXFontPrimitive() = default;

    int GetKind() const { return kind; }
    void SetKind(int given) { kind = given >= vlxNoKind && given <= vlxArc ? given : kind; }

    // Scaled, turned, then moved. The axes of an ellipse or an arc stay upright. The line width stays set.
    void Draw(const VLXpoint& offset, double angle, double scaleX, double scaleY) const;
    void Draw(const VLXpoint& offset, double angle = 0, double scale = 1) const
    {
        Draw(offset, angle, scale, scale);
    }
    void ApplyPen() const { ApplyWidth(); }
    virtual void Release() { }

    virtual int Read(XMLstream*) { return -1; } // what follows its start tag
    virtual int Write(const VLXFont&, XMLstream*) const { return -1; }

protected:
    struct Placement {
        VLXpoint offset, scale;
        double angle;
        VLXpoint operator()(const VLXpoint& point) const { return VLXrotated(point * scale, angle) + offset; }
    };
    virtual void DrawShape(const Placement&) const { }

private:
    int kind = vlxNoKind;
};

class VLXFontLine : public VLXFontPrimitive, public VLXLineShape {
public:
    VLXFontLine() { SetKind(vlxLine); }
    int Read(XMLstream* stream) override;
    int Write(const VLXFont& font, XMLstream* stream) const override;

private:
    void DrawShape(const Placement& place) const override;
};

class VLXFontRectangle : public VLXFontPrimitive, public VLXRectangleShape {
public:
    VLXFontRectangle() { SetKind(vlxRectangle); }
    int Read(XMLstream* stream) override;
    int Write(const VLXFont& font, XMLstream* stream) const override;

private:
    void DrawShape(const Placement& place) const override;
};

class VLXFontPolygon : public VLXFontPrimitive, public VLXPolygonShape {
public:
    VLXFontPolygon() { SetKind(vlxPolygon); }
    void Release() override { ClearVertices(); }
    int Read(XMLstream* stream) override;
    int Write(const VLXFont& font, XMLstream* stream) const override;

private:
    void DrawShape(const Placement& place) const override;
};

class VLXFontEllipse : public VLXFontPrimitive {
public:
    VLXFontEllipse() { SetKind(vlxEllipse); }
    VLXpoint GetCentre() const { return centre; }
    VLXpoint GetRadii() const { return radii; }
    void SetCentre(const VLXpoint& point) { centre = point; }
    void SetRadii(const VLXpoint& given) { radii = given; }
    int Read(XMLstream* stream) override;
    int Write(const VLXFont& font, XMLstream* stream) const override;

protected:
    VLXpoint centre, radii;

private:
    void DrawShape(const Placement& place) const override;
};

// A pie when it is filled.
class VLXFontArc : public VLXFontEllipse, public VLXArcAngles {
public:
    VLXFontArc() { SetKind(vlxArc); }
    int Read(XMLstream* stream) override;
    int Write(const VLXFont& font, XMLstream* stream) const override;

private:
    void DrawShape(const Placement& place) const override;
};

// With a size class that doesn't exist nothing is drawn or changed, and all measures are 0.
class VLXFont {
public:
    VLXFont() = default;
    VLXFont(const VLXFont&) = delete;
    VLXFont& operator=(const VLXFont&) = delete;
    ~VLXFont() { Clear(); }

    const std::string& GetName() const { return name; }
    void SetName(std::string_view text) { name = text.substr(0, 256); }
    int GetVersion() const { return version; }
    int GetRelease() const { return release; }

    double GetWidth(int sizeClass) const { return SizeOf(sizeClass).width; }
    double GetHeight(int sizeClass) const { return SizeOf(sizeClass).height; }
    double GetSpace(int sizeClass) const { return SizeOf(sizeClass).space; }
    void GetSize(int sizeClass, double* width, double* height, double* space) const;
    int SetSize(int sizeClass, double width, double height, double space);
    void SetDefaultSize(double width, double height, double space) { design = { width, height, space }; }

    void AddPrimitive(VLXFontPrimitive* primitive, int code); // takes it over, if the code is 1 to 255
    const VLXList<VLXFontPrimitive*>& GetGlyph(unsigned char code) const { return glyphs[code].primitives; }
    void ClearGlyph(int code);
    void Clear(); // name, version and sizes stay

    double StringWidth(int sizeClass, const char* text) const;
    // One space larger than the text on every side; relative to the position, and never turned.
    VLXrect TextBox(int sizeClass, VLXvertical vertical, VLXhorizontal horizontal, const char* text) const;

    // Glyphs for which the current font has a call list are replayed from that.
    void Draw(const VLXpoint& position, int sizeClass, double angle, VLXvertical vertical,
        VLXhorizontal horizontal, const char* text) const;
    void DrawVertical(const VLXpoint& position, int sizeClass, double angle, VLXvertical vertical,
        VLXhorizontal horizontal, const char* text) const;
    [[gnu::format(printf, 7, 8)]] void Drawf(const VLXpoint& position, int sizeClass, double angle,
        VLXvertical vertical, VLXhorizontal horizontal, const char* format, ...) const;
    [[gnu::format(printf, 7, 8)]] void DrawVerticalf(const VLXpoint& position, int sizeClass, double angle,
        VLXvertical vertical, VLXhorizontal horizontal, const char* format, ...) const;

    // These give an XMLresult. What was read before a fault stays.
    int Load(const char* fileName);
    int Save(const char* fileName) const;
    int ReadFont(XMLstream* stream);
    int WriteFont(XMLstream* stream, const char* index) const;
    int ReadCharacter(XMLstream* stream, int code);
    int WriteCharacter(XMLstream* stream, int code, double glyphWidth) const;

private:
    struct Size {
        double width = 12, height = 18, space = 4;
    };
    struct Glyph {
        VLXList<VLXFontPrimitive*> primitives;
        double width = -1; // in design units; if not above 0, the size class's width counts
    };

    static bool IsCode(int code) { return code >= 1 && code <= 255; }
    Size SizeOf(int sizeClass) const;
    double Advance(const Size& size, char character) const;
    void DrawGlyph(char character, const VLXpoint& centre, double angle, const Size& size) const;
    int ReadFontTag(const XMLtag& tag);
    int ReadCharacterElement(const XMLtag& tag, XMLstream* stream);
    int ReadPrimitive(const XMLtag& tag, XMLstream* stream, int code);

    int version = 1, release = 0;
    std::string name;
    Size design;
    std::array<Size, vlxSizeCount> sizes;
    std::array<Glyph, 256> glyphs;
};
