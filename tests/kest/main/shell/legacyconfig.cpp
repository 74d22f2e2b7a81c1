#include "kest/main/legacyconfig.h"

#include "kest/components/warning.h"
#include "kest/main/core/simsettings.h"
#include "tests/temporaryfolder.h"

#include <gtest/gtest.h>
#include <openfile.h>

TEST(LegacyConfig, FillsTheSettingsFromAFileOfItsKind)
{
    const TemporaryFolder folder;
    const std::string path = folder + "/old.cfg";
    const SimSettingsRecord before = SimSettings;
    EXPECT_FALSE(ReadLegacyConfig(path.c_str()));
    ReplaceWholeFile(path, "@AC_MODEL=T100\n");
    EXPECT_FALSE(ReadLegacyConfig(path.c_str()));
    EXPECT_TRUE(LastWarning().starts_with("Invalid file header for "));

    ReplaceWholeFile(path,
        "@QXVCFGV1.0\r\n@PATH_TMP=" + folder
            + "\r\n@FMS_OP_VER=12345\r\n@PATH_DATA9=nine\r\n@PATH_DATA10=none\r\n"
              "@DEFAULT_TANK3W=120.5\r\n@DEFAULT_TANK9W=1\r\n@SUBSYSTEM=A\r\n@SUBSYSTEM=B\r\n@PATH_SNP="
              "saved\r\n");
    EXPECT_TRUE(ReadLegacyConfig(path.c_str()));
    EXPECT_EQ(SimSettings.FMS_OP_VER, "123");
    EXPECT_EQ(SimSettings.PATH_DATA[9], "nine");
    EXPECT_EQ(SimSettings.DEFAULT_TANK[3], 120.5f);
    EXPECT_EQ(SimSettings.subsystems, "A,B,");
    EXPECT_EQ(SimSettings.PATH_DR, "saved");
    SimSettings = before;
}
