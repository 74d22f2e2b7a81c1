#include "kest/main/core/unsaved.h"

#include "tests/temporaryfolder.h"

#include <gtest/gtest.h>
#include <ownfolder.h>

// Two authors share a home, and a third trainer of theirs was killed.
TEST(Unsaved, WorkIsOfferedToOthersOnlyWhenItsTrainerHasEnded)
{
    const TemporaryFolder home;
    const OwnFolder mine = TakeFolder(home);
    OwnFolder other = TakeFolder(home);
    const std::string copy = mine.path + "\\copy.lpn", left = other.path + "\\copy.lpn";
    ReplaceWholeFile(left, "hours of work");
    NoteUnsaved(left, "lesson.lpn");
    EXPECT_EQ(FindUnsaved(copy), "");
    other.lock.reset();
    EXPECT_EQ(FindUnsaved(copy), "lesson.lpn");
    EXPECT_EQ(ReadWholeFile(copy), "hours of work");
    ForgetUnsaved(copy);
    EXPECT_EQ(FindUnsaved(copy), "") << "answered once";
    ReplaceWholeFile(home + "\\copy.lpn", "hours of earlier work");
    NoteUnsaved(home + "\\copy.lpn", "earlier.lpn");
    EXPECT_EQ(FindUnsaved(copy), "earlier.lpn") << "the versions before had no folder of their own";
    EXPECT_EQ(ReadWholeFile(copy), "hours of earlier work");
}
