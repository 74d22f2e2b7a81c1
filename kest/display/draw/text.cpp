#include "kest/display/draw/text.h"

#include <cstdio>

TextRenderer::TextRenderer(GraphicsContext& parent, Font& font)
    : GraphicsContext(&parent)
    , font(&font)
{
    ResetTransform();
}

TextRenderer::TextRenderer(Font& font)
    : font(&font)
{
    ResetTransform();
}

void TextRenderer::SetBoxStyle(bool enabled, Color text, Color box)
{
    boxEnabled = enabled;
    colours = { text, box };
}

void TextRenderer::ResetStyle()
{
    align = Left;
    boxEnabled = false;
}

TextExtent TextRenderer::Measure(const char* text) const
{
    TextExtent extent;
    font->Bind();
    font->Measure(text, &extent);
    return extent;
}

float TextRenderer::GetLineHeight() const
{
    const TextExtent extent = Measure("A");
    return extent.top - extent.bottom;
}

float TextRenderer::GetTextWidth(const char* text) const
{
    const TextExtent extent = Measure(text);
    return extent.right - extent.left;
}

float TextRenderer::GetTextHeight(const char* text) const { return Measure(text).top; }

void TextRenderer::DrawText(const char* text)
{
    const TextExtent extent = Measure(text);
    const float width = extent.right - extent.left, height = extent.top;
    const MatrixScope scope(*this);
    if (align == Centred)
        Translate(-0.5f * width + 0.025f * font->GetSize(), -0.5f * height);
    else if (align == Right)
        Translate(-width, 0);
    if (boxEnabled)
        DrawBox(width, height);
    SetColor(colours.text);
    font->DrawString(text, *this);
}

void TextRenderer::DrawBox(float width, float height)
{
    const float margin = 0.2f * font->GetSize();
    SetColor(colours.box);
    FillRect({ -margin, width + margin, -margin, height + margin });
}

void TextRenderer::DrawTextAt(float x, float y, const char* text)
{
    const MatrixScope scope(*this);
    Translate(x, y);
    DrawText(text);
}

template <typename... Values> static std::array<char, 128> Formatted(const char* format, Values... values)
{
    std::array<char, 128> text;
    if (snprintf(text.data(), text.size(), format, values...) < 0)
        text[0] = 0;
    return text;
}

void TextRenderer::DrawTextInt(const char* format, int value) { DrawText(Formatted(format, value).data()); }

void TextRenderer::DrawTextFloat(const char* format, float value) { DrawTextDouble(format, value); }

void TextRenderer::DrawTextFloatAt(float x, float y, const char* format, float value)
{
    DrawTextAt(x, y, Formatted(format, double(value)).data());
}

void TextRenderer::DrawTextDouble(const char* format, double value)
{
    DrawText(Formatted(format, value).data());
}

void TextRenderer::DrawTextArgs2(const char* format, int first, int second)
{
    DrawText(Formatted(format, first, second).data());
}
