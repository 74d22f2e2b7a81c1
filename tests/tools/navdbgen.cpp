#include "tests/temporaryfolder.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

// Without its field, a database would say that every compass points to true north.
TEST(Navdbgen, RefusesAFieldThatItCannotRead)
{
    TemporaryFolder folder;
    const std::string tables = folder + "/tables", field = tables + "/field.txt";
    setenv("NAVDBGEN", NAVDBGEN, 1);
    const std::string generate = "\"$NAVDBGEN\" " + tables + " " + (folder + "/made");
    std::filesystem::copy(SOURCE_FOLDER "/data/navdb", tables);
    EXPECT_EQ(std::system(generate.c_str()), 0);

    std::ofstream(field) << "1 0 -29351.8\n";
    EXPECT_NE(std::system(generate.c_str()), 0) << "half a term";
    std::filesystem::remove(field);
    EXPECT_NE(std::system(generate.c_str()), 0) << "no file";
}
