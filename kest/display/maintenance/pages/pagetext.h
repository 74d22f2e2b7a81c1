// Text, outlines and notices of the maintenance pages.
#pragma once

#include "kest/display/instruments/shapes.h"

// The grid on which a page sets its text, from a capital A of the bold font.
struct PageGrid {
    static PageGrid For(float fontSize, float lineSpacing);
    PageGrid InWholeUnits() const;

    float fontSize = 0, column = 0, row = 0;
};

// A renderer for one drawing; the global ones that it copies stay as the instruments left them.
class PageText : public TextRenderer {
public:
    // Their origin is on the screen's centre line, some 500 units up.
    static PageText Bold(float size);
    static PageText Regular(float size);
    static PageText OnScreen(float size); // regular, with the screen's own coordinates

    void Write(float x, float y, const char* text, Color colour = Color::White, Align side = Left);
    void Centre(float x, float y, const char* text, Color colour = Color::White)
    {
        Write(x, y, text, colour, Centred);
    }
    void Highlight(float x, float y, const char* text); // black on yellow

private:
    PageText(const TextRenderer& original, float size, float originY);
    void Put(float x, float y, const char* text);

    float size;
};

// A formatted text, longer than a ShortText.
class PageLine {
public:
    [[gnu::format(printf, 2, 3)]] explicit PageLine(const char* format, ...);
    operator const char*() const { return characters; }

private:
    char characters[80];
};

float DrawHeading(const char* text); // bold; returns how far above the origin
void DrawOutline(GraphicsContext& context, const Edges& area);

// Two lines of yellow on black, beside a key.
struct Notice {
    void Draw(Corner leftMiddle, const char* text) const;

    float width, fontSize;
    Corner textAt;
    bool outlined;
};
