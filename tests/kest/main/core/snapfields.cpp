#include "kest/main/core/csnapitem.h"

#include <gtest/gtest.h>

enum class Kind : int16_t { None, Some = 3 };

struct Inner {
    double value;
};
static void SnapRecord(SnapFields& fields, Inner& inner) { fields(inner.value); }

struct Sample : CSnapItem {
    Sample()
        : CSnapItem("SAMPLE@one")
    {
    }
    void Snap(SnapFields& fields) override
    {
        fields(flag, kind, layers, inner);
        fields.Text(name, 6);
        fields.Unused(3);
        fields.Handle(window);
        fields.NavRef(station, 'D');
        fields(last);
    }

    bool flag = true;
    Kind kind = Kind::Some;
    float layers[2] = { 1.5f, 2.5f };
    Inner inner[2] = { { 3 }, { 4 } };
    std::string name = "a longer name";
    HWND window = HWND(0x1234);
    const int* station = nullptr;
    int32_t last = 99;
};

TEST(SnapFields, ReadsBackWhatItWrote)
{
    Sample sample;
    SnapFields saved;
    sample.Snap(saved);
    EXPECT_EQ(saved.Written().size(), 1 + 2 + 8 + 16 + 6 + 3 + 4 + 1 + 4);

    Sample other;
    other.flag = false;
    other.kind = Kind::None;
    other.layers[1] = 0;
    other.inner[1].value = 0;
    other.name.clear();
    other.window = nullptr;
    other.last = 0;
    SnapFields restored(saved.Written());
    other.Snap(restored);
    EXPECT_FALSE(restored.Failed());
    EXPECT_TRUE(other.flag);
    EXPECT_EQ(other.kind, Kind::Some);
    EXPECT_EQ(other.layers[1], 2.5f);
    EXPECT_EQ(other.inner[1].value, 4);
    EXPECT_EQ(other.name, "a lon");
    EXPECT_EQ(other.window, HWND(0x1234));
    EXPECT_EQ(other.last, 99);
}

TEST(SnapFields, StopAtTheFirstFieldThatIsMissing)
{
    double first = 1, second = 2;
    int32_t third = 3;
    std::string cut(8 + 3, '\0');
    SnapFields fields(cut);
    fields(first, second, third);
    EXPECT_TRUE(fields.Failed());
    EXPECT_EQ(fields.bytesExpected, 8);
    EXPECT_EQ(fields.bytesFound, 3);
    EXPECT_EQ(first, 0);
    EXPECT_EQ(second, 2);
    EXPECT_EQ(third, 3);
}

TEST(SnapFields, TakeNoNumberThatIsNone)
{
    double values[] = { 1, NAN, INFINITY };
    std::string damaged(reinterpret_cast<const char*>(values), sizeof values);
    SnapFields fields(damaged);
    double restored[] = { 7, 7, 7 };
    fields(restored);
    EXPECT_EQ(restored[0], 1);
    EXPECT_EQ(restored[1], 0);
    EXPECT_EQ(restored[2], 0);
}

// A record of the database is saved by its identity; one that is gone ends a restore, but not a check.
TEST(SnapFields, FindDatabaseRecordsAgain)
{
    static int stations[] = { 7, 8 };
    auto describe = SnapDescribeNavRecord;
    auto find = SnapFindNavRecord;
    SnapDescribeNavRecord
        = [](const void* record, char) { return "D" + std::to_string(*(const int*)record); };
    SnapFindNavRecord = [](std::string_view identity, std::string* missing) -> void* {
        if (identity[1] != '7')
            *missing = "VHF> " + std::string(1, identity[1]);
        return identity[1] == '7' ? stations : nullptr;
    };

    for (bool check : { false, true }) {
        const int *known = &stations[0], *gone = &stations[1];
        SnapFields saved;
        saved.NavRef(known, 'D');
        saved.NavRef(gone, 'D');
        EXPECT_EQ(saved.Written().size(), 2 * snapNavRefSize);
        known = nullptr;
        SnapFields restored(saved.Written(), check);
        restored.NavRef(known, 'D');
        restored.NavRef(gone, 'D');
        EXPECT_EQ(known, check ? nullptr : &stations[0]);
        EXPECT_EQ(restored.missingRecords, "VHF> 8\n");
        EXPECT_EQ(restored.Failed(), !check);
    }
    SnapDescribeNavRecord = describe;
    SnapFindNavRecord = find;
}

TEST(SnapItems, AreListedInTheOrderOfConstruction)
{
    size_t before = CSnapItem::All().size();
    Sample sample;
    ASSERT_EQ(CSnapItem::All().size(), before + 1);
    EXPECT_EQ(CSnapItem::All().back()->ClassName(), "SAMPLE");
    EXPECT_EQ(CSnapItem::All().back()->InstanceName(), "one");
}
