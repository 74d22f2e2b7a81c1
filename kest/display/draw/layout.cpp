#include "kest/display/draw/layout.h"

#include <utility>

#include "kest/display/instruments/models/hsiviewmode.h"

static constexpr float cardHeight = 2, margin = 0.05f; // layout units
static constexpr float enlargement = 1.6f;

static Edges area;
static float unit = 1, unitY = 1;

GraphicsContext& GetGraphicsContext()
{
    static GraphicsContext context;
    return context;
}

TextRenderer& GetTextRenderer()
{
    static TextRenderer renderer(GetRegularFont());
    return renderer;
}

TextRenderer& GetBoldTextRenderer()
{
    static TextRenderer renderer(GetBoldFont());
    return renderer;
}

void ResetTextRenderer() { GetTextRenderer().ResetStyle(); }

void ResetBoldTextRenderer() { GetBoldTextRenderer().ResetStyle(); }

void SetDisplayGeometry(float top, float left, float bottom, float right)
{
    area = { left, right, bottom, top };
    const float fitting = area.Height() / (cardHeight + 2 * margin + headingBugHeight + digitalHeadingHeight);
    if (fitting > 0)
        unit = fitting;
    RescaleTextRenderers();

    static bool hasFonts = false;
    if (!std::exchange(hasFonts, true))
        GraphicsContext::InitFonts();
}

void RescaleTextRenderers()
{
    unitY = hsiViewMode.IsEnlarged() ? unit * enlargement : unit;
    const float centreY
        = area.CentreY() + (headingBugHeight - digitalHeadingHeight) * unit / 2 + unit - unitY;
    GraphicsContext* const contexts[] = { &GetGraphicsContext(), &GetTextRenderer(), &GetBoldTextRenderer() };
    for (GraphicsContext* context : contexts) {
        context->ResetTransform();
        context->Translate(area.CentreX(), centreY);
    }
}

float GetLayoutUnit() { return unit; }

float GetLayoutUnitY() { return unitY; }
