// The parts that the instruments are drawn with: boxes with a border, and sprites from the texture atlas.
#pragma once

#include "kest/display/draw/context.h"

class Widget {
public:
    virtual ~Widget() = default;
    virtual void Layout() = 0;
    virtual void Draw() = 0;
};

// A filled box with a border, in the screen's coordinates unless it was given another context.
class BorderedBox {
public:
    BorderedBox() = default;
    explicit BorderedBox(GraphicsContext& context) { SetContext(context); }
    virtual ~BorderedBox() = default;

    virtual void Draw();
    virtual void Reset();

    void SetContext(GraphicsContext& context) { borrowed = &context; }
    void SetRect(float x, float y, float width, float height) { rect.Set(x, y, width, height); }
    void SetFrameWidth(float width) { frameWidth = width; }
    void SetFrameColor(Color color) { frameColor = color; }
    void SetFillColor(Color color) { fillColor = color; }

protected:
    GraphicsContext& Context() { return borrowed ? *borrowed : own; }

    Rect rect;
    float frameWidth = 1;
    Color fillColor = Color::Black;
    Color frameColor = Color::White;

private:
    GraphicsContext own;
    GraphicsContext* borrowed = nullptr;
};

// A rectangle of an image, stretched over a rectangle of a context and tinted with the context's colour.
struct Sprite {
    Edges texture;
    Edges screen;
    const TextureImage* image = nullptr;
    bool mirrored = false; // left to right

    void Set(const Edges& newTexture, const Edges& newScreen, const TextureImage* newImage);
    void Draw(GraphicsContext& context) const;
};

// A sprite as a widget, drawn in the global context; each shape's Layout sets its rectangles.
class ImageShape : public Widget {
public:
    explicit ImageShape(const TextureImage* image)
        : image(image)
    {
    }
    void Draw() override;

    const TextureImage* image;
    Edges screen;
    Edges texture;
};

class ColouredImageShape : public ImageShape {
public:
    ColouredImageShape(const TextureImage* image, Color colour)
        : ImageShape(image)
        , colour(colour)
    {
    }
    void Layout() override { } // for shapes that their owner lays out
    void Draw() override;

    Color colour;
};
