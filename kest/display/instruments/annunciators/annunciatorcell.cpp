#include "kest/display/instruments/annunciators/annunciatorcell.h"

#include "kest/display/draw/text.h"

#include <cstdio>

constexpr float labelSize = 15;
constexpr int lastVisiblePhase = 19, lastHiddenPhase = 26; // frames

void AnnunciatorCell::ResetContext()
{
    context.InitFonts();
    context.ResetTransform();
}

static TextRenderer LabelRenderer()
{
    TextRenderer renderer(GetRegularFont());
    renderer.GetFont().SetSize(labelSize);
    return renderer;
}

int AnnunciatorLabel::Init(int x, int halfHeight, int rowY, const char* name, Color text, Color box)
{
    hold = 0;
    flashing = boxed = false;
    SetText(name);
    textColour = text;
    boxColour = box;

    TextRenderer renderer = LabelRenderer();
    left = x;
    baseline = rowY + halfHeight - int(renderer.GetLineHeight() / 2);
    return int(renderer.GetTextWidth(this->text));
}

void AnnunciatorLabel::SetText(const char* name) { snprintf(text, sizeof text, " %s ", name); }

void AnnunciatorLabel::Draw()
{
    flashPhase++;
    if (flashing && flashPhase > lastVisiblePhase) {
        if (flashPhase >= lastHiddenPhase)
            flashPhase = 0;
        return;
    }
    TextRenderer renderer = LabelRenderer();
    renderer.SetBoxStyle(boxed, textColour, boxColour);
    renderer.DrawTextAt(float(left), float(baseline), text);
}

void AnnunciatorLabel::DrawHeld()
{
    if (hold == 0)
        return;
    Draw();
    hold--;
}
