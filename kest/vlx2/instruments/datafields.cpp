#include "kest/vlx2/instruments/datafields.h"

#include "kest/generic/include/text.h"
#include "kest/vlx2/draw/pens.h"
#include "kest/vlx2/draw/primitives.h"
#include "kest/vlx2/objects/commandlist.h"
#include "kest/vlx2/text/text.h"

#include <cstdio>

void VLXdataBox(const VLXdataBoxSpec& box, int pen)
{
    if (!box.drawing)
        return;
    VLXpenColor(box.pen == vlxOwnersPen ? pen : box.pen);
    box.drawing->DrawScaled(
        box.position, box.angle == vlxNotSet ? 0 : box.angle, box.scale == vlxNotSet ? 1 : box.scale);
}

void VLXdataItem::DrawBoxes(const VLXdataBoxSpec& box, const VLXdataBoxSpec& boxHighlight,
    const VLXdataBoxSpec& stateBox, const VLXdataBoxSpec& stateHighlight, bool force) const
{
    if (!isVisible || (isForcedOnly && !force))
        return;
    VLXdataBox(state ? stateBox : box, pen);
    if (isHighlighted)
        VLXdataBox(state ? stateHighlight : boxHighlight, highlightPen);
}

void VLXdataSymbol::Draw(const VLXdataBoxSpec& box, const VLXdataBoxSpec& boxHighlight,
    const VLXdataBoxSpec& stateBox, const VLXdataBoxSpec& stateHighlight, bool force,
    const VLXCommandList* replacement, double absoluteX, double absoluteY, double offsetX,
    double offsetY) const
{
    const VLXdataSymbolXY symbol { *this, scale, scale, replacesDrawing, isAbsolute };
    symbol.Draw(box, boxHighlight, stateBox, stateHighlight, force, replacement, absoluteX, absoluteY,
        offsetX, offsetY);
}

void VLXdataSymbolXY::Draw(const VLXdataBoxSpec& box, const VLXdataBoxSpec& boxHighlight,
    const VLXdataBoxSpec& stateBox, const VLXdataBoxSpec& stateHighlight, bool force,
    const VLXCommandList* replacement, double absoluteX, double absoluteY, double offsetX,
    double offsetY) const
{
    VLXdataBoxSpec own = box;
    own.position = isAbsolute ? VLXpoint { absoluteX, absoluteY }
                              : box.position + VLXpoint { offsetX * scaleX, offsetY * scaleY };
    if (replacesDrawing)
        own.drawing = replacement;
    DrawBoxes(own, boxHighlight, stateBox, stateHighlight, force);
}

static int TextPen(const VLXdataText& field, const VLXdataTextLayout& layout)
{
    return layout.textPen ? layout.textPen : field.pen;
}

static VLXrect BoxOf(const VLXdataTextLayout& layout, const char* text)
{
    VLXrect box;
    VLXsetCurrentFont(layout.font);
    VLXtextBox(&box, layout.sizeClass, layout.angle, layout.horizontal, layout.vertical, text);
    return box;
}

static void DrawLaidOut(const VLXdataTextLayout& layout, const char* text)
{
    const auto inRow = layout.isAlternate ? VLXtextAlternate : VLXtext;
    const auto inColumn = layout.isAlternate ? VLXtextVerticalAlternate : VLXtextVertical;
    VLXsetCurrentFont(layout.font);
    (layout.isVertical ? inColumn : inRow)(
        layout.position, layout.sizeClass, layout.angle, layout.horizontal, layout.vertical, text);
}

// Where the characters from the first up to the end stand, relative to the field's position.
static VLXrect PlaceOf(const VLXdataTextLayout& layout, std::string_view text, size_t first, size_t end)
{
    double width = 0, height = 0, space = 0;
    VLXgetFontSize(layout.font, layout.sizeClass, &width, &height, &space);
    auto lengthOf = [&](std::string_view piece) {
        if (piece.empty())
            return 0.0;
        if (layout.isVertical)
            return piece.size() * (height + space) - space;
        char copy[vlxLongestText + 1];
        SetText(copy, piece);
        return VLXrectWidth(BoxOf(layout, copy)) - 2 * space; // the box has one on either side
    };
    const double length = lengthOf(text), before = first ? lengthOf(text.substr(0, first)) + space : 0,
                 marked = lengthOf(text.substr(first, end - first));
    const VLXpoint size = layout.isVertical ? VLXpoint { width, length } : VLXpoint { length, height };
    VLXpoint corner { -VLXalignmentShift(layout.horizontal, size.x),
        -VLXalignmentShift(layout.vertical, size.y) };
    if (layout.isAlternate)
        corner.x += ((layout.horizontal == vlxLeft) - (layout.horizontal == vlxRight)) * space / 2;
    return layout.isVertical ? VLXrect { 0, before, width, before + marked } + corner
                             : VLXrect { before, 0, before + marked, height } + corner;
}

// The characters from the first up to the end, inverse. The fill ends half-way to their neighbours.
static void DrawCursor(const VLXdataText& field, const VLXdataTextLayout& layout, std::string_view text,
    size_t first, size_t end)
{
    const VLXrect place = PlaceOf(layout, text, first, end);
    double width = 0, height = 0, space = 0;
    VLXgetFontSize(layout.font, layout.sizeClass, &width, &height, &space);
    const double before = first ? space / 2 : space, behind = end < text.size() ? space / 2 : space;
    const VLXpoint upperLeft = layout.isVertical ? VLXpoint { space, before } : VLXpoint { before, space },
                   lowerRight = layout.isVertical ? VLXpoint { space, behind } : VLXpoint { behind, space };
    const VLXrect fill { place.x1 - upperLeft.x, place.y1 - upperLeft.y, place.x2 + lowerRight.x,
        place.y2 + lowerRight.y };

    VLXpenColor(TextPen(field, layout));
    if (layout.angle == 0) {
        VLXrectFillOffset(layout.position, fill);
    } else {
        auto corners = VLXcornersOf(fill);
        VLXrotatePointArray(corners.data(), 4, layout.angle);
        VLXpolyFillOffset(layout.position, corners.data(), 4);
    }
    char marked[VLXdataText::textSize + 1];
    SetText(marked, text.substr(first, end - first));
    VLXpenColor(layout.inversePen);
    VLXsetCurrentFont(layout.font);
    (layout.isVertical ? VLXtextVertical : VLXtext)(
        layout.position + VLXrotated({ place.x1, place.y1 }, layout.angle), layout.sizeClass, layout.angle,
        vlxLeft, vlxTop, marked);
}

static void DrawCursors(const VLXdataText& field, const VLXdataTextLayout& layout, const char* text)
{
    const size_t count = std::min(std::string_view(text).size(), field.marks.size());
    for (size_t first = 0, end; first < count; first = end + 1) {
        for (end = first; end < count && field.marks[end];)
            end++;
        if (end > first)
            DrawCursor(field, layout, text, first, end);
    }
}

void VLXdataField(const VLXdataText& field, const VLXdataTextLayout& layout,
    const VLXdataBoxSpec& boxHighlight, const VLXdataBoxSpec& stateBox, const VLXdataBoxSpec& stateHighlight,
    bool force, const char* text)
{
    if (!field.isVisible
        || (field.isForcedOnly && !layout.isAlwaysShown && !layout.isInverseWhenForced && !force))
        return;
    if (field.isHighlighted)
        VLXdataBox(field.state ? stateHighlight : boxHighlight, field.highlightPen);
    if (field.state)
        return VLXdataBox(stateBox, field.pen);

    const int dashPen = layout.dashPen == vlxOwnersPen ? field.dashPen : layout.dashPen;
    VLXpenColor(field.showsDashes ? dashPen : TextPen(field, layout));
    if (field.isInverse || (field.isForcedOnly && layout.isInverseWhenForced && force)) {
        VLXrectFillOffset(layout.position, BoxOf(layout, text));
        VLXpenColor(layout.inversePen);
    }
    if (field.showsDashes) {
        constexpr std::string_view dashes = "-------------------";
        return DrawLaidOut(layout, dashes.end() - std::clamp<int>(layout.dashCount, 0, dashes.size()));
    }
    if (!text)
        return;
    DrawLaidOut(layout, text);
    if (force)
        DrawCursors(field, layout, text);
}

void VLXdataText::DrawInt(const VLXdataTextLayout& layout, const VLXdataBoxSpec& boxHighlight,
    const VLXdataBoxSpec& stateBox, const VLXdataBoxSpec& stateHighlight, bool force,
    const char* format) const
{
    DrawInt2(layout, boxHighlight, stateBox, stateHighlight, force, format); // prints only the first value
}

void VLXdataText::DrawInt2(const VLXdataTextLayout& layout, const VLXdataBoxSpec& boxHighlight,
    const VLXdataBoxSpec& stateBox, const VLXdataBoxSpec& stateHighlight, bool force,
    const char* format) const
{
    char printed[textSize];
    snprintf(printed, sizeof printed, format, value, secondValue);
    VLXdataField(*this, layout, boxHighlight, stateBox, stateHighlight, force, printed);
}

void VLXdataText::DrawText(const VLXdataTextLayout& layout, const VLXdataBoxSpec& boxHighlight,
    const VLXdataBoxSpec& stateBox, const VLXdataBoxSpec& stateHighlight, bool force) const
{
    VLXdataField(*this, layout, boxHighlight, stateBox, stateHighlight, force, text.c_str());
}

void VLXdataText::DrawKey(const VLXdataTextLayout& layout, const VLXdataBoxSpec& boxHighlight,
    const VLXdataBoxSpec& stateBox, const VLXdataBoxSpec& stateHighlight, bool force, int count,
    const VLXdataKeyText* table) const
{
    if (const char* found = VLXlookupKeyText(count, table, value))
        VLXdataField(*this, layout, boxHighlight, stateBox, stateHighlight, force, found);
}

const char* VLXlookupKeyText(int count, const VLXdataKeyText* table, uint32_t key)
{
    for (int i = 0; table && i < count; i++) {
        if (table[i].key == key)
            return table[i].text;
    }
    return nullptr;
}

void VLXdataText::SetMark(int position)
{
    if (size_t(position) < marks.size())
        marks.set(position);
}

void VLXdataText::ClearMark(int position)
{
    if (size_t(position) < marks.size())
        marks.reset(position);
}

void VLXnamedValue::Assign(const VLXnamedValue& other)
{
    name = other.name;
    value = other.value;
}
