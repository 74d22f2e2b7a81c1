#pragma once

#include "kest/display/instruments/annunciators/annunciatorcell.h"

// A caption that is part of an image.
class AnnunciatorLamp {
public:
    void Init(const Rect& texture, const Rect& screen, const TextureImage* image, Color colour);
    void SetColour(Color newColour) { colour = newColour; }
    void DrawIfSet(bool lit) const;

private:
    Rect texture, screen;
    const TextureImage* image = nullptr;
    Color colour;
};

// The autopilot's modes along the top of the screen, one lamp for each bit of its annunciator word.
class AutopilotLampPanel : public AnnunciatorCell {
public:
    static constexpr int lampCount = 19;

    void Layout() override;
    void Draw() override;

private:
    void DrawLamps(uint32_t word);
    void DrawDashes();

    std::array<AnnunciatorLamp, lampCount> lamps;
};
