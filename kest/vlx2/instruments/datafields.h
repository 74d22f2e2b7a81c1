// Readouts: symbols and text fields, with the boxes round them. The records are the caller's; each call draws
// one frame. An item is forced while the edit cursor stands on it.
#pragma once

#include "kest/vlx2/text/font.h"

#include <bitset>
#include <cstdint>
#include <string>

class VLXCommandList;

constexpr int vlxOwnersPen = -998; // the pen that the caller gives, or the item's own
constexpr double vlxNotSet = -99999;

struct VLXdataBoxSpec {
    const VLXCommandList* drawing = nullptr;
    VLXpoint position;
    double angle = vlxNotSet, scale = vlxNotSet;
    int pen = vlxOwnersPen;
};

void VLXdataBox(const VLXdataBoxSpec& box, int pen);

struct VLXdataItem {
    bool isVisible = true;
    int pen = 0;
    bool isForcedOnly = false;
    bool state = false; // its other look
    bool isHighlighted = false;
    int highlightPen = 0;

    void DrawBoxes(const VLXdataBoxSpec& box, const VLXdataBoxSpec& boxHighlight,
        const VLXdataBoxSpec& stateBox, const VLXdataBoxSpec& stateHighlight, bool force) const;
};

// Only its own box is moved or replaced, not the three others.
struct VLXdataSymbol : VLXdataItem {
    double scale = 1; // of the offset
    bool replacesDrawing = false, isAbsolute = false;

    void Draw(const VLXdataBoxSpec& box, const VLXdataBoxSpec& boxHighlight, const VLXdataBoxSpec& stateBox,
        const VLXdataBoxSpec& stateHighlight, bool force, const VLXCommandList* replacement, double absoluteX,
        double absoluteY, double offsetX, double offsetY) const;
};

struct VLXdataSymbolXY : VLXdataItem {
    double scaleX = 1, scaleY = 1;
    bool replacesDrawing = false, isAbsolute = false;

    void Draw(const VLXdataBoxSpec& box, const VLXdataBoxSpec& boxHighlight, const VLXdataBoxSpec& stateBox,
        const VLXdataBoxSpec& stateHighlight, bool force, const VLXCommandList* replacement, double absoluteX,
        double absoluteY, double offsetX, double offsetY) const;
};

struct VLXdataTextLayout {
    VLXpoint position;
    double angle = 0;
    int textPen = 0; // 0 for the field's
    int dashPen = vlxOwnersPen;
    int dashCount = 0; // up to 19
    bool isAlternate = false, isVertical = false;
    int font = 0, sizeClass = 0;
    VLXhorizontal horizontal = vlxLeft;
    VLXvertical vertical = vlxTop;
    bool isInverseWhenForced = false, isAlwaysShown = false; // with either, a forced-only field always shows
    int inversePen = 0;
};

struct VLXdataKeyText {
    uint32_t key;
    const char* text;
};

const char* VLXlookupKeyText(int count, const VLXdataKeyText* table, uint32_t key); // or null

// In its other state it shows its state box and no text.
struct VLXdataText : VLXdataItem {
    static constexpr int textSize = 50; // with its end

    bool isInverse = false;
    bool showsDashes = false; // for a value that isn't valid
    int dashPen = 0;
    std::bitset<textSize> marks; // characters that are inverse while it is forced
    int value = 0, secondValue = 0;
    std::string text;

    void DrawInt(const VLXdataTextLayout& layout, const VLXdataBoxSpec& boxHighlight,
        const VLXdataBoxSpec& stateBox, const VLXdataBoxSpec& stateHighlight, bool force,
        const char* format) const;
    void DrawInt2(const VLXdataTextLayout& layout, const VLXdataBoxSpec& boxHighlight,
        const VLXdataBoxSpec& stateBox, const VLXdataBoxSpec& stateHighlight, bool force,
        const char* format) const;
    void DrawText(const VLXdataTextLayout& layout, const VLXdataBoxSpec& boxHighlight,
        const VLXdataBoxSpec& stateBox, const VLXdataBoxSpec& stateHighlight, bool force) const;
    void DrawKey(const VLXdataTextLayout& layout, const VLXdataBoxSpec& boxHighlight,
        const VLXdataBoxSpec& stateBox, const VLXdataBoxSpec& stateHighlight, bool force, int count,
        const VLXdataKeyText* table) const;

    void SetMark(int position);
    void ClearMark(int position);
    void ClearMarks() { marks.reset(); }
};

void VLXdataField(const VLXdataText& field, const VLXdataTextLayout& layout,
    const VLXdataBoxSpec& boxHighlight, const VLXdataBoxSpec& stateBox, const VLXdataBoxSpec& stateHighlight,
    bool force, const char* text);

struct VLXnamedValue {
    std::string name;
    double value = 1;
    VLXnamedValue* self = this;

    void Assign(const VLXnamedValue& other);
    bool IsSet() const { return !name.empty(); }
};
