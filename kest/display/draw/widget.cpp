#include "kest/display/draw/widget.h"

#include <algorithm>

#include "kest/display/draw/device.h"
#include "kest/display/draw/layout.h"

void BorderedBox::Draw()
{
    const Edges outer = { rect.x, rect.x + rect.width, rect.y, rect.y + rect.height };
    Context().SetColor(frameColor);
    Context().FillRect(outer);

    // In a small window, a frame thinner than a pixel would lose some of its sides.
    const Extent pixel = frameWidth > 0 ? DisplayDevice::Instance().GetPixelSize() : Extent {};
    const float x = std::max(frameWidth, pixel.width), y = std::max(frameWidth, pixel.height);
    Context().SetColor(fillColor);
    Context().FillRect({ outer.left + x, outer.right - x, outer.bottom + y, outer.top - y });
}

void BorderedBox::Reset()
{
    Context().InitFonts();
    Context().ResetTransform();
    Context().DisableClip();
}

void Sprite::Set(const Edges& newTexture, const Edges& newScreen, const TextureImage* newImage)
{
    texture = newTexture;
    screen = newScreen;
    image = newImage;
}

void Sprite::Draw(GraphicsContext& context) const
{
    const float left = mirrored ? texture.right : texture.left,
                right = mirrored ? texture.left : texture.right;
    context.SetTexture(image);
    context.DrawTexturedTriangle(screen.left, screen.top, screen.right, screen.top, screen.left,
        screen.bottom, left, texture.top, right, texture.top, left, texture.bottom);
    context.TexturedStripVertex(screen.right, screen.bottom, right, texture.bottom);
}

void ImageShape::Draw() { Sprite { texture, screen, image }.Draw(GetGraphicsContext()); }

void ColouredImageShape::Draw()
{
    GetGraphicsContext().SetColor(colour);
    ImageShape::Draw();
}
