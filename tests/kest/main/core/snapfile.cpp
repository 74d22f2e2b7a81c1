#include "kest/main/core/snapfile.h"

#include "kest/main/core/csnapitem.h"
#include "kest/main/core/snapcompression.h"
#include "tests/temporaryfolder.h"

#include <gtest/gtest.h>
#include <layertest.h>
#include <openfile.h>

struct Part : CSnapItem {
    using CSnapItem::CSnapItem;
    void Snap(SnapFields& fields) override { fields(number, level); }
    int32_t number = 1;
    double level = 1.5;
};

class SnapFile : public testing::Test {
protected:
    SnapFile()
    {
        Layer::AnswerBoxes(1);
        Layer::TakeShownBoxes();
    }

    std::string Content(const char* name) { return ReadWholeFile(folder + "/" + name).value_or("(none)"); }
    void SetContent(const char* name, const std::string& text)
    {
        ReplaceWholeFile(folder + "/" + name, text);
    }

    TemporaryFolder folder;
    Part first { "PART@one" }, second { "PART@two" };
};

TEST_F(SnapFile, PutsEveryParticipantBack)
{
    for (bool compressed : { false, true }) {
        first.number = 11;
        second.level = 22;
        ASSERT_EQ(SnapWriteFile("a.snp", folder.c_str(), compressed), 0);
        first.number = second.number = 0;
        second.level = 0;
        EXPECT_EQ(SnapCheckFile("a.snp", folder.c_str()), 0);
        EXPECT_EQ(second.level, 0); // a check changes nothing
        EXPECT_EQ(SnapRestoreFile("a.snp", folder.c_str()), 0);
        EXPECT_EQ(first.number, 11);
        EXPECT_EQ(second.level, 22);
    }
    EXPECT_LT(Content("a.snp").size(), 1000);
}

// The places that other programs and older files rely on.
TEST_F(SnapFile, HasItsDocumentedForm)
{
    SnapWriteFile("a.snp", folder.c_str());
    std::string file = Content("a.snp");
    size_t directory = 2 * (12 + 4 + 3) + 8;
    EXPECT_EQ(file.size(), 160 + directory + 2 * 12 + snapGlobalsSize);
    EXPECT_EQ(file.substr(0, 16), "XXXX_VER001     ");
    EXPECT_EQ(file.substr(160, 8), std::string("\x04\0\0\0PART", 8));
    EXPECT_EQ(uint8_t(file[160 + 15]), 160 + directory);
}

TEST_F(SnapFile, RefusesWhatIsNoSnapshotAndKeepsTheState)
{
    SnapWriteFile("good.snp", folder.c_str());
    const std::string good = Content("good.snp");
    std::string foreign = good, old = good, lostBlock = good;
    foreign[0] = 'Y';
    old[16 + 120] = 1;
    lostBlock[160 + 15 + 3] = 0x7F; // the first block's place
    const std::string packed = SnapCompress(good);
    struct {
        const char* what;
        std::string content;
        const char* message;
    } cases[] = {
        { "empty", "", "Invalid Snap File> " },
        { "text", "a text file that is long enough", "Invalid Snap File> " },
        { "foreign", foreign, "Header Data> YXXX_VER001" },
        { "old", old, "Obsolete snapshot format." },
        { "lost block", lostBlock, "Invalid Snap File> " },
        { "cut in its directory", good.substr(0, 180), "Invalid Snap File> " },
        { "cut in a block", good.substr(0, 160 + 46 + 3), "Snap File Read Error.  Expected " },
        { "cut in its globals", good.substr(0, good.size() - 5), "Snap File Read Error." },
        { "too long", good + "x", "Snap File Error.  1 bytes remain unread" },
        { "cut while packed", packed.substr(0, packed.size() - 4), "Snap File Read Error.  Expected " },
        { "hardly begun while packed", packed.substr(0, 20), "Invalid Snap File> " },
    };
    for (auto& test : cases) {
        SetContent("bad.snp", test.content);
        first.number = 77;
        EXPECT_EQ(SnapRestoreFile("bad.snp", folder.c_str()), 1) << test.what;
        EXPECT_EQ(first.number, 77) << test.what;
        auto boxes = Layer::TakeShownBoxes();
        ASSERT_FALSE(boxes.empty()) << test.what;
        EXPECT_NE(boxes[0].text.find(test.message), std::string::npos) << test.what << ": " << boxes[0].text;
        bool endedEarly = boxes[0].text.starts_with("Snap File Read Error.");
        EXPECT_EQ(boxes.size(), endedEarly ? 2 : 1) << test.what;

        EXPECT_EQ(SnapCheckFile("bad.snp", folder.c_str()), 1) << test.what;
        EXPECT_TRUE(Layer::TakeShownBoxes().empty()) << test.what;
    }
    EXPECT_EQ(SnapRestoreFile("missing.snp", folder.c_str()), 1);
    EXPECT_EQ(Layer::TakeShownBoxes().at(0).text, "Unable to open Snap File> [" + folder + "\\missing.snp]");
}

// The user learns which record it was, and that nothing has changed.
TEST_F(SnapFile, NamesTheRecordThatIsGone)
{
    struct Receiver : CSnapItem {
        using CSnapItem::CSnapItem;
        void Snap(SnapFields& fields) override { fields.NavRef(station, 'D'); }
        const char* station = "OAK";
    } receiver("RECEIVER@one");
    SnapDescribeNavRecord = [](const void*, char) { return std::string("DOAK"); };
    SnapFindNavRecord = [](std::string_view, std::string* missing) -> void* {
        *missing = "VHF> OAK";
        return nullptr;
    };
    SnapWriteFile("a.snp", folder.c_str());
    EXPECT_EQ(SnapRestoreFile("a.snp", folder.c_str()), 1);
    auto boxes = Layer::TakeShownBoxes();
    ASSERT_EQ(boxes.size(), 2);
    EXPECT_EQ(boxes[0].text, "VHF> OAK\nNot found in the database. Snap will abort.");
    EXPECT_EQ(boxes[1].text, "RESTORE ABORTED. Current Environment is Preserved");
}

TEST_F(SnapFile, ReportsAFailedSave)
{
    EXPECT_EQ(SnapWriteFile("a.snp", (folder + "/nowhere").c_str()), 1);
    EXPECT_NE(Layer::TakeShownBoxes().at(0).text.find("Unable to create Snap File"), std::string::npos);
}

TEST(SnapCompression, PacksRunsOfZeros)
{
    auto packed = [](const std::string& file) { return SnapCompress(file).substr(22); };
    EXPECT_EQ(packed({ 1, 0, 0, 0, 2 }), std::string({ 1, 0, 3, 2 }));
    EXPECT_EQ(packed(std::string(300, '\0')), std::string({ 0, '\xFF', 0, 45 }));
    for (size_t length : { 0, 1, 255, 256, 510, 511 }) {
        std::string file = std::string(length, '\0') + "x" + std::string(length, '\0');
        EXPECT_EQ(SnapDecompress(SnapCompress(file)), file) << length;
    }
}

TEST_F(SnapFile, ACheckOfSeveralFilesNamesThemAll)
{
    SnapWriteFile("long.snp", folder.c_str());
    SetContent("cut.snp", Content("long.snp").substr(0, 160 + 46 + 12 + 3)); // in its last block
    SetContent("long.snp", Content("long.snp") + "x");
    const char* const names[] = { "missing.snp", "cut.snp", "long.snp" };
    for (const char* name : names)
        EXPECT_EQ(SnapCheckFile(name, folder.c_str()), 1);
    for (const char* name : names)
        EXPECT_NE(Content("snap.err").find(name), std::string::npos) << Content("snap.err");
}

TEST_F(SnapFile, ReadingTellsNoSnapshotFromOneThatFailedOnTheWay)
{
    SnapWriteFile("a.snp", folder.c_str());
    const std::string good = Content("a.snp");
    SetContent("packed.snp", SnapCompress(good) + "surplus");
    SetContent("long.snp", good + "x");
    SetContent("cut.snp", good.substr(0, 160 + 46 + 12)); // before its last block
    EXPECT_EQ(SnapReadFile("cut.snp", folder.c_str()), 2);
    EXPECT_EQ(SnapReadFile("packed.snp", folder.c_str()), 0);
    EXPECT_EQ(SnapReadFile("long.snp", folder.c_str()), 1);
    EXPECT_EQ(SnapReadFile("missing.snp", folder.c_str()), 2);
}

TEST(SnapItem, NeedsAClassAndAnInstance)
{
    const size_t before = CSnapItem::All().size();
    Part nameless(nullptr), half("PART@"), wordy("@@PART@one@more");
    ASSERT_EQ(CSnapItem::All().size(), before + 1);
    EXPECT_EQ(wordy.ClassName() + " " + wordy.InstanceName(), "PART one");
}
