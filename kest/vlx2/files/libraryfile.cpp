#include "kest/vlx2/files/libraryfile.h"

#include "kest/vlx2/files/document.h"
#include "kest/vlx2/views.h"

constexpr int deepestGroup = 100;

static int ReadGroup(VLXGroup* group, int depth, const VLXObjectLibrary* library, XMLstream* stream);

static bool IsEntry(const XMLtag& tag) { return tag.GetName() == "GROUP" || tag.GetName() == "OBJECT"; }

// A GROUP or an OBJECT in a group of that depth. It is in the tree before its content is read.
static int ReadEntry(
    const XMLtag& tag, VLXGroup* parent, int depth, const VLXObjectLibrary* library, XMLstream* stream)
{
    if (tag.GetAttributeCount() == 0)
        return xmlMissingAttribute;
    if (tag.GetAttributeCount() > 1 || tag.GetAttributeName(0) != "NAME")
        return xmlExtraAttribute;
    const char* name = tag.GetAttributeValue(0).c_str();
    if (tag.GetName() == "OBJECT")
        return VLXreadObject(parent->NewObject(name), library, stream);
    return depth < deepestGroup ? ReadGroup(parent->NewGroup(name), depth + 1, library, stream)
                                : xmlMisplaced;
}

static int ReadGroup(VLXGroup* group, int depth, const VLXObjectLibrary* library, XMLstream* stream)
{
    for (XMLtag tag; XMLnextTag(stream, &tag);) {
        if (tag.IsEnd())
            return tag.GetName() == "GROUP" ? xmlComplete : xmlMisplaced;
        if (const int fault = IsEntry(tag) ? ReadEntry(tag, group, depth, library, stream) : xmlMisplaced)
            return fault;
    }
    return xmlEndOfFile;
}

int VLXreadGroup(VLXGroup* group, const VLXObjectLibrary* library, XMLstream* stream)
{
    return ReadGroup(group, 1, library, stream);
}

// The library takes over the file's version, also an older one, and then refuses files of newer ones.
static int ReadRoot(const XMLtag& tag, VLXObjectLibrary* library)
{
    if (tag.Find("NAME"))
        library->SetName(tag.Text("NAME").c_str());
    if (tag.GetAttributeCount() != 3)
        return tag.GetAttributeCount() < 3 ? xmlMissingAttribute : xmlExtraAttribute;
    const int version = tag.Int("VER", -1), release = tag.Int("REL", -1);
    if (std::pair(version, release) > std::pair(library->GetVersion(), library->GetRelease()))
        return xmlTooNew;
    if (version == -1 || release == -1 || library->GetName().empty())
        return xmlMissingAttribute;
    library->SetVersion(int16_t(version));
    library->SetRelease(release);
    return xmlComplete;
}

// In any order, any number of times, inside the root or not; but objects only know tables read before them.
static int ReadTopElement(const XMLtag& tag, VLXObjectLibrary* library, XMLstream* stream)
{
    if (tag.GetName() == "OBJECT_LIBRARY")
        return ReadRoot(tag, library);
    if (tag.GetName() == "COLORTABLE")
        return VLXreadColorTable(library, stream);
    if (tag.GetName() == "VECTORTABLE")
        return VLXreadVectorTable(library, stream);
    if (tag.GetName() == "FONTTABLE")
        return VLXreadFontTable(library, stream);
    return IsEntry(tag) ? ReadEntry(tag, library, 0, library, stream) : xmlUnknownElement;
}

int VLXloadObjectLibrary(VLXObjectLibrary* library, const char* path)
{
    library->Clear();
    XMLstream stream;
    XMLtag tag;
    int result = XMLopenDocument(path, &stream, &tag);
    while (result == xmlComplete && XMLnextTag(&stream, &tag)) {
        if (!tag.IsEnd())
            result = ReadTopElement(tag, library, &stream);
    }
    return result;
}

int VLXloadObjectLibraryInView(VLXObjectLibrary* library, const char* view, const char* path)
{
    if (!VLXsetViewInit(view, vlxKeepScale, vlxKeepScale))
        return xmlCannotOpen;
    const int result = VLXloadObjectLibrary(library, path);
    VLXcloseViewInit();
    return result;
}

static int WriteGroup(const VLXGroup* group, int depth, const VLXObjectLibrary* library, XMLstream* stream);

static int WriteEntries(const VLXGroup* parent, int depth, const VLXObjectLibrary* library, XMLstream* stream)
{
    int result = xmlComplete;
    for (const VLXGroup* group : parent->Groups())
        result = result ? result : WriteGroup(group, depth + 1, library, stream);
    for (const VLXCommandList* object : parent->Objects())
        result = result ? result : VLXwriteObject(object, library, stream);
    return result;
}

static int WriteGroup(const VLXGroup* group, int depth, const VLXObjectLibrary* library, XMLstream* stream)
{
    if (!library || !stream || depth > deepestGroup)
        return xmlFailed;
    XMLwriter tag(stream, "GROUP");
    tag.Text("NAME", group->GetName()).Start();
    const int result = WriteEntries(group, depth, library, stream);
    tag.End();
    return result;
}

int VLXwriteGroup(const VLXGroup* group, const VLXObjectLibrary* library, XMLstream* stream)
{
    return WriteGroup(group, 1, library, stream);
}

// False when objects would come back without their colour, line style or font, or with another entry's.
static bool ReferencesReadBack(const VLXObjectLibrary& library)
{
    bool isSound = true;
    for (const VLXColorEntry& entry : library.colors)
        isSound &= entry.pen != -1 && library.ColorRefToPen(entry.index) == entry.pen;
    for (const VLXVectorEntry& entry : library.vectors)
        isSound &= entry.lineStyle != -1 && library.VectorRefToStyle(entry.index) == entry.lineStyle;
    for (const VLXFontEntry& entry : library.fonts)
        isSound &= entry.fontIndex != -1 && library.FontRefToIndex(entry.index) == entry.fontIndex;
    return isSound;
}

int VLXsaveObjectLibrary(VLXObjectLibrary* library, const char* path)
{
    library->NumberColors();
    library->NumberVectors();
    XMLstream stream = XMLnewDocument("OBJECT_LIBRARY", "olb.dtd");
    XMLwriter root(&stream, "OBJECT_LIBRARY");
    root.Required("NAME", library->GetName())
        .Int("VER", library->GetVersion())
        .Int("REL", library->GetRelease());
    root.Start();
    VLXwriteColorTable(library, &stream);
    VLXwriteVectorTable(library, &stream);
    VLXwriteFontTable(library, &stream);
    const int result = ReferencesReadBack(*library) ? WriteEntries(library, 0, library, &stream) : xmlFailed;
    root.End();
    return XMLsaveDocument(path, stream, result);
}
