#include "platform/gdi/systemicons.h"

#include <algorithm>
#include <winuser.h>

#include "platform/gdi/icondrawing.h"

namespace Layer {

constexpr COLORREF white = RGB(255, 255, 255);

static void DrawWindow(IconDrawing& drawing)
{
    drawing.Shape(RGB(64, 64, 64), { { 3, 5 }, { 29, 5 }, { 29, 27 }, { 3, 27 } });
    drawing.Shape(RGB(10, 36, 106), { { 4, 6 }, { 28, 6 }, { 28, 11 }, { 4, 11 } });
    drawing.Shape(white, { { 4, 12 }, { 28, 12 }, { 28, 26 }, { 4, 26 } });
}

static void DrawStop(IconDrawing& drawing)
{
    drawing.Disc(RGB(128, 0, 0), 1);
    drawing.Disc(RGB(230, 20, 20), 2);
    drawing.Shape(white, { { 9, 12 }, { 12, 9 }, { 23, 20 }, { 20, 23 } });
    drawing.Shape(white, { { 20, 9 }, { 23, 12 }, { 12, 23 }, { 9, 20 } });
}

static void DrawWarning(IconDrawing& drawing)
{
    drawing.Shape(RGB(0, 0, 0), { { 16, 1 }, { 31, 29 }, { 1, 29 } });
    drawing.Shape(RGB(255, 220, 0), { { 16, 4 }, { 29, 28 }, { 3, 28 } });
    drawing.Letter('!', RGB(0, 0, 0));
}

static void DrawNote(IconDrawing& drawing, char letter)
{
    drawing.Disc(RGB(0, 0, 128), 1);
    drawing.Disc(white, 2);
    drawing.Letter(letter, RGB(0, 0, 200));
}

struct SystemIcon {
    LPCSTR name;
    void (*draw)(IconDrawing&);
};

HICON MakeSystemIcon(int number, UINT kind)
{
    static const SystemIcon icons[] = {
        { IDI_APPLICATION, DrawWindow },
        { IDI_HAND, DrawStop },
        { IDI_QUESTION, [](IconDrawing& drawing) { DrawNote(drawing, '?'); } },
        { IDI_EXCLAMATION, DrawWarning },
        { IDI_ASTERISK, [](IconDrawing& drawing) { DrawNote(drawing, 'i'); } },
    };
    static const LPCSTR cursors[] = { IDC_ARROW, IDC_IBEAM, IDC_WAIT, IDC_CROSS, IDC_SIZENWSE, IDC_SIZENESW,
        IDC_SIZEWE, IDC_SIZENS, IDC_SIZEALL, IDC_NO, IDC_HAND }; // as in desk/pointer.cpp
    const LPCSTR name = MAKEINTRESOURCEA(number);
    auto icon = std::make_shared<Icon>();
    if (kind == IMAGE_CURSOR) {
        if (!std::ranges::count(cursors, name))
            return nullptr;
        icon->systemNumber = number;
    } else {
        const auto found = std::ranges::find(icons, name, &SystemIcon::name);
        if (found == std::end(icons))
            return nullptr;
        IconDrawing drawing;
        found->draw(drawing);
        icon->sprite = drawing.Finish();
    }
    return HICON(AddGraphic(std::move(icon)));
}

}
