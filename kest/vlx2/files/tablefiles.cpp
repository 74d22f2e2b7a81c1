#include "kest/vlx2/files/geometry.h"
#include "kest/vlx2/files/libraryfile.h"
#include "kest/vlx2/text/text.h"

#include <algorithm>

static int ReadColor(VLXObjectLibrary* library, const XMLtag& tag)
{
    if (tag.GetName() != "COLOR")
        return xmlMisplaced;
    if (tag.GetAttributeCount() < 5)
        return xmlMissingAttribute;
    if (!tag.HasOnly({ "INDEX", "NAME", "RED", "GREEN", "BLUE", "ALPHA" }))
        return xmlExtraAttribute;
    VLXColorEntry entry {
        .name = tag.Text("NAME"), .index = tag.Text("INDEX"), .alpha = tag.Real("ALPHA", 1)
    };
    const int channels[] = { tag.Int("RED", -1), tag.Int("GREEN", -1), tag.Int("BLUE", -1) };
    if (std::ranges::count(channels, -1) || entry.name.empty() || entry.index.empty())
        return xmlMissingAttribute;
    if (std::ranges::min(channels) < 0 || std::ranges::max(channels) > 255)
        return xmlBadChannel;
    if (entry.alpha < 0 || entry.alpha > 1)
        return xmlBadAlpha;
    entry.red = channels[0];
    entry.green = channels[1];
    entry.blue = channels[2];
    library->AddColor(entry);
    return xmlComplete;
}

int VLXreadColorTable(VLXObjectLibrary* library, XMLstream* stream)
{
    return VLXreadChildren(
        stream, { "COLORTABLE" }, [&](const XMLtag& tag) { return ReadColor(library, tag); });
}

// Unlike the colour table, the other two pass over every end tag but their own.
template <typename Read> static int ReadEntries(XMLstream* stream, std::string_view table, Read read)
{
    for (XMLtag tag; XMLnextTag(stream, &tag);) {
        if (tag.GetName() == table)
            return tag.IsEnd() ? xmlComplete : xmlReopened;
        if (const int fault = tag.IsEnd() ? xmlComplete : read(tag))
            return fault;
    }
    return xmlEndOfFile;
}

static int ReadVector(VLXObjectLibrary* library, const XMLtag& tag)
{
    if (tag.GetName() != "VECTOR")
        return xmlMisplaced;
    if (tag.GetAttributeCount() < 3)
        return xmlMissingAttribute;
    if (tag.GetAttributeCount() > 3 || !tag.HasOnly({ "INDEX", "NAME", "STIPPLE" }))
        return xmlExtraAttribute;
    const VLXVectorEntry entry { tag.Text("NAME"), tag.Text("INDEX"), tag.Text("STIPPLE") };
    if (entry.name.empty() || entry.index.empty() || entry.stipple.empty())
        return xmlMissingAttribute;
    library->AddVector(entry);
    return xmlComplete;
}

int VLXreadVectorTable(VLXObjectLibrary* library, XMLstream* stream)
{
    return ReadEntries(stream, "VECTORTABLE", [&](const XMLtag& tag) { return ReadVector(library, tag); });
}

// A font for which there is no room keeps its entry, with the index -1.
static int ReadFont(VLXObjectLibrary* library, const XMLtag& tag, int* fontIndex)
{
    if (!tag.HasOnly({ "FILENAME", "INDEX" }))
        return xmlExtraAttribute;
    VLXFontEntry entry { .index = tag.Text("INDEX"), .fileName = tag.Text("FILENAME") };
    if (entry.index.empty() || entry.fileName.empty())
        return xmlMissingAttribute;
    *fontIndex = entry.fontIndex = VLXloadFont(entry.fileName.c_str());
    if (const VLXFont* font = VLXgetFont(entry.fontIndex))
        entry.name = font->GetName();
    library->fonts.AddTail(entry);
    return xmlComplete;
}

// The size's text only has to begin with the name of a class.
static int ReadFontSize(const XMLtag& tag, int fontIndex)
{
    if (!tag.HasOnly({ "SIZE", "WIDTH", "HEIGHT", "SPACE" }))
        return xmlExtraAttribute;
    const std::string size = tag.Text("SIZE");
    const auto named
        = std::ranges::find_if(vlxSizeNames, [&](std::string_view name) { return size.starts_with(name); });
    const double width = tag.Real("WIDTH", -1), height = tag.Real("HEIGHT", -1),
                 space = tag.Real("SPACE", -1);
    if (width != -1 && height != -1 && space != -1)
        VLXsetFontSize(fontIndex, int(named - vlxSizeNames), width, height, space);
    return xmlComplete;
}

int VLXreadFontTable(VLXObjectLibrary* library, XMLstream* stream)
{
    int fontIndex = 0; // of the font that the next sizes belong to
    return ReadEntries(stream, "FONTTABLE", [&](const XMLtag& tag) {
        if (tag.GetName() == "FONT")
            return ReadFont(library, tag, &fontIndex);
        return tag.GetName() == "FONTSIZE" ? ReadFontSize(tag, fontIndex) : xmlMisplaced;
    });
}

int VLXwriteColorTable(const VLXObjectLibrary* library, XMLstream* stream)
{
    if (!stream)
        return xmlFailed;
    XMLwriter(stream, "COLORTABLE").Start();
    for (const VLXColorEntry& entry : library->colors) {
        XMLwriter tag(stream, "COLOR");
        tag.Required("INDEX", entry.index).Required("NAME", entry.name);
        tag.Int("RED", entry.red).Int("GREEN", entry.green).Int("BLUE", entry.blue);
        tag.Real("ALPHA", entry.alpha).Empty();
        stream->isSpoiled |= entry.alpha < 0 || entry.alpha > 1;
    }
    XMLwriter(stream, "COLORTABLE").End();
    return xmlComplete;
}

int VLXwriteVectorTable(const VLXObjectLibrary* library, XMLstream* stream)
{
    if (!stream)
        return xmlFailed;
    XMLwriter(stream, "VECTORTABLE").Start();
    for (const VLXVectorEntry& entry : library->vectors) {
        XMLwriter tag(stream, "VECTOR");
        tag.Required("INDEX", entry.index)
            .Required("NAME", entry.name)
            .Required("STIPPLE", entry.stipple)
            .Empty();
    }
    XMLwriter(stream, "VECTORTABLE").End();
    return xmlComplete;
}

int VLXwriteFontTable(VLXObjectLibrary* library, XMLstream* stream)
{
    if (library->fonts.IsEmpty())
        return xmlComplete;
    if (!stream)
        return xmlFailed;
    library->NumberFonts();
    XMLwriter(stream, "FONTTABLE").Start();
    for (const VLXFontEntry& entry : library->fonts) {
        XMLwriter(stream, "FONT").Required("FILENAME", entry.fileName).Text("INDEX", entry.index).Start();
        for (int sizeClass = 0; VLXisSizeClass(sizeClass); sizeClass++) {
            double width = -1, height = -1, space = -1;
            VLXgetFontSize(entry.fontIndex, sizeClass, &width, &height, &space);
            XMLwriter size(stream, "FONTSIZE");
            size.Text("SIZE", vlxSizeNames[sizeClass]);
            size.Real("WIDTH", width).Real("HEIGHT", height).Real("SPACE", space).Empty();
        }
        XMLwriter(stream, "FONT").End();
    }
    XMLwriter(stream, "FONTTABLE").End();
    return xmlComplete;
}

static int LoadTable(VLXObjectLibrary* library, const char* path, std::string_view table,
    int (*read)(VLXObjectLibrary*, XMLstream*))
{
    XMLstream stream;
    XMLtag tag;
    int result = XMLopenDocument(path, &stream, &tag);
    while (result == xmlComplete && XMLnextTag(&stream, &tag)) {
        if (!tag.IsEnd())
            result = tag.GetName() == table ? read(library, &stream) : xmlUnknownElement;
    }
    return result;
}

int VLXloadColorTable(VLXObjectLibrary* library, const char* path)
{
    return LoadTable(library, path, "COLORTABLE", VLXreadColorTable);
}

int VLXloadVectorTable(VLXObjectLibrary* library, const char* path)
{
    return LoadTable(library, path, "VECTORTABLE", VLXreadVectorTable);
}

int VLXsaveColorTable(VLXObjectLibrary* library, const char* path)
{
    library->NumberColors();
    XMLstream stream = XMLnewDocument("COLORTABLE", "clr.dtd");
    const int result = VLXwriteColorTable(library, &stream);
    return XMLsaveDocument(path, stream, result);
}

int VLXsaveVectorTable(VLXObjectLibrary* library, const char* path)
{
    library->NumberVectors();
    XMLstream stream = XMLnewDocument("VECTORTABLE", "vct.dtd");
    const int result = VLXwriteVectorTable(library, &stream);
    return XMLsaveDocument(path, stream, result);
}
