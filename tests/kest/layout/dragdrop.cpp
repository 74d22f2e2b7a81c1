// The objects that carry a dragged panel.
#include "kest/layout/editor/dragdrop.h"

#include <gtest/gtest.h>

class Dragged : public testing::Test {
protected:
    static constexpr CLIPFORMAT panelFormat = 0xC123;

    void Store(CLIPFORMAT kind, HGLOBAL block)
    {
        FORMATETC format { kind, nullptr, DVASPECT_CONTENT, -1, TYMED_HGLOBAL };
        STGMEDIUM medium { TYMED_HGLOBAL, { block } };
        data->SetData(&format, &medium, TRUE);
    }

    // What arrives: the panel's name and x.
    std::string Drop()
    {
        std::string arrived;
        const Held target(new LayoutDropTarget(
            [&](const PanelTransferRecord& record) { arrived += record.name + std::to_string(record.x); },
            panelFormat));
        DWORD effect;
        target->DragEnter(data.object, MK_CONTROL | MK_SHIFT, {}, &effect);
        EXPECT_EQ(effect, DROPEFFECT_LINK);
        target->Drop(data.object, 0, { 7, 9 }, &effect);
        return arrived;
    }

    const Held<LayoutDataObject> data { new LayoutDataObject };
};

TEST_F(Dragged, OnlyAWholeRecordBeforeAnyTextIsTaken)
{
    Store(panelFormat, GlobalAlloc(GHND, sizeof(PanelTransferRecord) - 1));
    EXPECT_EQ(Drop(), "");
    Store(CF_TEXT, GlobalAlloc(GHND, 1));
    EXPECT_EQ(Drop(), "");
}

TEST_F(Dragged, TheRecordArrivesWithThePointOfTheDrop)
{
    Store(0xC999, GlobalAlloc(GHND, 1));
    Store(panelFormat, MakeTransferBlock({ "PFD" }));
    EXPECT_EQ(Drop(), "PFD7");
}

TEST_F(Dragged, FormatsAreListedAndAskedFor)
{
    Store(panelFormat, MakeTransferBlock({}));
    const std::pair<FORMATETC, HRESULT> questions[] = {
        { { panelFormat, nullptr, DVASPECT_CONTENT, -1, TYMED_HGLOBAL | TYMED_GDI }, S_OK },
        { { panelFormat, nullptr, DVASPECT_ICON, -1, TYMED_HGLOBAL }, DV_E_DVASPECT },
        { { panelFormat, nullptr, DVASPECT_CONTENT, -1, TYMED_GDI }, DV_E_TYMED },
        { { CF_TEXT, nullptr, DVASPECT_CONTENT, -1, TYMED_HGLOBAL }, DV_E_CLIPFORMAT },
    };
    for (auto [format, answer] : questions)
        EXPECT_EQ(data->QueryGetData(&format), answer);

    IEnumFORMATETC *list, *copy;
    EXPECT_EQ(data->EnumFormatEtc(DATADIR_SET, &list), E_NOTIMPL);
    ASSERT_EQ(data->EnumFormatEtc(DATADIR_GET, &list), S_OK);
    FORMATETC formats[5];
    ULONG fetched;
    EXPECT_EQ(list->Skip(1), S_FALSE);
    EXPECT_EQ(list->Next(2, formats, nullptr), S_FALSE);
    EXPECT_EQ(list->Next(5, formats, &fetched), S_FALSE);
    EXPECT_EQ(fetched, 1u);
    list->Clone(&copy);
    EXPECT_EQ(copy->Next(1, formats, nullptr), S_FALSE);
    copy->Reset();
    EXPECT_EQ(copy->Next(1, formats, nullptr), S_OK);
    EXPECT_EQ(copy->Release() + list->Release(), 0u);
}
