#pragma once

#include "kest/display/instruments/attitude/adiwidget.h"

// Sky, ground, horizon and pitch ladder. In the ball's frame y is in degrees of pitch, 0 at the true horizon.
class ADIBall : public AdiWidget {
public:
    void Layout() override;
    void Draw() override;

private:
    struct RungSize {
        float halfWidth, halfHeight;
    };

    void DrawSkyGround();
    void DrawHorizonLineHeading(float horizon);
    void DrawPitchScale();
    RungSize GetRungSize(int rung) const;
    static Cell GetRungTexture(int rung);
    void DrawRungSymbol(int rung, float halfWidth);
    void DrawVerticalSymbol(float at, float halfWidth);

    GraphicsContext ball { &attitudeContext };
    float numeralWidth = 5;
    float pitch = 0, roll = 0; // as displayed
};
