#include "kest/main/core/coptions.h"
#include "kest/main/core/crtx.h"
#include "kest/main/core/csnapitem.h"
#include "kest/main/core/snapfile.h"
#include "tests/temporaryfolder.h"

#include <gtest/gtest.h>
#include <layertest.h>
#include <openfile.h>

class Modules : public testing::Test {
protected:
    Modules()
    {
        Layer::StopClock();
        Layer::AnswerBoxes(1);
        OptionsDat.Set("FILE", "FILE_IBS", ""); // a flight without panels
        CRtx::Execute(RtxMode::Initialise, 0.1, false);
    }
    ~Modules() { CRtx::Execute(RtxMode::Shutdown, 0.1, false); }

    bool Run(int frames)
    {
        bool complete = true;
        for (int frame = 0; frame < frames; frame++)
            complete &= CRtx::Execute(RtxMode::Step, 0.1, false);
        return complete;
    }

    const TemporaryFolder folder;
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
