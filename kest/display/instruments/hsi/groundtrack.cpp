#include "kest/display/instruments/hsi/groundtrack.h"

#include "kest/display/common/maths.h"
#include "kest/display/draw/layout.h"
#include "kest/display/instruments/areas.h"
#include "kest/display/instruments/hsi/inputs.h"
#include "kest/display/instruments/shapes.h"

void GroundTrack::Layout()
{
    float radius = GetLayoutUnitY();
    screen = { -0.0517f * radius, 0.0517f * radius, 0, 1.0776f * radius };
    texture = cells::groundTrack;
}

void GroundTrack::Draw()
{
    try {
        DrawAt(FromEitherGps([](const GPSPositionClient& gps) { return Finite(gps.GetGroundTrack()); }));
    } catch (const Bel::Client::Exception& failure) {
        failure.AddContext("GPS config in GroundTrack");
    }
}

void GroundTrack::DrawAt(double track) // magnetic
{
    GraphicsContext& context = GetGraphicsContext();
    MatrixScope scope(context);
    ClipScope clip = ClipToScreen(context, { hsiArea.left, hsiArea.right, hsiArea.bottom + 10, hsiArea.top });
    try {
        context.Rotate(float(Wrap360(MagneticHeading() - track)));
        ColouredImageShape::Draw();
    } catch (const Bel::Client::Exception& failure) {
        failure.AddContext("in GroundTrack");
    }
}
