#include "kest/lessons/events/show/pointer.h"
#include "tests/kest/lessons/show/shown.h"

#include <filesystem>

class Pointers : public Shown {
protected:
    static constexpr int styleBox = 103, previewArea = 354;

    static std::string Pointer(int style, int x)
    {
        return Event("<EVENT.POINTER STYLE='" + std::to_string(style) + "'><LOCATION X='" + std::to_string(x)
            + "' Y='700'/></EVENT.POINTER>");
    }

    static bool IsArrow(int x, int y)
    {
        const COLORREF color = Layer::PixelAt(x, y);
        return GetRValue(color) == 255 && GetBValue(color) < 50;
    }
};

TEST_F(Pointers, PointTheirWayAndCoverOnlyTheirOwnPixels)
{
    constexpr POINT ways[]
        = { { 0, -1 }, { 0, 1 }, { 1, 0 }, { -1, 0 }, { 1, -1 }, { -1, -1 }, { 1, 1 }, { -1, 1 } };
    std::string events;
    for (int style = 0; style < 8; style++)
        events += Pointer(style, style * 100);
    Play(events + Say("wait"));
    Frames(8);
    Picture("pointers");
    for (int style = 0; style < 8; style++) {
        const HWND window = Windows().at(style);
        EXPECT_EQ(PlaceOf(window), (LessonRect { style * 100, 700, 64, 64 }));
        EXPECT_NE(WindowFromPoint({ style * 100 + 2, 702 }), window);

        // Only the head is wider than the shaft.
        const auto [east, south] = ways[style];
        const int step = east && south ? 7 : 10, x = style * 100 + 32 + south * step, y = 732 - east * step;
        EXPECT_TRUE(IsArrow(x + east * step, y + south * step)) << style;
        EXPECT_FALSE(IsArrow(x - east * step, y - south * step)) << style;
    }
}

TEST_F(Pointers, AMissingPictureIsReportedAndTheLessonGoesOn)
{
    std::filesystem::remove(lessons + "/ptrsw1.bmp");
    Play(Pointer(7, 100) + Pointer(8, 200) + Say("reached"));
    Frames(3);
    EXPECT_EQ(Boxes(),
        (Texts {
            "SouthWest pointer bitmap has not been found", "Custom pointer bitmap has not been found" }));
    EXPECT_EQ(Said(), Texts { "reached" });
}

TEST_F(Pointers, AreChosenDraggedAndTestedInTheirDialog)
{
    YLPE_Event& event = Load(Event("<EVENT.POINTER/>")).segments[0].events[0];
    const HWND dialog = Edit(event);
    RECT preview {};
    GetWindowRect(GetDlgItem(dialog, previewArea), &preview);
    const int x = (preview.left + preview.right) / 2, y = (preview.top + preview.bottom) / 2;
    EXPECT_FALSE(IsArrow(x + 20, y));
    Choose(dialog, styleBox, 2);
    EXPECT_TRUE(IsArrow(x + 20, y));
    EXPECT_EQ(Layer::PixelAt(x - 30, y - 30), GetSysColor(COLOR_BTNFACE));

    Push(dialog, EventDialog::editButton);
    EXPECT_FALSE(IsWindowVisible(dialog));
    const int caption = GetSystemMetrics(SM_CYCAPTION);
    Drag({ 65, caption + 5 }, { 400, 400 }); // beside it
    Drag({ 64, caption + 5 }, { 264, 705 });
    EXPECT_TRUE(IsArrow(252, 732));
    EXPECT_FALSE(IsArrow(52, caption + 32));
    DoubleClick(900, 900);
    EXPECT_EQ(RectInFields(dialog), (LessonRect { 200, 700 }));

    Fill(dialog, EventDialog::xField, "300");
    Push(dialog, EventDialog::testButton);
    EXPECT_TRUE(IsArrow(352, 732));
    DoubleClick(352, 732);
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(event.As<YLPE_PointerEvData>().style, 2);
    EXPECT_EQ(event.As<YLPE_PointerEvData>().rect, (LessonRect { 300, 700, 64, 64 }));
    ExpectSavedWhole();
}
