#include "kest/display/maintenance/pages/pagetext.h"

#include "kest/display/draw/layout.h"

#include <cmath>
#include <cstdarg>
#include <cstdio>

PageGrid PageGrid::For(float fontSize, float lineSpacing)
{
    TextRenderer& bold = GetBoldTextRenderer();
    bold.GetFont().SetSize(fontSize);
    return { fontSize, bold.GetTextWidth("A"), lineSpacing * bold.GetLineHeight() };
}

PageGrid PageGrid::InWholeUnits() const { return { fontSize, std::trunc(column), std::trunc(row) }; }

PageText::PageText(const TextRenderer& original, float size, float originY)
    : TextRenderer(original)
    , size(size)
{
    DisableClip();
    Translate(0, originY);
    GetFont().SetSize(size);
}

// The global origin lies lower in the enlarged views, by as much as the vertical unit is larger.
PageText PageText::Bold(float size) { return { GetBoldTextRenderer(), size, GetLayoutUnitY() }; }

PageText PageText::Regular(float size) { return { GetTextRenderer(), size, GetLayoutUnitY() }; }

PageText PageText::OnScreen(float size) { return { TextRenderer(GetRegularFont()), size, 0 }; }

void PageText::Write(float x, float y, const char* text, Color colour, Align side)
{
    SetBoxStyle(false, colour, Color::Black);
    SetAlign(side);
    Put(x, y, text);
}

void PageText::Highlight(float x, float y, const char* text)
{
    SetBoxStyle(true, Color::Black, Color::Yellow);
    SetAlign(Left);
    Put(x, y, text);
}

void PageText::Put(float x, float y, const char* text)
{
    GetFont().SetSize(size);
    DrawTextAt(x, y, text);
}

PageLine::PageLine(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    vsnprintf(characters, sizeof characters, format, arguments);
    va_end(arguments);
}

float DrawHeading(const char* text)
{
    PageText bold = PageText::Bold(16);
    float y = 3 * bold.GetLineHeight();
    bold.Centre(0, y, text);
    return y;
}

void DrawOutline(GraphicsContext& context, const Edges& area)
{
    DrawOutline(context,
        { { area.left, area.bottom }, { area.left, area.top }, { area.right, area.top },
            { area.right, area.bottom } });
}

void Notice::Draw(Corner leftMiddle, const char* text) const
{
    const Edges box = { 0, width, -(fontSize + 10), fontSize + 10 };
    PageText screen = PageText::OnScreen(fontSize);
    screen.Translate(leftMiddle.x, leftMiddle.y);
    screen.SetColor(Color::Black);
    screen.FillRect(box);
    if (outlined) {
        screen.SetColor(Color::Yellow);
        screen.SetLineWidth(2);
        DrawOutline(screen, box);
    }
    screen.Write(textAt.x, textAt.y, text, Color::Yellow);
}
