#include "kest/components/print.h"
#include "kest/lessons/events/ask/menulayout.h"
#include "tools/bench/bench.h"

// A menu over a noisy background, where neighbouring pixels differ as in a photograph.
static void MeasureMenu()
{
    YLPE_MenuEvData menu { .fill = { .type = MenuFill::seeThrough } };
    menu.question.text = "Which of these twenty items do you choose?";
    menu.column.fill.type = MenuFill::darkened;
    menu.column.border = { .width = 4, .type = YLPE_MenuBorder::raisedShaded };
    for (int number = 1; number <= 20; number++)
        menu.items.push_back({ Printed("Item %d", number) });
    YLPE_MenuInitLayout(menu);
    const HWND window = CreateWindowExA(0, "Static", "", WS_POPUP | WS_VISIBLE, 0, 0, menu.rect.width,
        menu.rect.height, nullptr, nullptr, nullptr, nullptr);

    const YLPE_BitmapImage noTile {};
    MenuView view { window, menu, noTile };
    MenuCanvas ground(view.Client());
    uint32_t noise = 1;
    for (int y = 0; y <= ground.Part().bottom; y++) {
        for (uint32_t& pixel : ground.Row(ground.Part(), y))
            pixel = 0x406080 + ((noise = noise * 1'103'515'245 + 12'345) >> 8 & 0x0F0F0F);
    }
    view.screenCopy = ground.dc;
    PlaceItems(view);

    auto paint = [&] {
        const HDC dc = GetDC(window);
        MenuCanvas canvas(view.Client());
        DrawMenu(canvas, view);
        canvas.ShowOn(dc);
        ReleaseDC(window, dc);
    };
    Bench::Measure("paint 20 shaded items over a photograph", paint);

    MenuMouse mouse { .isEditing = false };
    Bench::Measure("move the highlight to the next", [&] {
        const MenuRect& next = view.shown[(view.highlighted + 1) % view.shown.size()];
        YLPE_MenuMouseMove(view, mouse, { next.left, next.top });
    });

    menu.fill.type = MenuFill::grey;
    Bench::Measure("paint them over a plain colour", paint);
    DestroyWindow(window);
}

static Bench::Area area("Lesson menu", MeasureMenu);
