#include "kest/display/maintenance/bezel/softkey.h"

#include "kest/generic/include/text.h"

GraphicsContext SoftKey::context;

void SoftKey::ResetContext()
{
    GraphicsContext::InitFonts();
    context.ResetTransform();
}

void SoftKey::Layout()
{
    captionColour = valueColour = Color::White;
    SetRect();
    SetImageRects();
    MeasureLabel();
}

void SoftKey::SetBezelPosition(int code)
{
    constexpr float lowest = 15, height = 55, pitch = 70;
    bezelCode = code;
    if (BezelCode::IsLeftKey(code))
        rect = { 5, 100, lowest + (code - '1') * pitch, lowest + (code - '1') * pitch + height };
    if (BezelCode::IsRightKey(code))
        rect = { 700, 794, lowest + (code - 'A') * pitch, lowest + (code - 'A') * pitch + height };
}

void SoftKey::ResetPosition()
{
    SetBezelPosition(bezelCode);
    active = false;
}

void SoftKey::Draw()
{
    if (!visible)
        return;
    DrawFrame();
    DrawLabel();
}

void SoftKey::DrawFrame()
{
    float glow = active ? 5 : 0;
    if (const Cell* frame = active ? pressedFrame : normalFrame)
        frame->Draw(context, { rect.left - glow, rect.right + glow, rect.bottom - glow, rect.top + glow });
}

Corner SoftKey::At(float across, float up) const
{
    return { rect.left + across * rect.Width(), rect.bottom + up * rect.Height() };
}

void SoftKey::DrawCaptionText(const char* text, Corner centre)
{
    context.SetColor(captionColour);
    TextOn(context, 0.14f * rect.Width(), TextRenderer::Centred).DrawTextAt(centre.x, centre.y, text);
}

void SoftKey::DrawPicture(const Cell& cell, Corner centre, float width, float height, Color colour)
{
    context.SetColor(colour);
    cell.Draw(context,
        { centre.x - width / 2, centre.x + width / 2, centre.y - height / 2, centre.y + height / 2 });
}

void LabelKey::Draw()
{
    SoftKey::Draw();
    if (visible)
        DrawValue();
}

void LabelKey::SetImageRects()
{
    normalFrame = &cells::labelKey;
    pressedFrame = &cells::labelKeyPressed;
}

void LabelKey::SetCaption(const char* text, float margin, const Cell& picture)
{
    ResetContext();
    TextRenderer measure = TextOn(context, 13);
    captionWidth = measure.GetTextWidth(text);
    captionHeight = measure.GetTextHeight(text) + margin;
    caption = picture;
}

void LabelKey::DrawLabel()
{
    DrawPicture(caption, At(0.5f, 0.75f), captionWidth, captionHeight, captionColour);
}

void LabelKey::DrawValueText(const char* text, float room, int firstMarked, int marked)
{
    TextRenderer writer = TextOn(context, 15);
    while (writer.GetTextWidth(text) > room)
        writer.GetFont().SetSize(writer.GetFont().GetSize() - 0.5f);

    Corner centre = At(0.5f, 0.346f);
    float height = writer.GetTextHeight(text);
    float x = centre.x - writer.GetTextWidth(text) / 2 + 0.025f * writer.GetFont().GetSize();
    float y = centre.y - height / 2;
    for (int i = 0; text[i]; i++) {
        const char character[] = { text[i], '\0' };
        float width = writer.GetTextWidth(character);
        bool isMarked = i >= firstMarked && i < firstMarked + marked;
        if (isMarked) {
            context.SetColor(Color::Magenta);
            context.FillRect({ x, x + width, y - 2, y + height + 2 }); // or the digit merges with the window
        }
        context.SetColor(isMarked ? Color::Black : valueColour);
        writer.DrawTextAt(x, y, character);
        x += width;
    }
}

void TwoLineKey::SetImageRects()
{
    normalFrame = &cells::twoLineKey;
    pressedFrame = &cells::twoLineKeyPressed;
}

void TwoLineKey::SetLines(const char* upper, const char* lower)
{
    SetText(upperLine, upper);
    SetText(lowerLine, lower);
}

void TwoLineKey::DrawLabel()
{
    MatrixScope frame(context);
    if (active)
        context.Translate(1, -1);
    DrawCaptionText(upperLine, At(0.5f, 2 / 3.0f));
    DrawCaptionText(lowerLine, At(0.5f, 1 / 3.0f));
}
