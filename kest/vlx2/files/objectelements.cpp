// An OBJECT element, and the twelve elements of its drawing objects.
#include "kest/vlx2/files/geometry.h"
#include "kest/vlx2/files/libraryfile.h"
#include "kest/vlx2/text/font.h"

#include <memory>

// By VLXkind
constexpr VLXelementNames elements[] = {
    {},
    { "LINE" },
    { "RECTANGLE", "FILLED_RECTANGLE" },
    { "POLYGON", "FILLED_POLYGON" },
    { "ELLIPSE", "FILLED_ELLIPSE" },
    { "ARC", "FILLED_ARC" },
    { "TEXT" },
    { "CHORD", "FILLED_CHORD" },
};
constexpr std::string_view verticalAlignments[] = { "TOP", "CENTER", "BOTTOM" };
constexpr std::string_view lateralAlignments[] = { "LEFT", "CENTER", "RIGHT" };
constexpr std::string_view standardFont = "F0"; // needs no entry in the font table

using Object = std::unique_ptr<VLXObject>;

template <typename Curve> static Object NewCurve(const VLXshapeAttributes& attributes)
{
    auto curve = std::make_unique<Curve>();
    attributes.ApplyTo(*curve);
    return curve;
}

static Object NewPolygon(bool isClosed)
{
    auto polygon = std::make_unique<VLXPolygon>();
    polygon->Reset();
    polygon->SetClosed(isClosed);
    return polygon;
}

static Object NewText(const XMLtag& tag, XMLchoices& choices, const VLXObjectLibrary& library)
{
    auto text = std::make_unique<VLXText>();
    if (const std::string font = tag.Text("FONT"); !font.empty())
        text->SetFont(font == standardFont ? 0 : library.FontRefToIndex(font));
    text->SetTextAngle(tag.Real("ANGLE", 0));
    text->SetVertAlign(choices.Keyword("VERT_ALIGN", verticalAlignments, vlxTop));
    text->SetLatAlign(choices.Keyword("LAT_ALIGN", lateralAlignments, vlxLeft));
    text->SetSize(choices.Keyword("SIZE", vlxSizeNames, vlxSizeM));
    text->SetVertical(choices.Flag("VERTICAL", false));
    text->SetAlternate(choices.Flag("ALTERNATE", false));
    return text;
}

static int ReadDrawingObject(
    VLXCommandList& list, const XMLtag& tag, const VLXObjectLibrary& library, XMLstream* stream)
{
    int kind = vlxLine;
    while (kind <= vlxChord && !elements[kind].Has(tag.GetName()))
        kind++;
    const bool isFilled = kind <= vlxChord && tag.GetName() != elements[kind].outline;
    const VLXshapeAttributes attributes(tag);
    XMLchoices choices(tag);
    Object object;
    switch (kind) {
    case vlxLine:
        object = std::make_unique<VLXLine>();
        break;
    case vlxRectangle:
        object = std::make_unique<VLXRectangle>();
        break;
    case vlxPolygon:
        object = NewPolygon(isFilled || choices.Flag("CLOSED", false));
        break;
    case vlxEllipse:
        object = std::make_unique<VLXEllipse>();
        break;
    case vlxArc:
        object = NewCurve<VLXArc>(attributes);
        break;
    case vlxChord:
        object = NewCurve<VLXChord>(attributes);
        break;
    case vlxText:
        object = NewText(tag, choices, library);
        break;
    default:
        return xmlMisplaced;
    }
    object->SetRotatable(choices.Flag("ROTATABLE", true));
    if (choices.HasFault())
        return xmlBadValue;
    if (const int fault = kind == vlxText && !tag.Find("SIZE") ? xmlMissingAttribute : attributes.Check(kind))
        return fault;

    const std::string color = tag.Text("COLOR"), vector = kind == vlxText ? "" : tag.Text("VECTOR");
    object->SetColorIndex(color.empty() ? -1 : library.ColorRefToPen(color));
    object->SetVectorIndex(isFilled ? 0 : vector.empty() ? -1 : library.VectorRefToStyle(vector));
    object->SetPenWidthOfVersion(library.GetVersion(), attributes.width);
    object->SetPenAlpha(attributes.alpha);
    object->SetFilled(isFilled);
    list.AddCommand(object.release());
    return list.Last()->ReadElement(stream);
}

int VLXreadObject(VLXCommandList* object, const VLXObjectLibrary* library, XMLstream* stream)
{
    const int result = VLXreadChildren(stream, { "OBJECT" }, [&](const XMLtag& tag) {
        return tag.GetName() == "GROUP" ? xmlReopened : ReadDrawingObject(*object, tag, *library, stream);
    });
    if (result == xmlComplete)
        object->Record();
    return result;
}

int VLXLine::ReadElement(XMLstream* stream)
{
    return VLXreadPoints(stream, elements[vlxLine], { "VERTEX", &start }, { "VERTEX", &end });
}

int VLXRectangle::ReadElement(XMLstream* stream)
{
    return VLXreadRectangle(stream, elements[vlxRectangle], this);
}

int VLXPolygon::ReadElement(XMLstream* stream) { return VLXreadPolygon(stream, elements[vlxPolygon], this); }

int VLXEllipse::ReadElement(XMLstream* stream)
{
    return VLXreadPoints(stream, elements[GetKind()], { "VERTEX", &center }, { "RADIUS", &radius });
}

int VLXText::ReadElement(XMLstream* stream)
{
    VLXpointChild vertex { "VERTEX", &anchor };
    bool hasString = false;
    auto readChild = [&](const XMLtag& tag) -> int {
        if (tag.GetName() != "STRING")
            return vertex.Read(tag);
        char text[xmlBufferSize];
        if (XMLpeekTag(stream, text, sizeof text) < 0)
            return xmlEndOfFile;
        SetString(text);
        hasString = true;
        return xmlComplete;
    };
    const int result = VLXreadChildren(stream, elements[vlxText], readChild, "STRING");
    return result == xmlComplete && !(vertex.isRead && hasString) ? xmlMissingChild : result;
}

int VLXwriteObject(const VLXCommandList* object, const VLXObjectLibrary* library, XMLstream* stream)
{
    const bool isOnlyReplayed = object->IsRecorded() && object->Objects().IsEmpty();
    if (!library || !stream || isOnlyReplayed)
        return xmlFailed;
    XMLwriter tag(stream, "OBJECT");
    tag.Text("NAME", object->GetName()).Start();
    int result = xmlComplete;
    for (VLXObject* command : object->Objects())
        result = result ? result : command->WriteElement(library, stream);
    tag.End();
    return result;
}

namespace {

// Each kind has its own order of these attributes.
struct Element : XMLwriter {
    Element(const VLXObject& object, const VLXObjectLibrary& library, XMLstream* stream)
        : XMLwriter(stream, elements[object.GetKind()].Of(object))
        , object(object)
        , library(library)
    {
    }

    Element& Color()
    {
        if (object.GetColorIndex() != -1 && library.PenToColorRef(&reference, object.GetColorIndex()))
            Text("COLOR", reference);
        return *this;
    }

    Element& Vector()
    {
        const bool isOutline = !object.IsFilled() || object.GetKind() == vlxLine;
        if (isOutline && object.GetVectorIndex() != -1
            && library.StyleToVectorRef(&reference, object.GetVectorIndex()))
            Text("VECTOR", reference);
        return *this;
    }

    Element& Font(int index)
    {
        if (index != -1)
            Text("FONT", *library.IndexToFontRef(&reference, index) || index != 0 ? reference : standardFont);
        return *this;
    }

    Element& Pen()
    {
        if (object.GetPenAlpha() > 0)
            Real("PENALPHA", object.GetPenAlpha());
        if (const double width = object.GetPenWidthOfVersion(library.GetVersion()); width > 0)
            Real("PENWIDTH", width);
        Flag("ROTATABLE", object.IsRotatable());
        return *this;
    }

    const VLXObject& object;
    const VLXObjectLibrary& library;
    std::string reference;
};

}

// The callback adds the attributes, starts the tag, and writes the children.
template <typename Content>
static int Write(const VLXObject& object, const VLXObjectLibrary* library, XMLstream* stream, Content content)
{
    if (!library || !stream)
        return xmlFailed;
    Element element(object, *library, stream);
    content(element);
    element.End();
    return xmlComplete;
}

int VLXLine::WriteElement(const VLXObjectLibrary* library, XMLstream* stream)
{
    return Write(*this, library, stream, [&](Element& element) {
        element.Vector().Color().Pen().Start();
        VLXwritePoint(stream, "VERTEX", start);
        VLXwritePoint(stream, "VERTEX", end);
    });
}

int VLXRectangle::WriteElement(const VLXObjectLibrary* library, XMLstream* stream)
{
    return Write(*this, library, stream, [&](Element& element) {
        Normalize();
        element.Color().Pen().Vector().Start();
        VLXwriteRectangle(stream, *this);
    });
}

int VLXPolygon::WriteElement(const VLXObjectLibrary* library, XMLstream* stream)
{
    return Write(*this, library, stream, [&](Element& element) {
        element.Color().Pen();
        if (!IsFilled())
            element.Vector().Flag("CLOSED", closed);
        element.Start();
        VLXwritePolygon(stream, *this);
    });
}

int VLXEllipse::WriteElement(const VLXObjectLibrary* library, XMLstream* stream)
{
    return Write(*this, library, stream, [&](Element& element) {
        element.Color().Pen();
        if (const auto* angles = dynamic_cast<const VLXArcAngles*>(this))
            VLXwriteAngles(element, *angles);
        element.Vector().Start();
        VLXwriteEllipse(stream, center, radius);
    });
}

static std::string_view WordOf(int value, std::span<const std::string_view> words, int otherwise)
{
    return words[size_t(value) < words.size() ? value : otherwise];
}

int VLXText::WriteElement(const VLXObjectLibrary* library, XMLstream* stream)
{
    if (!string)
        return xmlFailed;
    return Write(*this, library, stream, [&](Element& element) {
        element.Color().Font(fontIndex).Pen().Real("ANGLE", textAngle);
        element.Text("VERT_ALIGN", WordOf(vertAlign, verticalAlignments, vlxTop));
        element.Text("LAT_ALIGN", WordOf(latAlign, lateralAlignments, vlxLeft));
        element.Text("SIZE", WordOf(sizeClass, vlxSizeNames, vlxSizeM));
        element.Flag("VERTICAL", vertical).Flag("ALTERNATE", alternate).Start();
        VLXwritePoint(stream, "VERTEX", anchor);

        XMLwriter(stream, "STRING").Start();
        stream->text += *string;
        stream->isSpoiled |= string->size() >= xmlBufferSize || string->find('<') != string->npos;
        XMLwriter(stream, "STRING").End();
    });
}
