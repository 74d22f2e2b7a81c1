// The labels on the screen beside the bezel's line keys. Each is told of every input, not just its own.
#pragma once

#include "kest/display/common/bezelcodes.h"
#include "kest/display/instruments/shapes.h"

class SoftKey : public Widget {
public:
    void Layout() override;
    void Draw() override;
    virtual void OnKey(int code, bool pressed, int steps) = 0;
    virtual void Release() { active = false; } // when its tab is opened anew

    void SetBezelPosition(int code); // a code that is no line key leaves the rectangle as it is
    void ResetPosition();
    int GetBezelCode() const { return bezelCode; }
    const Edges& GetRect() const { return rect; }

    void Activate() { active = true; }
    void Deactivate() { active = false; }
    bool IsActive() const { return active; }
    void SetVisible(bool shown) { visible = shown; }
    bool IsVisible() const { return visible; }

    static void ResetContext(); // once a frame, before keys are drawn

protected:
    virtual void SetRect() = 0;
    virtual void SetImageRects() = 0;
    virtual void MeasureLabel() = 0;
    virtual void DrawFrame();
    virtual void DrawLabel() = 0;

    Corner At(float across, float up) const; // on the screen, from shares of the key's width and height
    void DrawCaptionText(const char* text, Corner centre);
    static void DrawPicture(const Cell& cell, Corner centre, float width, float height, Color colour);

    static GraphicsContext context; // in the screen's coordinates

    int bezelCode = 0;
    Edges rect;
    const Cell *normalFrame = nullptr, *pressedFrame = nullptr;
    bool active = false, visible = true;
    Color captionColour = Color::White, valueColour = Color::White;
};

// A caption over a window with a value.
class LabelKey : public SoftKey {
public:
    void Draw() override;

protected:
    static constexpr float valueAreaWidth = 62;

    void SetImageRects() override;
    void DrawLabel() override;
    virtual void DrawValue() = 0;

    void SetCaption(const char* text, float margin, const Cell& picture); // drawn as the picture

    // As large as fits. So many `marked` characters, from the first marked one on, are black on magenta.
    void DrawValueText(const char* text, float room = valueAreaWidth, int firstMarked = 0, int marked = 0);

private:
    Cell caption = cells::noHint;
    float captionWidth = 0, captionHeight = 0;
};

class TwoLineKey : public SoftKey {
protected:
    void SetImageRects() override;
    void DrawLabel() override;
    void SetLines(const char* upper, const char* lower);

private:
    char upperLine[16] = "", lowerLine[16] = "";
};
