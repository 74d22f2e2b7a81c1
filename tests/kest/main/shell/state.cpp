#include "kest/main/core/crtx.h"
#include "kest/main/core/csnapitem.h"
#include "kest/main/core/snapfile.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <layertest.h>
#include <openfile.h>
#include <random>

class Modules : public testing::Test {
protected:
    Modules()
    {
        std::filesystem::create_directories(folder);
        Layer::StopClock();
        Layer::AnswerBoxes(1);
        CRtx::Execute(RtxMode::Initialise, 0.1, false);
    }
    ~Modules()
    {
        CRtx::Execute(RtxMode::Shutdown, 0.1, false);
        std::filesystem::remove_all(folder);
    }

    bool Run(int frames)
    {
        bool complete = true;
        for (int frame = 0; frame < frames; frame++)
            complete &= CRtx::Execute(RtxMode::Step, 0.1, false);
        return complete;
    }

    const std::string folder = testing::TempDir() + "state" + std::to_string(getpid());
};

// Whatever the modules did since: after a restore every block is as it was saved.
TEST_F(Modules, ComeBackWithTheirWholeState)
{
    Run(600);
    ASSERT_EQ(SnapWriteFile("saved.snp", folder.c_str()), 0);

    const std::string other(1 << 16, '\x01');
    for (CSnapItem* item : CSnapItem::All()) {
        SnapFields changes(other);
        item->Snap(changes);
    }
    SnapWriteFile("changed.snp", folder.c_str());

    EXPECT_EQ(SnapRestoreFile("saved.snp", folder.c_str()), 0);
    SnapWriteFile("restored.snp", folder.c_str());
    EXPECT_TRUE(ReadWholeFile(folder + "/restored.snp") == ReadWholeFile(folder + "/saved.snp"));
    EXPECT_FALSE(ReadWholeFile(folder + "/changed.snp") == ReadWholeFile(folder + "/saved.snp"));
}

// They take what such a file says or refuse it, and go on.
TEST_F(Modules, SurviveDamagedSnapshots)
{
    Run(20);
    ASSERT_EQ(SnapWriteFile("saved.snp", folder.c_str()), 0);
    const std::string saved = ReadWholeFile(folder + "/saved.snp").value();
    std::mt19937 random(1);
    for (int attempt = 0; attempt < 300; attempt++) {
        std::string damaged = saved;
        const char byte = "\xFF\x7F\x80\x01"[attempt % 4];
        for (int i = 0; i < 40; i++)
            damaged.replace(random() % (saved.size() - 8), 8, 8, byte);
        ReplaceWholeFile(folder + "/damaged.snp", damaged);
        SnapRestoreFile("damaged.snp", folder.c_str());
        EXPECT_TRUE(Run(3));
    }
}
