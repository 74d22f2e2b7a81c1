#include "platform/shell/icons.h"

#include "platform/controls/imagelist.h"
#include "platform/gdi/icondrawing.h"

namespace Layer {

// Edges lie on even coordinates and are two wide: so the small icons stay sharp.
constexpr COLORREF white = RGB(255, 255, 255), ink = RGB(96, 104, 116), blue = RGB(24, 72, 168);
constexpr COLORREF folderEdge = RGB(168, 124, 24), folderBack = RGB(226, 180, 68),
                   folderFront = RGB(252, 220, 120);

static void DrawFile(IconDrawing& drawing)
{
    drawing.Shape(ink, { { 4, 2 }, { 20, 2 }, { 28, 10 }, { 28, 30 }, { 4, 30 } });
    drawing.Shape(white, { { 6, 4 }, { 18, 4 }, { 18, 12 }, { 26, 12 }, { 26, 28 }, { 6, 28 } });
    drawing.Shape(RGB(214, 220, 228), { { 20, 5 }, { 25, 10 }, { 20, 10 } });
    for (int y : { 14, 18, 22 })
        drawing.Box(RGB(176, 190, 210), { 10, y, 22, y + 2 });
}

static void DrawFolderBack(IconDrawing& drawing, int right)
{
    drawing.Shape(folderEdge, { { 0, 4 }, { 12, 4 }, { 15, 6 }, { right, 6 }, { right, 28 }, { 0, 28 } });
    drawing.Shape(
        folderBack, { { 2, 6 }, { 11, 6 }, { 14, 8 }, { right - 2, 8 }, { right - 2, 26 }, { 2, 26 } });
}

static void DrawFolder(IconDrawing& drawing)
{
    DrawFolderBack(drawing, 30);
    drawing.Box(folderFront, { 2, 12, 28, 26 });
}

static void DrawOpenFolder(IconDrawing& drawing)
{
    DrawFolderBack(drawing, 28);
    drawing.Shape(folderEdge, { { 6, 12 }, { 32, 12 }, { 27, 28 }, { 0, 28 } });
    drawing.Shape(folderFront, { { 7, 14 }, { 29, 14 }, { 25, 26 }, { 3, 26 } });
}

static void DrawDrive(IconDrawing& drawing)
{
    drawing.Shape(ink, { { 6, 8 }, { 26, 8 }, { 32, 16 }, { 32, 26 }, { 0, 26 }, { 0, 16 } });
    drawing.Shape(RGB(232, 235, 240), { { 7, 10 }, { 25, 10 }, { 30, 16 }, { 2, 16 } });
    drawing.Box(RGB(188, 194, 204), { 2, 18, 30, 24 });
    drawing.Box(RGB(0, 176, 64), { 24, 20, 28, 22 });
}

static void DrawLinkArrow(IconDrawing& drawing)
{
    drawing.Box(ink, { 0, 16, 16, 32 });
    drawing.Box(white, { 2, 18, 14, 30 });
    drawing.Shape(blue, { { 6, 20 }, { 12, 20 }, { 12, 26 }, { 10, 24 }, { 5, 29 }, { 3, 27 }, { 8, 22 } });
}

static void DrawLink(IconDrawing& drawing)
{
    DrawFile(drawing);
    DrawLinkArrow(drawing);
}

static void DrawParentFolder(IconDrawing& drawing)
{
    DrawFolder(drawing);
    drawing.Shape(blue, { { 15, 9 }, { 23, 18 }, { 18, 18 }, { 18, 26 }, { 12, 26 }, { 12, 18 }, { 7, 18 } });
}

static void DrawNewFolder(IconDrawing& drawing)
{
    constexpr COLORREF green = RGB(0, 140, 56);
    DrawFolder(drawing);
    drawing.Box(green, { 22, 0, 28, 14 });
    drawing.Box(green, { 18, 4, 32, 10 });
}

static HIMAGELIST DrawAll(int size)
{
    constexpr void (*drawers[shellIconCount])(IconDrawing&) = { DrawFile, DrawFolder, DrawOpenFolder,
        DrawDrive, DrawLink, DrawLinkArrow, DrawParentFolder, DrawNewFolder };
    std::vector<Sprite> images;
    for (auto draw : drawers) {
        IconDrawing drawing;
        draw(drawing);
        images.push_back(drawing.Finish(size));
    }
    HIMAGELIST list = MakeImageList(std::move(images));
    ImageList_SetOverlayImage(list, linkOverlayIcon, linkOverlay);
    FindImageList(list)->isPermanent = true;
    return list;
}

HIMAGELIST SystemImages(bool isSmall)
{
    if (isSmall) {
        static const HIMAGELIST small = DrawAll(16);
        return small;
    }
    static const HIMAGELIST large = DrawAll(32);
    return large;
}

}
