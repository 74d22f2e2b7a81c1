// The wrappers of trees, lists and image lists, where they do more than send one message.
#include "kest/VIWIN/imagelist.h"
#include "kest/VIWIN/listbox.h"
#include "kest/VIWIN/listview.h"
#include "kest/VIWIN/treeview.h"
#include "tests/kest/VIWIN/controls.h"

#include <layertest.h>

constexpr RECT place = { 0, 0, 150, 90 };

TEST_F(Controls, ATreeIsSearchedOneLevelDeep)
{
    ITreeView tree;
    tree.Create(WS_CHILD, &place, parent, instance, 1);
    const HTREEITEM air = tree.InsertItemText(nullptr, "Air"),
                    engine = tree.InsertItemText(nullptr, "Engine");
    const HTREEITEM oil = tree.InsertItemText(engine, "Oil");
    tree.InsertItemText(oil, "Pressure");
    EXPECT_EQ(tree.FindItemByText("ENGINE", nullptr, false), engine);
    EXPECT_EQ(tree.FindItemByText("oil", nullptr, false), nullptr);
    EXPECT_EQ(tree.FindItemByText("oil", nullptr, true), oil);
    EXPECT_EQ(tree.FindItemByText("Pressure", nullptr, true), nullptr);
    EXPECT_EQ(tree.FindItemByText("Air", engine, true), nullptr);
    EXPECT_EQ(tree.FindChildByText("Oil", engine), oil);
    EXPECT_EQ(tree.FindChildByText("Engine", air), nullptr) << "an item without children";
    tree.DeleteChildren(engine);
    EXPECT_EQ(tree.GetCount(), 2);
}

TEST_F(Controls, ATreeItemHasImagesAParameterAndACheck)
{
    ITreeView tree;
    tree.Create(WS_CHILD | WS_VISIBLE, &place, parent, instance, 1);
    const LPARAM pointer = reinterpret_cast<LPARAM>(&tree);
    const HTREEITEM item = tree.InsertItemText(nullptr, std::string(300, 'i').c_str(), 3, -1, pointer);
    TVITEMA images = { .mask = TVIF_SELECTEDIMAGE, .hItem = item };
    tree.GetItem(&images);
    EXPECT_EQ(images.iSelectedImage, 3);
    EXPECT_EQ(tree.GetSelectedItemParam(), 0);
    tree.SelectItem(item);
    EXPECT_EQ(tree.GetSelectedItemParam(), pointer);

    EXPECT_EQ(tree.GetCheck(item), -1);
    tree.SetCheck(item, true);
    EXPECT_TRUE(tree.IsChecked(item));
    char text[400];
    tree.RefreshItem(item);
    tree.GetItemText(item, text, sizeof text);
    EXPECT_EQ(strlen(text), 254u);

    RECT label;
    ASSERT_TRUE(tree.GetItemRect(item, &label, TRUE));
    SetCursorPos(label.left + 5, label.top + 5);
    Layer::WaitUntilIdle();
    EXPECT_EQ(tree.LabelAtCursor(), item);
    EXPECT_EQ(tree.IconAtCursor(), nullptr);
}

TEST_F(Controls, AListViewMovesItsSelectionButNotItsFocus)
{
    IListView list;
    list.Create(WS_CHILD | LVS_LIST, &place, parent, instance, 1);
    for (const char* text : { "a", "b", "c" })
        list.SetItemParam(list.InsertItemText(text), *text);
    char text[10] = "stale";
    EXPECT_EQ(list.GetSelectedItemText(text, sizeof text), -1);
    EXPECT_STREQ(text, "");
    EXPECT_EQ(list.GetSelectedItemParam(), 0);
    EXPECT_EQ(list.GetItemParam(3), -1);
    list.SetItemState(0, LVIS_SELECTED | LVIS_FOCUSED, LVIS_SELECTED | LVIS_FOCUSED);
    list.SelectItem(list.FindItemByText(-1, "C"));
    EXPECT_EQ(list.GetSelectedCount(), 1);
    EXPECT_EQ(list.GetSelectedItemParam(), 'c');
    EXPECT_EQ(list.GetNextItem(-1, LVNI_FOCUSED), 0);

    EXPECT_EQ(list.GetColumnCount(), 0);
    list.InsertColumn(0, "Size", 40, LVCFMT_RIGHT);
    LVCOLUMNA column = { .mask = LVCF_FMT | LVCF_WIDTH };
    list.GetColumn(0, &column);
    EXPECT_EQ(std::tuple(list.GetColumnCount(), column.cx, column.fmt), std::tuple(1, 40, LVCFMT_LEFT));
}

TEST_F(Controls, AListBoxTakesDataAndTellsOfASelectionOnRequest)
{
    IListBox list;
    list.Create(WS_CHILD, &place, parent, instance, 12);
    list.AddStringData("none", IListBox::noData);
    list.InsertStringData(0, "minus", -1);
    EXPECT_EQ(std::pair(list.GetItemData(0), list.GetItemData(1)), std::pair(LRESULT(-1), LRESULT(0)));
    char text[10];
    EXPECT_EQ(list.GetCurSelText(text), LB_ERR);
    TakeCommand();
    list.SetCurSel(0, false);
    EXPECT_EQ(TakeCommand(), std::pair(0, 0));
    list.SetCurSel(1, true);
    EXPECT_EQ(TakeCommand(), std::pair(12, LBN_SELCHANGE));
}

TEST(ImageListHolder, TheFirstFileFixesTheSizeAndOnlyAGivenListIsLetGo)
{
    IImageList images;
    EXPECT_EQ(images.AddBitmapFile("none.bmp"), 0);
    EXPECT_FALSE(images.handle);
    for (int index : { 0, 1 })
        EXPECT_EQ(images.AddBitmapFile(SOURCE_FOLDER "/tests/platform/modules/loaded/dots.bmp"), index);
    EXPECT_FALSE(images.Attach(nullptr));
    images.Detach();
    EXPECT_EQ(images.GetImageCount(), 2);
    IImageList borrower(images.handle);
    borrower.Detach();
    EXPECT_FALSE(borrower.handle);
    EXPECT_TRUE(images.Destroy());
}
