// Image lists, and the controls that only show or drag their images.
#include <winbase.h>

#include "tests/platform/controls/views.h"

class ImageLists : public ViewForm {
protected:
    // What the image leaves of a grey ground.
    static COLORREF Drawn(HIMAGELIST list, int index, UINT style = ILD_NORMAL, POINT at = {})
    {
        HDC dc = CreateCompatibleDC(nullptr);
        HBITMAP sheet = Fields(20, { grey });
        SelectObject(dc, sheet);
        ImageList_Draw(list, index, dc, 0, 0, style);
        const COLORREF color = GetPixel(dc, at.x, at.y);
        DeleteDC(dc);
        DeleteObject(sheet);
        return color;
    }

    static constexpr COLORREF grey = RGB(100, 100, 100);
};

TEST_F(ImageLists, CutStripsAndDrawThroughMasksAndOverlays)
{
    HIMAGELIST list = Images(4, { red, white, blue });
    EXPECT_EQ(ImageList_Add(list, Fields(4, { green, green }), Fields(4, { 0, white })), 3);
    EXPECT_EQ(ImageList_Add(list, Fields(2, { green }), nullptr), 5) << "a smaller one counts too";
    const COLORREF expected[] = { red, grey, blue, green, grey, green, grey };
    for (int index = 0; index < 7; index++)
        EXPECT_EQ(Drawn(list, index), expected[index]) << index;

    ImageList_SetOverlayImage(list, 5, 1);
    EXPECT_EQ(Drawn(list, 0, INDEXTOOVERLAYMASK(1)), green);
    EXPECT_EQ(Drawn(list, 0, INDEXTOOVERLAYMASK(1), { 3, 3 }), red);
    ImageList_SetBkColor(list, blue);
    EXPECT_EQ(Drawn(list, 1), blue);
    EXPECT_EQ(Drawn(list, 1, ILD_TRANSPARENT), grey);
    IMAGEINFO info;
    ASSERT_TRUE(ImageList_GetImageInfo(list, 2, &info));
    EXPECT_EQ(info.rcImage.right, 4) << "callers put their text there";
}

TEST_F(ImageLists, ImagesAreMovedCopiedAndMerged)
{
    HIMAGELIST list = Images(4, { red, green, blue }), copy = ImageList_Duplicate(list);
    ImageList_Copy(list, 0, list, 2, ILCF_SWAP);
    ImageList_Remove(list, 1);
    EXPECT_EQ(ImageList_ReplaceIcon(list, -1, ImageList_GetIcon(copy, 1, ILD_NORMAL)), 2);
    EXPECT_EQ((std::array { Drawn(list, 0), Drawn(list, 1), Drawn(list, 2), Drawn(copy, 0) }),
        (std::array { blue, red, green, red }));

    HIMAGELIST both = ImageList_Merge(copy, 0, copy, 1, -2, 2);
    EXPECT_EQ((std::array { Drawn(both, 0), Drawn(both, 0, 0, { 5, 0 }), Drawn(both, 0, 0, { 3, 3 }) }),
        (std::array { grey, red, green }));
    EXPECT_TRUE(ImageList_Destroy(list));
    EXPECT_FALSE(ImageList_Destroy(list));
    EXPECT_EQ(ImageList_Add(list, Fields(4, { red }), nullptr), -1);
}

TEST_F(ImageLists, ADraggedImageFollowsAndHidesNothingFromTheMouse)
{
    ImageList_BeginDrag(Images(10, { red }), 0, 5, 5);
    ImageList_DragEnter(parent, 50, 50);
    ImageList_DragMove(100, 80);
    WaitUntilIdle();
    EXPECT_EQ((std::array { PixelAt(50, 50), PixelAt(95, 75), PixelAt(94, 75) }),
        (std::array { white, red, white }));
    EXPECT_EQ(WindowFromPoint({ 100, 80 }), parent);
    ImageList_DragLeave(parent);
    ImageList_EndDrag();
    WaitUntilIdle();
    EXPECT_EQ(PixelAt(100, 80), white);
}

TEST_F(ImageLists, AnExtendedComboBoxKeepsThemWithTheirItems)
{
    view = Add(WC_COMBOBOXEXA, "", CBS_SIMPLE, { 0, 0, 150, 120 });
    Send(view, CBEM_SETIMAGELIST, 0, LONG_PTR(Images(20, { red, green })));
    char name[] = "Folder", text[20] = "";
    constexpr UINT all = CBEIF_TEXT | CBEIF_IMAGE | CBEIF_SELECTEDIMAGE | CBEIF_INDENT | CBEIF_LPARAM;
    SendText(view, CB_ADDSTRING, 0, "plain");
    EXPECT_EQ(SendRecord(CBEM_INSERTITEM, 0, COMBOBOXEXITEMA { all, -1, name, 0, 0, 1, 0, 3, 77 }), 1);
    SendText(view, CB_INSERTSTRING, 0, "first");
    Send(view, CB_DELETESTRING, 1);
    COMBOBOXEXITEMA item = { all, 1, text, sizeof text };
    ASSERT_TRUE(SendRecord(CBEM_GETITEM, 0, item));
    EXPECT_EQ(std::tuple(std::string(text), item.iIndent, item.lParam), std::tuple("Folder", 3, 77));

    const RECT beforeIndent = { 0, 22, 30, 100 }, behindIndent = { 30, 22, 60, 100 };
    EXPECT_FALSE(Shows(red, beforeIndent));
    EXPECT_TRUE(Shows(red, behindIndent));
    Click(80, 52);
    EXPECT_EQ(TextOf(view), "Folder");
    EXPECT_TRUE(Shows(green, behindIndent));
}

TEST_F(Form, ADragListTellsWhereAnItemIsDropped)
{
    HWND list = Add("ListBox", "", LBS_NOINTEGRALHEIGHT, { 20, 0, 100, 100 });
    Send(list, LB_SETITEMHEIGHT, 0, 20);
    for (const char* text : { "a", "b", "c" })
        SendText(list, LB_ADDSTRING, 0, text);
    ASSERT_TRUE(MakeDragList(list));
    std::string told;
    answer = [&](HWND, UINT message, WPARAM, LPARAM lParam) -> std::optional<LRESULT> {
        if (message != RegisterWindowMessageA(DRAGLISTMSGSTRING))
            return {};
        const auto& info = *reinterpret_cast<DRAGLISTINFO*>(lParam);
        const int item = LBItemFromPt(list, info.ptCursor, FALSE);
        DrawInsert(parent, list, info.uNotification == DL_DRAGGING ? item : -1);
        const std::string step = "BMDC"[info.uNotification - DL_BEGINDRAG] + std::to_string(item);
        told += told.ends_with(step) ? "" : step;
        return TRUE;
    };
    StopClock();
    Drag(50, 10, 50, 50);
    EXPECT_EQ(std::exchange(told, {}), "B0M2D2");
    EXPECT_EQ(Send(list, LB_GETCURSEL), 0);

    MoveMouse(50, 50);
    PressButton(VK_LBUTTON, true);
    MoveMouse(50, 30);
    WaitUntilIdle();
    EXPECT_EQ(Shown(parent, 16, 20), 0u) << "the mark";
    TypeKey(VK_ESCAPE);
    PressButton(VK_LBUTTON, false);
    WaitUntilIdle();
    EXPECT_EQ(told, "B2M1C1");
    EXPECT_EQ(Shown(parent, 16, 20), white);
}
