// An object library: a tree of named drawings, and the tables that name their colours, line styles and fonts.
#pragma once

#include "kest/vlx2/objects/commandlist.h"

// Owns its subgroups and objects. Names needn't be unique; a search finds the first, none in subgroups.
class VLXGroup : public VLXNamedEntry {
public:
    VLXGroup() { SetKind(vlxGroupEntry); }
    ~VLXGroup() override { Empty(); }

    VLXGroup* NewGroup(const char* name);
    VLXCommandList* NewObject(const char* name);
    void AddEntry(VLXNamedEntry* entry); // takes over a group or a command list
    void RemoveEntry(VLXNamedEntry* entry); // and deletes it
    void Empty();

    void Assign(const VLXGroup* other); // the copies come behind what it holds already
    VLXGroup& operator=(const VLXGroup& other) { return *this = &other; }
    VLXGroup& operator=(const VLXGroup* other);

    VLXNamedEntry* FindEntry(const char* name) const; // a group before an object
    VLXGroup* FindGroup(const char* name) const;
    VLXCommandList* FindObject(const char* name) const;
    const VLXList<VLXGroup*>& Groups() const { return groups; }
    const VLXList<VLXCommandList*>& Objects() const { return objects; }
    VLXGroup* FirstGroup() const { return groups.GetHead(); }
    VLXGroup* NextGroup(VLXGroup* group) const { return groups.GetAfter(group); }
    VLXCommandList* FirstObject() const { return objects.GetHead(); }
    VLXCommandList* NextObject(VLXCommandList* object) const { return objects.GetAfter(object); }

    void DrawObject(const char* name, const VLXpoint& offset) const;
    void DrawObjectAngle(const char* name, const VLXpoint& offset, double angle) const;
    void DrawObjectScaled(const char* name, const VLXpoint& offset, double angle, double scale) const;
    void DrawObjectAngleScaled(
        const char* name, const VLXpoint& offset, double angle, double scaleX, double scaleY) const;

private:
    VLXList<VLXGroup*> groups;
    VLXList<VLXCommandList*> objects;
};

// A file refers to an entry by its index text or its name, a drawing object by its number: pen, line style or
// font index. That is -1 when there was no room to register the entry.
struct VLXColorEntry {
    std::string name, index;
    unsigned char red = 0, green = 0, blue = 0;
    double alpha = 1; // saved, but without effect
    int pen = 0;
    bool operator==(const VLXColorEntry& other) const { return pen == other.pen; }
};

struct VLXVectorEntry {
    std::string name, index;
    std::string stipple; // up to 127 of '1' and '0'
    int lineStyle = 0;
    bool operator==(const VLXVectorEntry& other) const { return lineStyle == other.lineStyle; }
};

struct VLXFontEntry {
    std::string index, fileName;
    std::string name; // the font's own
    int fontIndex = 0;
    bool operator==(const VLXFontEntry& other) const { return fontIndex == other.fontIndex; }
};

// Its pens are those of the view that was current when they were added. What it has registered outlives it.
class VLXObjectLibrary : public VLXGroup {
public:
    VLXObjectLibrary() { SetKind(vlxLibraryEntry); }
    void Clear(); // name, version and release stay

    int GetVersion() const { return version; }
    int GetRelease() const { return release; }
    void SetVersion(int16_t given) { version = given; }
    void SetRelease(int given) { release = given; }
    void SetColorBase(int base) { colorCounter = colorBase = base; }
    int GetColorCounter() const { return colorCounter; }

    // -1 when there is no such entry.
    int ColorRefToPen(std::string_view text) const;
    int VectorRefToStyle(std::string_view text) const;
    int FontRefToIndex(std::string_view text) const;
    int ColorNameToPen(std::string_view name) const;
    int VectorNameToStyle(std::string_view name) const;
    int FontNameToIndex(std::string_view name) const;

    // The index text, which the buffer holds. Without an entry: null, or for a font an empty text.
    const char* PenToColorRef(std::string* buffer, int pen) const;
    const char* StyleToVectorRef(std::string* buffer, int lineStyle) const;
    const char* IndexToFontRef(std::string* buffer, int fontIndex) const;

    // Where there is no entry, one of zeros is given; GetFontByIndex and FirstFont give the index -1.
    int AddColor(VLXColorEntry entry);
    void ModifyColor(const VLXColorEntry& entry);
    void RemoveColor(const VLXColorEntry& entry); // its pen turns black
    VLXColorEntry GetColorByPen(int pen) const;
    VLXColorEntry FirstColor() const;
    VLXColorEntry NextColor(const VLXColorEntry& entry) const;
    void NumberColors();

    int AddVector(VLXVectorEntry entry);
    void ModifyVector(const VLXVectorEntry& entry);
    void RemoveVector(const VLXVectorEntry& entry) { vectors.RemoveAt(vectors.Find(entry)); }
    VLXVectorEntry GetVectorByStyle(int style) const
    {
        return vectors.GetAt(vectors.Find({ .lineStyle = style }));
    }
    VLXVectorEntry FirstVector() const { return vectors.GetHead(); }
    VLXVectorEntry NextVector(const VLXVectorEntry& entry) const { return vectors.GetAfter(entry); }
    void NumberVectors();

    int AddFont(VLXFontEntry entry); // of a registered font
    void RemoveFont(const VLXFontEntry& entry) { fonts.RemoveAt(fonts.Find(entry)); }
    VLXFontEntry GetFontByIndex(int fontIndex) const;
    VLXFontEntry FirstFont() const;
    VLXFontEntry NextFont(const VLXFontEntry& entry) const { return fonts.GetAfter(entry); }
    void NumberFonts();
    std::vector<std::string> FontNames() const;

    VLXList<VLXColorEntry> colors;
    VLXList<VLXVectorEntry> vectors;
    VLXList<VLXFontEntry> fonts;

private:
    int16_t version = 2; // of the newest format that it reads, or of the file read last
    int release = 0;
    int colorCounter = 0, colorBase = 0;
};

void VLXdefaultColorTable(VLXObjectLibrary* library); // replaces its colours
void VLXdefaultVectorTable(VLXObjectLibrary* library); // adds to its line styles
