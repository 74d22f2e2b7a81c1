#include "kest/display/maintenance/pages/optionkey.h"

void OptionKey::SetRect()
{
    SetBezelPosition(rule.code);
    active = false;
}

void OptionKey::SetImageRects()
{
    normalFrame = &cells::labelKey;
    pressedFrame = &cells::labelKeyPressed;
}

void OptionKey::OnKey(int code, bool pressed, int)
{
    active = code == bezelCode && pressed && rule.isOffered();
    if (active)
        rule.step();
}

void OptionKey::Draw()
{
    if (!visible || !rule.isOffered())
        return;
    DrawFrame();
    DrawLabel();
    DrawValue();
}

static TextRenderer Fitted(GraphicsContext& context, const char* text, float size, float room)
{
    TextRenderer writer = TextOn(context, size, TextRenderer::Centred);
    while (writer.GetTextWidth(text) > room)
        writer.GetFont().SetSize(size -= 0.5f);
    return writer;
}

void OptionKey::DrawLabel()
{
    constexpr float frame = 6;
    Corner centre = At(0.5f, 0.75f);
    context.SetColor(captionColour);
    Fitted(context, rule.caption, rule.look.captionSize * rect.Width(), rect.Width() - 2 * frame)
        .DrawTextAt(centre.x, centre.y, rule.caption);
}

void OptionKey::DrawValue()
{
    const char* value = rule.value();
    TextRenderer text = rule.look.valueSize ? TextOn(context, rule.look.valueSize(), TextRenderer::Centred)
                                            : Fitted(context, value, 15, 60);
    Corner centre = At(0.5f, rule.look.valueHeight);
    float nudge = active && rule.look.nudged ? 1 : 0;
    context.SetColor(valueColour);
    text.DrawTextAt(centre.x + nudge, centre.y - nudge, value);
}
