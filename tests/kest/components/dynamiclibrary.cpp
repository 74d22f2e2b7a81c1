#include "kest/components/dynamiclibrary.h"
#include "tests/temporaryfolder.h"

#include <filesystem>
#include <gtest/gtest.h>

TEST(DynamicLibrary, FindsFunctionsUntilItIsFreed)
{
    DynamicLibrary library;
    EXPECT_FALSE(library.IsReloaded());
    EXPECT_FALSE(library.Find<int()>("Answer"));
    ASSERT_TRUE(library.Load("testanswer.dll"));
    EXPECT_TRUE(library.IsReloaded());
    ASSERT_TRUE(library.Find<int()>("Answer"));
    EXPECT_EQ(library.Find<int()>("Answer")(), 42);
    EXPECT_FALSE(library.Find<int()>("Question"));
    library.Free();
    EXPECT_FALSE(library.Find<int()>("Answer"));
}

TEST(DynamicLibrary, WhatItLacksAnswersZero)
{
    struct : DynamicLibrary {
        IMPORTED(Answer, int());
    } whole;
    struct : DynamicLibrary {
        IMPORTED(Answer, int());
        IMPORTED(Question, int(const char*));
    } partial;
    for (const int expected : { 0, 42, 0 }) {
        EXPECT_EQ(whole.Answer(), expected);
        EXPECT_EQ(partial.Answer() + partial.Question("?"), expected);
        EXPECT_EQ(whole.HasAllImports(), expected != 0);
        EXPECT_FALSE(partial.HasAllImports() || partial.Question);
        for (DynamicLibrary* library : std::initializer_list<DynamicLibrary*> { &whole, &partial })
            library->IsLoaded() ? library->Free() : void(library->Load("testanswer.dll"));
    }
}

// A file of the same name in the current folder could be anybody's.
TEST(DynamicLibrary, TakesPlainNamesFromTheProgramFolderOnly)
{
    namespace fs = std::filesystem;
    fs::path program = fs::read_symlink("/proc/self/exe").parent_path(), before = fs::current_path();
    TemporaryFolder folder;
    fs::copy_file(program / "TestAnswer.dll", folder + "/Stranger.dll");
    fs::current_path(folder);

    DynamicLibrary library;
    EXPECT_FALSE(library.Load("Stranger.dll"));
    EXPECT_TRUE(library.IsReloaded());
    EXPECT_TRUE(library.Load((folder + "/Stranger.dll").c_str()));

    fs::current_path(before);
}
