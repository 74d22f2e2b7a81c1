#include "kest/vlx2/files/geometry.h"
#include "kest/vlx2/text/font.h"

// By VLXkind
constexpr VLXelementNames elements[] = {
    {},
    { "FONTLINE" },
    { "FONTRECTANGLE", "FONTFILLED_RECTANGLE" },
    { "FONTPOLYGON", "FONTFILLED_POLYGON" },
    { "FONTELLIPSE", "FONTFILLED_ELLIPSE" },
    { "FONTARC", "FONTFILLED_ARC" },
};

int VLXFont::Load(const char* fileName)
{
    Clear();
    XMLstream stream;
    XMLtag tag;
    const int fault = XMLopenDocument(fileName, &stream, &tag);
    return fault ? fault : ReadFont(&stream);
}

// Unknown elements are passed over, and the end tag may be missing.
int VLXFont::ReadFont(XMLstream* stream)
{
    for (XMLtag tag; XMLnextTag(stream, &tag) && !(tag.IsEnd() && tag.GetName() == "FONT");) {
        int fault = xmlComplete;
        if (tag.GetName() == "FONT")
            fault = ReadFontTag(tag);
        else if (tag.GetName() == "CHARACTER" && !tag.IsEnd())
            fault = ReadCharacterElement(tag, stream);
        if (fault)
            return fault;
    }
    return xmlComplete;
}

int VLXFont::ReadFontTag(const XMLtag& tag)
{
    if (tag.Find("NAME"))
        SetName(tag.Text("NAME"));
    constexpr double missing = -1; // -1 in a file means the same
    const double width = tag.Real("WIDTH", missing), height = tag.Real("HEIGHT", missing),
                 space = tag.Real("SPACE", missing);
    if (width == missing || height == missing || space == missing)
        return xmlFailed;
    design = { width, height, space };
    version = tag.Int("VERSION", 1);
    release = tag.Int("RELEASE", 0);
    return xmlComplete;
}

int VLXFont::ReadCharacterElement(const XMLtag& tag, XMLstream* stream)
{
    if (tag.GetAttributeCount() < 1 || tag.GetAttributeCount() > 2)
        return xmlMissingAttribute;
    if (!tag.HasOnly({ "VALUE", "WIDTH" }))
        return xmlExtraAttribute;
    const int code = tag.Int("VALUE", 0);
    if (IsCode(code))
        glyphs[code].width = tag.Real("WIDTH", -1);
    return ReadCharacter(stream, code);
}

int VLXFont::ReadCharacter(XMLstream* stream, int code)
{
    if (!IsCode(code))
        return xmlBadValue;
    return VLXreadChildren(stream, { "CHARACTER" }, [&](const XMLtag& tag) {
        return tag.GetName() == "FONT" ? xmlReopened : ReadPrimitive(tag, stream, code);
    });
}

static VLXFontPrimitive* NewPrimitive(int kind, const VLXshapeAttributes& attributes, bool isClosed)
{
    if (kind == vlxLine)
        return new VLXFontLine;
    if (kind == vlxRectangle)
        return new VLXFontRectangle;
    if (kind == vlxEllipse)
        return new VLXFontEllipse;
    if (kind == vlxPolygon) {
        auto* polygon = new VLXFontPolygon;
        polygon->SetClosed(isClosed);
        return polygon;
    }
    auto* arc = new VLXFontArc;
    attributes.ApplyTo(*arc);
    return arc;
}

int VLXFont::ReadPrimitive(const XMLtag& tag, XMLstream* stream, int code)
{
    int kind = vlxLine;
    while (kind <= vlxArc && !elements[kind].Has(tag.GetName()))
        kind++;
    if (kind > vlxArc)
        return xmlMisplaced;
    const bool isFilled = tag.GetName() != elements[kind].outline;
    XMLchoices choices(tag);
    const bool isClosed = isFilled || (kind == vlxPolygon && choices.Flag("CLOSED", false));
    const VLXshapeAttributes attributes(tag);
    if (const int fault = choices.HasFault() ? xmlBadValue : attributes.Check(kind))
        return fault;

    VLXFontPrimitive* primitive = NewPrimitive(kind, attributes, isClosed);
    primitive->SetPenWidthOfVersion(version, attributes.width);
    primitive->SetPenAlpha(attributes.alpha);
    primitive->SetFilled(isFilled);
    AddPrimitive(primitive, code);
    return primitive->Read(stream);
}

int VLXFontLine::Read(XMLstream* stream)
{
    return VLXreadPoints(stream, elements[vlxLine], { "VERTEX", &start }, { "VERTEX", &end });
}

int VLXFontRectangle::Read(XMLstream* stream)
{
    return VLXreadRectangle(stream, elements[vlxRectangle], this);
}

int VLXFontPolygon::Read(XMLstream* stream) { return VLXreadPolygon(stream, elements[vlxPolygon], this); }

int VLXFontEllipse::Read(XMLstream* stream)
{
    return VLXreadPoints(stream, elements[vlxEllipse], { "VERTEX", &centre }, { "RADIUS", &radii });
}

int VLXFontArc::Read(XMLstream* stream)
{
    return VLXreadPoints(stream, elements[vlxArc], { "VERTEX", &centre }, { "RADIUS", &radii });
}

int VLXFont::Save(const char* fileName) const
{
    XMLstream stream = XMLnewDocument("FONT", "fnt.dtd");
    const int result = WriteFont(&stream, nullptr);
    return XMLsaveDocument(fileName, stream, result);
}

int VLXFont::WriteFont(XMLstream* stream, const char* index) const
{
    if (!stream)
        return xmlFailed;
    XMLwriter tag(stream, "FONT");
    tag.Int("VERSION", version).Int("RELEASE", release).Text("NAME", name);
    if (index && *index)
        tag.Text("INDEX", index);
    tag.Real("WIDTH", design.width).Real("HEIGHT", design.height).Real("SPACE", design.space).Start();
    for (int code = 1; IsCode(code); code++) {
        if (const int fault = WriteCharacter(stream, code, glyphs[code].width))
            return fault;
    }
    tag.End();
    return xmlComplete;
}

int VLXFont::WriteCharacter(XMLstream* stream, int code, double glyphWidth) const
{
    if (!stream || !IsCode(code))
        return xmlFailed;
    if (glyphs[code].primitives.IsEmpty())
        return xmlComplete;
    XMLwriter tag(stream, "CHARACTER");
    tag.Int("VALUE", code);
    if (glyphWidth > 0)
        tag.Real("WIDTH", glyphWidth);
    tag.Start();
    for (const VLXFontPrimitive* primitive : glyphs[code].primitives)
        primitive->Write(*this, stream);
    tag.End();
    return xmlComplete;
}

// The callback adds the attributes of its kind, starts the tag, and writes the children.
template <typename Content>
static int WriteElement(
    const VLXFontPrimitive& primitive, int kind, const VLXFont& font, XMLstream* stream, Content content)
{
    if (!stream)
        return xmlFailed;
    XMLwriter tag(stream, elements[kind].Of(primitive));
    if (primitive.GetPenAlpha() >= 0)
        tag.Real("PENALPHA", primitive.GetPenAlpha());
    if (const double width = primitive.GetPenWidthOfVersion(font.GetVersion()); width > 0)
        tag.Real("PENWIDTH", width);
    content(tag);
    tag.End();
    return xmlComplete;
}

int VLXFontLine::Write(const VLXFont& font, XMLstream* stream) const
{
    return WriteElement(*this, vlxLine, font, stream, [&](XMLwriter& tag) {
        tag.Start();
        VLXwritePoint(stream, "VERTEX", start);
        VLXwritePoint(stream, "VERTEX", end);
    });
}

int VLXFontRectangle::Write(const VLXFont& font, XMLstream* stream) const
{
    return WriteElement(*this, vlxRectangle, font, stream, [&](XMLwriter& tag) {
        tag.Start();
        VLXwriteRectangle(stream, *this);
    });
}

int VLXFontPolygon::Write(const VLXFont& font, XMLstream* stream) const
{
    return WriteElement(*this, vlxPolygon, font, stream, [&](XMLwriter& tag) {
        if (!IsFilled())
            tag.Flag("CLOSED", closed);
        tag.Start();
        VLXwritePolygon(stream, *this);
    });
}

int VLXFontEllipse::Write(const VLXFont& font, XMLstream* stream) const
{
    return WriteElement(*this, vlxEllipse, font, stream, [&](XMLwriter& tag) {
        tag.Start();
        VLXwriteEllipse(stream, centre, radii);
    });
}

int VLXFontArc::Write(const VLXFont& font, XMLstream* stream) const
{
    return WriteElement(*this, vlxArc, font, stream, [&](XMLwriter& tag) {
        VLXwriteAngles(tag, *this).Start();
        VLXwriteEllipse(stream, centre, radii);
    });
}
