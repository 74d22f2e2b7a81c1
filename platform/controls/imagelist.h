// The pictures behind an image list's handle.
#pragma once

#include <commctrl/imagelist.h>

#include "platform/gdi/icons.h"

namespace Layer {

struct ImageList : ObjectOf<Kind::ImageList> {
    static constexpr int overlayCount = 15; // as many as ILD_OVERLAYMASK can name

    ~ImageList() override;

    bool Has(int index) const { return index >= 0 && index < int(images.size()); }
    Sprite Blank() const;

    SIZE size = {};
    bool isMasked = false;
    COLORREF background = CLR_NONE;
    std::vector<Sprite> images;
    std::vector<int> overlays = std::vector<int>(overlayCount, -1);
    HBITMAP strip = nullptr, maskStrip = nullptr; // made when somebody asks for them
};

inline std::shared_ptr<ImageList> FindImageList(HIMAGELIST handle)
{
    return handle ? Find<ImageList>(handle) : nullptr;
}

// A list of these pictures, which have one size and an alpha channel.
HIMAGELIST MakeImageList(std::vector<Sprite> images);

SIZE ImageSize(HIMAGELIST list); // 0 without a list

// A list of one image, which shows what is painted into memory of this size.
HIMAGELIST PaintedImage(SIZE size, const std::function<void(HDC)>& paint);

}
