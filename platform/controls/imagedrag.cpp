// The image that follows the pointer: a window of its shape above all others, transparent to the mouse.
#include "platform/controls/imagelist.h"
#include "platform/user/classes.h"

namespace Layer {

struct Drag {
    HIMAGELIST image = nullptr;
    POINT hotSpot = {}, position = {};
    HWND within = nullptr; // whose frame the position counts from; null: the screen
    HWND window = nullptr; // while it is shown
};
static thread_local Drag drag;

static LRESULT DragImageProcedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message != WM_PAINT)
        return DefWindowProcA(window, message, wParam, lParam);
    PAINTSTRUCT paint;
    ImageList_DrawEx(drag.image, 0, BeginPaint(window, &paint), 0, 0, 0, 0, GetSysColor(COLOR_WINDOW),
        CLR_NONE, ILD_NORMAL);
    return !EndPaint(window, &paint);
}

static const SystemClass dragImage("DragImage", DragImageProcedure, 0, 0);

static HRGN OutlineOf(const Sprite& sprite)
{
    HRGN outline = CreateRectRgn(0, 0, 0, 0);
    for (int y = 0; y < sprite.height; y++) {
        for (int x = 0; x < sprite.width; x++) {
            const int left = x;
            while (x < sprite.width && sprite.pixels[size_t(y * sprite.width + x)] >> 31)
                x++;
            if (x == left)
                continue;
            HRGN run = CreateRectRgn(left, y, x, y + 1);
            CombineRgn(outline, outline, run, RGN_OR);
            DeleteObject(run);
        }
    }
    return outline;
}

static void Follow()
{
    RECT frame = {};
    if (drag.within)
        GetWindowRect(drag.within, &frame);
    SetWindowPos(drag.window, HWND_TOPMOST, frame.left + drag.position.x - drag.hotSpot.x,
        frame.top + drag.position.y - drag.hotSpot.y, 0, 0, SWP_NOSIZE | SWP_NOACTIVATE | SWP_SHOWWINDOW);
    UpdateWindow(drag.window);
}

}

using namespace Layer;

BOOL ImageList_BeginDrag(HIMAGELIST handle, int index, int hotSpotX, int hotSpotY)
{
    auto list = FindImageList(handle);
    if (!list || !list->Has(index))
        return FALSE;
    ImageList_EndDrag();
    drag = { MakeImageList({ list->images[size_t(index)] }), { hotSpotX, hotSpotY } };
    return TRUE;
}

// The two images are merged so that their hot spots meet.
BOOL ImageList_SetDragCursorImage(HIMAGELIST list, int index, int hotSpotX, int hotSpotY)
{
    const POINT shift = { drag.hotSpot.x - hotSpotX, drag.hotSpot.y - hotSpotY };
    HIMAGELIST merged = ImageList_Merge(drag.image, 0, list, index, shift.x, shift.y);
    if (!merged)
        return FALSE;
    const bool wasShown = drag.window != nullptr;
    ImageList_DragShowNolock(FALSE);
    ImageList_Destroy(drag.image);
    drag.image = merged;
    drag.hotSpot = { std::max(drag.hotSpot.x, hotSpotX), std::max(drag.hotSpot.y, hotSpotY) };
    return ImageList_DragShowNolock(wasShown);
}

BOOL ImageList_DragShowNolock(BOOL show)
{
    auto list = FindImageList(drag.image);
    if (!list || !list->Has(0))
        return FALSE;
    if (show && !drag.window) {
        drag.window = CreateWindowExA(WS_EX_TOOLWINDOW | WS_EX_TOPMOST | WS_EX_TRANSPARENT, "DragImage", "",
            WS_POPUP, 0, 0, list->size.cx, list->size.cy, nullptr, nullptr, nullptr, nullptr);
        SetWindowRgn(drag.window, OutlineOf(list->images[0]), FALSE);
        Follow();
    } else if (!show && drag.window) {
        DestroyWindow(drag.window);
        drag.window = nullptr;
    }
    return TRUE;
}

BOOL ImageList_DragEnter(HWND window, int x, int y)
{
    drag.within = window;
    return ImageList_DragMove(x, y) && ImageList_DragShowNolock(TRUE);
}

BOOL ImageList_DragMove(int x, int y)
{
    drag.position = { x, y };
    if (drag.window)
        Follow();
    return drag.image != nullptr;
}

BOOL ImageList_DragLeave(HWND) { return ImageList_DragShowNolock(FALSE); }

void ImageList_EndDrag()
{
    if (drag.window)
        DestroyWindow(drag.window);
    ImageList_Destroy(drag.image);
    drag = {};
}

HIMAGELIST ImageList_GetDragImage(POINT* position, POINT* hotSpot)
{
    if (position)
        *position = drag.position;
    if (hotSpot)
        *hotSpot = drag.hotSpot;
    return drag.image;
}
