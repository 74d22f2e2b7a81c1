#include "tests/platform/files/folder.h"

using Rescomp = InFolder;

TEST_F(Rescomp, MakesResourcesOnceInAFolderWithABlankToo)
{
    Write("my trainer/texts.res", "include more.res\n");
    Write("my trainer/more.res", "string 1 Hello\n");
    Write("build.ninja",
        "rule make\n command = \"" TOOLS_FOLDER
        "/rescomp/rescomp\" \"my trainer/texts.res\" \"my trainer/texts.cpp\"\n"
        " depfile = my trainer/texts.cpp.d\n"
        "build my$ trainer/texts.cpp: make my$ trainer/texts.res\n");
    ASSERT_EQ(system("ninja >said"), 0) << Read("said");
    ASSERT_EQ(system("ninja >said"), 0) << Read("said");
    EXPECT_EQ(Read("said"), "ninja: no work to do.\n");

    Write("my trainer/more.res", "string 1 Hello again\n");
    ASSERT_EQ(system("ninja >said"), 0) << Read("said");
    EXPECT_NE(Read("said"), "ninja: no work to do.\n");
}
