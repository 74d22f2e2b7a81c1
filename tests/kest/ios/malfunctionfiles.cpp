// From the two malfunction files to the table.
#include "kest/ios/malfunctions/malfunctionfiles.h"

#include "kest/main/core/coptions.h"

#include <algorithm>
#include <gtest/gtest.h>

// Chapters stand in brackets, hidden entries behind a minus.
static std::string Listing(const std::string& header, std::initializer_list<const char*> sections)
{
    COptionFile catalogue("a"), displayed("b");
    catalogue.Parse("[MALF01]\nID=A\nDESC=a\n[MALF02]\nID=B\nDESC=b\n[MALF03]\nID=C\n[MALF05]\nID=LOST\n");
    std::string text = "[MALF_HEADER]\n" + header + "\n";
    int number = 0;
    for (const char* section : sections)
        text += "[MALF_DISP0" + std::to_string(++number) + "]\n" + section + "\n";
    displayed.Parse(text);

    const MalfunctionListing listing = ReadMalfunctionListing(catalogue, displayed);
    std::string shown = listing.isFlat ? "flat" : "chapters";
    for (const MalfunctionEntry& entry : listing.entries) {
        EXPECT_EQ(entry.index, &entry - listing.entries.data());
        shown += entry.visible ? " " : " -";
        shown += entry.isChapter ? "[" + entry.description + "]"
                                 : entry.chapter + "/" + entry.identifier + "=" + entry.description;
    }
    return shown;
}

TEST(MalfunctionFiles, TheDisplayFileOrdersTheCatalogue)
{
    EXPECT_EQ(Listing("NUM_OF_MALFUNCTIONS=3", { "CHAPTER=One", "MALF=b\nDESC=own", "MALF=A\nVISIBLE=0" }),
        "chapters [One] One/b=own -One/A=a -[]");
    EXPECT_EQ(
        Listing("NUM_OF_MALFUNCTIONS=1", { "MALF=LOST", "MALF=A", "MALF=B", "MALF=C" }), "flat /A=a /B=b")
        << "an unknown name takes no place, and one more is read than the number says";
    EXPECT_EQ(Listing("NUM_OF_MALFUNCTIONS=1", { "CHAPTER=One\nMALF=A", "MALF=B" }),
        "chapters [One] One/A=a One/B=b");
    EXPECT_EQ(Listing("NUM_OF_MALFUNCTIONS=2\nDISPLAYOPTION=1", { "CHAPTER=One", "MALF=B\nDESC=own" }),
        "flat /A=a /B=own /C=");
}

TEST(MalfunctionFiles, WildCountsAreLimited)
{
    EXPECT_EQ(Listing("NUM_OF_MALFUNCTIONS=-2147483648", { "MALF=A" }), "flat");
    EXPECT_EQ(std::ranges::count(Listing("NUM_OF_MALFUNCTIONS=2147483647", {}), '['), 999);
}
