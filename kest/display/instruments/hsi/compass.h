// The heading card, and the aircraft at its centre. Like everything of the HSI they are drawn in the global
// context, whose origin is that centre.
#pragma once

#include "kest/display/instruments/shapes.h"

class Compass : public Widget {
public:
    void Layout() override;
    void Draw() override;

protected:
    virtual bool IsLabelVisible(int bearing) const = 0;
    virtual void DrawCard(float heading) const = 0;
    virtual void DrawFixedMarks() const = 0;

    // The card is six copies of one picture, each 60 degrees wide and the first from 55 on. A part of one is
    // given in fractions of its straight outer edge.
    static constexpr int sectors = 6;
    static constexpr float SectorStart(int sector) { return 60.0f * sector + 55; }
    void DrawSector(int sector, float from = 0, float to = 1) const;
    void DrawDiagonalMarks() const;

    float axisMarkInner = 0, axisMarkOuter = 0;

private:
    static constexpr int labelStep = 30;

    void DrawLabels(float heading) const;

    std::array<Corner, sectors + 1> outer {}, inner {};
    std::array<Corner, 360 / labelStep> labels {};
    float labelSize = 0;
    float diagonalMarkInner = 0, diagonalMarkOuter = 0; // along either axis
};

class FullRoseCompass : public Compass {
    bool IsLabelVisible(int bearing) const override { return bearing >= 0 && bearing <= 360; }
    void DrawCard(float heading) const override;
    void DrawFixedMarks() const override;
};

// Only the 120 degrees ahead.
class ArcCompass : public Compass {
    bool IsLabelVisible(int bearing) const override;
    void DrawCard(float heading) const override;
    void DrawFixedMarks() const override { DrawDiagonalMarks(); }
};

class AircraftSymbol : public ColouredImageShape {
public:
    AircraftSymbol()
        : ColouredImageShape(cells::aircraft.image, Color::White)
    {
    }
    void Layout() override;
};
