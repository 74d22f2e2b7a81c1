#include "kest/display/draw/widget.h"

#include <algorithm>

#include "kest/display/draw/device.h"
#include "kest/display/draw/layout.h"

void BorderedBox::Draw()
{
    auto fill = [&](Color color, float inset) {
        Context().SetColor(color);
        Context().FillRect(
            { rect.x + inset, rect.x + rect.width - inset, rect.y + inset, rect.y + rect.height - inset });
    };
    fill(frameColor, 0);
    // In a small window, a frame thinner than a pixel would lose some of its sides.
    fill(fillColor,
        frameWidth > 0 ? std::max(frameWidth, DisplayDevice::Instance().GetPixelSize()) : frameWidth);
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
