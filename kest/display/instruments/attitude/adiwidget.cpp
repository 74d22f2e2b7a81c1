#include "kest/display/instruments/attitude/adiwidget.h"

bool AttitudeFailed;
GraphicsContext attitudeContext;

void AdiWidget::PrepareContext()
{
    GraphicsContext::InitFonts();
    float screenTop = GraphicsContext::GetScreenHeight(); // clip boxes are measured down from it
    attitudeContext.ResetTransform();
    attitudeContext.SetClipRect(
        screenTop - attitudeArea.top, attitudeArea.left, screenTop - attitudeArea.bottom, attitudeArea.right);
    attitudeContext.Translate(attitudeArea.CentreX(), attitudeArea.CentreY());
    attitudeContext.Scale(pixelsPerDegree, pixelsPerDegree);
}
