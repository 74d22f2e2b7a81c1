// What the annunciations are made of. They are drawn in the screen's own coordinates.
#pragma once

#include "kest/display/draw/widget.h"

#include <cstdint>

class AnnunciatorCell : public Widget {
public:
    virtual void DrawBackground() { }
    virtual void ResetContext(); // before Layout and Draw

protected:
    GraphicsContext context;
};

// A word with a blank on either side.
class AnnunciatorLabel {
public:
    // Answers its width, by which the next one is placed.
    int Init(int x, int halfHeight, int rowY, const char* name, Color text, Color box = Color::Black);

    void Draw();
    void DrawHeld(); // for as many frames as its hold says

    void SetText(const char* name);
    void SetTextColour(Color colour) { textColour = colour; }
    void SetBoxColour(Color colour) { boxColour = colour; }
    void SetBoxed(bool on) { boxed = on; }
    void SetFlashing(bool on) { flashing = on; }
    void SetHold(uint16_t frames) { hold = frames; }

private:
    int left = 0, baseline = 0;
    Color textColour, boxColour;
    char text[32] = {};
    uint8_t flashPhase = 0;
    bool flashing = false, boxed = false;
    uint16_t hold = 0;
};
