#include "kest/navdb/store.h"

#include <gtest/gtest.h>

TEST(Store, ChoosesTheBucketByTheFirstCharacter)
{
    struct {
        char first;
        int bucket;
    } cases[] = { { '7', 0 }, { '@', 0 }, { 0, 0 }, { 'A', 1 }, { 'Z', 26 }, { 'a', 26 }, { '[', 26 },
        { '\xC4', 0 } };
    for (auto [first, bucket] : cases)
        EXPECT_EQ(NDBbucket(first), bucket) << "first character " << int(first);
}

TEST(Store, AHandleTurnsEmptyWhenTheDatabaseIsExchanged)
{
    ndb.vhfs.Bucket('O') = NdbArray<NdbVhf>(1);
    NdbHandle<NdbVhf> tuned = &ndb.vhfs.Bucket('O')[0];
    ASSERT_TRUE(tuned);

    NDBclearStore();

    EXPECT_FALSE(tuned);
}
