// A named list of drawing objects that is drawn, moved, turned and scaled as one: an object of a library.
#pragma once

#include "kest/vlx2/draw/symbols.h"
#include "kest/vlx2/objects/objects.h"

#include <string_view>

enum VLXentryKind { vlxLibraryEntry = 1, vlxGroupEntry, vlxCommandListEntry };

class VLXNamedEntry {
public:
    VLXNamedEntry() = default;
    VLXNamedEntry(const VLXNamedEntry&) = delete;
    virtual ~VLXNamedEntry() = default;

    int GetKind() const { return kind; }
    void SetKind(int given)
    {
        kind = given >= vlxLibraryEntry && given <= vlxCommandListEntry ? given : kind;
    }
    const std::string& GetName() const { return name; }
    void SetName(const char* text)
    {
        if (text)
            name = std::string_view(text).substr(0, 64);
    }

private:
    int kind = 0;
    std::string name;
};

// Once it is recorded it is replayed from the back end's call list, until its content changes.
class VLXCommandList : public VLXNamedEntry {
public:
    VLXCommandList() { SetKind(vlxCommandListEntry); }
    ~VLXCommandList() override { EmptyCommandList(); }

    // The head is drawn first. The list owns its objects.
    void AddCommand(VLXObject* object);
    void RemoveCommand(VLXObject* object);
    void PopCommand(VLXObject* object); // one place towards the head
    void PopCommandToFront(VLXObject* object);
    void PushCommand(VLXObject* object); // one place towards the tail
    void PushCommandToBack(VLXObject* object);
    void EmptyCommandList();

    // The copy of a recorded list shares its call list, has no objects, and keeps its own translation.
    void Assign(const VLXCommandList* other);
    // Dashes are lost, and an unknown record ends the reading.
    void FromSymbol(VLXsymbol program);
    VLXCommandList& operator=(const VLXCommandList& other) { return *this = &other; }
    VLXCommandList& operator=(const VLXCommandList* other);
    VLXCommandList& operator=(VLXsymbol program);

    const VLXList<VLXObject*>& Objects() const { return objects; }
    VLXObject* First() const { return objects.GetHead(); }
    VLXObject* Last() const { return objects.GetTail(); }
    VLXObject* Next(VLXObject* object) const { return objects.GetAfter(object); }
    VLXObject* Prev(VLXObject* object) const { return objects.GetBefore(object); }
    virtual VLXrect GetBounds() const; // of the geometry, without any transform
    VLXObject* Nearest(const VLXpoint& point) const; // by its middle, among those whose bounds hold the point

    // Set at the head of the list, and so for all behind it that have none of their own.
    void SetColor(int pen);
    void SetLineWidth(double width);
    void SetLineWidthScaled(double width);

    void Translate(const VLXpoint& offset);
    void TranslateGeometry(const VLXpoint& offset);
    void Rotate(double angle);
    void Scale(double factor) { ScaleXY(factor, factor); }
    void ScaleXY(double x, double y);

    void Draw(const VLXpoint& offset) const;
    void DrawAngle(const VLXpoint& offset, double angle) const;
    void DrawScaled(const VLXpoint& offset, double angle, double scale) const;
    void DrawAngleScaled(const VLXpoint& offset, double angle, double scaleX, double scaleY) const;

    void Record(); // where the back end can
    bool IsRecorded() const { return callList >= 0; }

private:
    // What has been done to the whole list since it was recorded.
    struct Replay {
        int pen = -1;
        double lineWidth = -1, lineWidthScaled = -1;
        VLXpoint translation, scale { 1, 1 };
        double angle = 0;
    };

    void DropCallList(const char* operation, const char* gap = " ");
    template <typename Move> void Reorder(VLXObject* object, const char* operation, Move move);
    void PlayBack(const VLXpoint& offset, double angle, const VLXpoint& scale) const;

    VLXList<VLXObject*> objects;
    int callList = -1;
    Replay replay;
    mutable std::optional<VLXrect> bounds;
};
