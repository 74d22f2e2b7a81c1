#include "kest/components/tables/lfitable.h"

#include "kest/components/warning.h"
#include "tests/temporaryfolder.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <openfile.h>

class LfiFiles : public testing::Test {
protected:
    LfiFiles()
    {
        std::filesystem::create_directory(root + "/first");
        std::filesystem::create_directory(root + "/second;half");
    }

    ~LfiFiles() override { LFIfreeSearchPath(); }

    std::string Write(const char* file, const char* content)
    {
        std::string path = root + "/" + file;
        EXPECT_TRUE(ReplaceWholeFile(path, content));
        return path;
    }

    TemporaryFolder root;
    LFI_TABLE table;
};

TEST_F(LfiFiles, TablesStandSideBySide)
{
    std::string path = Write("aero.csv",
        "Some notes, that name no table\r\n"
        " lift , 2D ,x,y, ,Speeds,3D,z,x,y, ,All,4D,w,z,x,y,\r\n"
        ",,0,0,,,, 10 ,0,0,,,,0,0,100,50,\r\n"
        ",,10,20,,,,,4,8,,,,,,200,100\r\n"
        ",,20,20,,,,20,0,0,,,,0,1000,100,20,\r\n"
        ",,,,,,,20,4,16,,,,,1000,200,70,\r\n"
        ",,7,7,,,,,,,,,,5000,1000,100,60,\r\n" // the next block opens with the z that closed the last one
        ",,,,,,,,,,,,,5000,1000,200,80,\r\n"
        ",,,,,,,,,,,,,5000,2000,100,10,\r\n"
        ",,,,,,,,,,,,,5000,2000,200,90,\r\n"
        "\r\n"
        ",,,,,,,,,,,,,9000,1,1,1,\r\n");

    ASSERT_TRUE(table.Load("LIFT", path.c_str()));
    EXPECT_FLOAT_EQ(LFIgety(table.Table(), 5, 0), 10);
    EXPECT_FLOAT_EQ(LFIgety(table.Table(), 30, 0), 20); // the blank row ended it before 7, 7

    ASSERT_TRUE(table.Load("speeds", path.c_str()));
    EXPECT_FLOAT_EQ(LFIgety(table.Table(), 2, 15), 6);

    ASSERT_TRUE(table.Load("All", path.c_str()));
    EXPECT_EQ(table.Table(), nullptr);
    EXPECT_FLOAT_EQ(LFI4Dgety(table.Table4D(), 150, 500, 0), 60);
    EXPECT_FLOAT_EQ(LFI4Dgety(table.Table4D(), 150, 1000, 9000), 70);
}

TEST_F(LfiFiles, WhatIsNoTableLoadsNothing)
{
    std::string path = Write("odd.csv",
        "last,2D\n,,1,1\n" // no comma after the kind
        "lower,2d,\n"
        "lonely,3D,z,x,y\n,,5,0,0\n,,5,1,1\n");
    for (const char* name : { "last", "lower", "lonely", "absent" })
        EXPECT_FALSE(table.Load(name, path.c_str())) << name;
    EXPECT_FALSE(table.Load("last", "/nowhere/odd.csv"));
    EXPECT_EQ(LastWarning(), "LFI_TABLE : can not open file:/nowhere/odd.csv");
}

TEST_F(LfiFiles, TheFirstFolderThatKnowsTheTableWins)
{
    Write("first/aero.csv", "lift,2D,\n,,0,1\n,,1,1\n");
    Write("second;half/AERO.csv", "lift,2D,\n,,0,2\n,,1,2\n\ndrag,2D,\n,,0,3\n,,1,3\n");
    std::string first = root + "/first", second = root + "/second;half";

    LFIsetSearchPath((first + "," + second + "\\,").c_str());
    ASSERT_TRUE(table.Load("lift", "aero.csv"));
    EXPECT_EQ(LFIgety(table.Table(), 0, 0), 1);
    ASSERT_TRUE(table.Load("drag", "aero.csv"));
    EXPECT_EQ(LFIgety(table.Table(), 0, 0), 3);

    LFIsetSearchPath((root + ";" + first).c_str()); // without commas, semicolons divide
    EXPECT_TRUE(table.Load("lift", "aero.csv"));
    EXPECT_FALSE(table.Load("drag", "aero.csv"));
    LFIsetSearchPath("");
    EXPECT_TRUE(table.Load("lift", "aero.csv"));
    LFIfreeSearchPath();
    EXPECT_FALSE(table.Load("lift", "aero.csv"));
}

TEST_F(LfiFiles, ATableLooksItselfUp)
{
    Write("first/a.csv", "Lift,,2D,y,\n,,0,0\n,,10,20\n");
    LFIsetSearchPath((root + "/first").c_str());
    ASSERT_TRUE(table.Load("LIFT", "a.csv"));
    EXPECT_EQ(table.kind, LFI_TABLE::curve2D);
    EXPECT_EQ(table.name, "LIFT");
    EXPECT_EQ(table.LFIgety(5, 0), 10);
    EXPECT_EQ(table.LFIgetx(10, 0), 5);
    EXPECT_EQ(table.LFIgetMaxX(0), 10);
    EXPECT_EQ(table.LFIgetz(5, 10), 0);
    EXPECT_STREQ(std::string(LastWarning()).c_str(), "LFIgetz Called for a 2D LFI_TABLE");
}
