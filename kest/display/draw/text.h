// Text in the display's two bitmap fonts.
#pragma once

#include "kest/display/draw/context.h"

struct GlyphTables;
class TextRenderer;

struct TextExtent {
    float top = 0, bottom = 0, left = 0, right = 0;
};

// The size belongs to the font, so all its renderers share it: set it before measuring or drawing.
class Font {
public:
    constexpr explicit Font(const TextureImage* image)
        : image(image)
    {
    }

    void Bind();
    void SetSize(float newSize) { size = newSize; }
    float GetSize() const { return size; }

    bool IsDefined(int& character) const; // a character without a glyph becomes '?'
    void Measure(const char* text, TextExtent* extent) const;
    void DrawString(const char* text, TextRenderer& renderer);
    void DrawChar(int character, TextRenderer& renderer);

private:
    static constexpr float letterSpacing = 0.1f, lineSpacing = 1.333f; // ems

    float size = 1; // of an em, in the units of the context that draws
    float penX = 0, penY = 0;
    const GlyphTables* glyphs = nullptr; // until bound
    const TextureImage* image;
};

Font& GetRegularFont(); // font 0
Font& GetBoldFont(); // font 1

// A root renderer draws in its own text and box colours; one on a parent in the colour of the chain's root.
class TextRenderer : public GraphicsContext {
public:
    // Left and Right put the baseline at the origin; Centred puts the middle of the text there.
    enum Align : int { Left = 0, Centred = 1, Right = 2 };

    TextRenderer(GraphicsContext& parent, Font& font);
    explicit TextRenderer(Font& font);

    Font& GetFont() const { return *font; }
    void SetFont(Font& newFont) { font = &newFont; }

    void SetAlign(int newAlign) { align = newAlign; }
    void SetCentered(bool centred) { align = centred ? Centred : Left; }
    void SetBox(bool enabled) { boxEnabled = enabled; }
    void SetBoxStyle(bool enabled, Color text, Color box);
    void ResetStyle(); // left, no box; the colours stay
    void SaveStyle() { savedColours = colours; }
    void SwapColours() { colours = { colours.box, colours.text }; }
    void RestoreStyle() { colours = savedColours; }

    float GetLineHeight() const;
    float GetTextWidth(const char* text) const;
    float GetTextHeight(const char* text) const; // above the baseline of the first line

    void DrawText(const char* text);
    void DrawTextAt(float x, float y, const char* text);

    // At most 127 characters.
    void DrawTextInt(const char* format, int value);
    void DrawTextFloat(const char* format, float value);
    void DrawTextFloatAt(float x, float y, const char* format, float value);
    void DrawTextDouble(const char* format, double value);
    void DrawTextArgs2(const char* format, int first, int second);

private:
    struct Colours {
        Color text, box;
    };

    TextExtent Measure(const char* text) const;
    void DrawBox(float width, float height);

    Font* font;
    int align = Left;
    bool boxEnabled = false;
    Colours colours { Color::Black, Color::Black };
    Colours savedColours { Color::White, Color::Black };
};
