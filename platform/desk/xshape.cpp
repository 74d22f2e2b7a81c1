#include "platform/desk/xshape.h"

#include <X11/extensions/shape.h>
#include <vector>

#include "platform/desk/xnative.h"

void Layer::ShowOnly(std::span<const RECT> parts, SDL_Window* window)
{
    const NativeWindow native(window);
    if (!native.display)
        return;
    std::vector<XRectangle> shown;
    for (const RECT& part : parts)
        shown.push_back(
            { short(part.left), short(part.top), static_cast<unsigned short>(part.right - part.left),
                static_cast<unsigned short>(part.bottom - part.top) });
    XShapeCombineRectangles(native.display, native.window, ShapeBounding, 0, 0, shown.data(),
        int(shown.size()), ShapeSet, Unsorted);
}
