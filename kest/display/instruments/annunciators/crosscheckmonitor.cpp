#include "kest/display/instruments/annunciators/crosscheckmonitor.h"

#include "kest/display/setup/systemsetup.h"

CrosscheckMonitor::CrosscheckMonitor()
{
    TextRenderer text = TextOn(context, 16);
    width = text.GetTextWidth(" No COM With ");
    height = 3.5f * text.GetLineHeight();
}

bool CrosscheckMonitor::HasCopilotDisplay() { return systemSetup.GetCopilotPfd() == optionOn; }

void CrosscheckMonitor::MoveTo(Corner place)
{
    context.ResetTransform();
    context.Translate(place.x, place.y);
}

void CrosscheckMonitor::DrawBox(float boxWidth, float boxHeight)
{
    context.SetColor(Color::Black);
    context.FillRect({ 3, boxWidth - 3, 3, boxHeight - 3 });

    constexpr float corner = cells::warningLowerLeft.Width();
    float right = boxWidth - corner, top = boxHeight - corner;
    context.SetColor(Color::Yellow);
    cells::warningLowerLeft.Draw(context, { 0, corner, 0, corner });
    cells::warningUpperLeft.Draw(context, { 0, corner, top, boxHeight });
    cells::warningUpperRight.Draw(context, { right, boxWidth, top, boxHeight });
    cells::warningLowerRight.Draw(context, { right, boxWidth, 0, corner });
    cells::warningLeft.Draw(context, { 0, corner, corner, top });
    cells::warningRight.Draw(context, { right, boxWidth, corner, top });
    cells::warningTop.Draw(context, { corner, right, top, boxHeight });
    cells::warningBottom.Draw(context, { corner, right, 0, corner });
}

void CrosscheckMonitor::DrawWords(float x, float y, float size, const char* words)
{
    TextOn(context, size, TextRenderer::Centred).DrawTextAt(x, y, words);
}

void CrosscheckMonitor::DrawWarning(Corner place, const char* upper, const char* lower, float size)
{
    MoveTo(place);
    DrawBox(width, height);
    DrawWords(width / 2, height * 2 / 3, size, upper);
    DrawWords(width / 2, height / 3, size, lower);
}

void CrosscheckMonitor::DrawMiscompare(const char* what, float x, float upperY, float lowerY)
{
    DrawWords(x, upperY, 12, what);
    DrawWords(x, lowerY, 11, "Miscompare");
}
