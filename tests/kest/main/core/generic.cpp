#include "kest/generic/include/leadingnumber.h"
#include "kest/generic/include/templatelinkedlist.h"
#include "kest/generic/include/toint32.h"

#include <climits>
#include <cmath>
#include <gtest/gtest.h>
#include <vector>

static std::vector<int> Walk(TemplateLinkedList<int>& list)
{
    std::vector<int> values;
    for (int* value = list.GetFirst(); value; value = list.GetNext())
        values.push_back(*value);
    return values;
}

TEST(TemplateLinkedList, KeepsItsOrderThroughChanges)
{
    TemplateLinkedList<int> list;
    EXPECT_EQ(list.GetFirst(), nullptr);
    auto* one = list.AddTail(1);
    auto* three = list.AddTail(3);
    list.InsertAfter(one, 2);
    list.InsertAfter(three, 4);
    EXPECT_EQ(Walk(list), (std::vector { 1, 2, 3, 4 }));
    EXPECT_EQ(list.GetTail(), 4);
    EXPECT_EQ(list.FindIf(
                  3, +[](int wanted, const int& value) { return value == wanted; }),
        three);

    list.Remove(one);
    list.Remove(list.GetTailNode());
    EXPECT_EQ(Walk(list), (std::vector { 2, 3 }));
    list.Clear();
    EXPECT_EQ(list.GetCount(), 0);
    EXPECT_EQ(list.GetTailItem(), nullptr);
    EXPECT_EQ(list.GetNext(), nullptr);
}

TEST(TemplateLinkedList, WalkGoesOnWhileItsNodesAreRemoved)
{
    TemplateLinkedList<int> list;
    for (int i = 1; i <= 4; i++)
        list.AddTail(i);
    TemplateLinkedList<int>::Node* node;
    int met = 0;
    for (int* value = list.GetFirst(&node); value; value = list.GetNext(&node)) {
        met++;
        if (*value == 2)
            list.Remove(node->GetNext());
        list.Remove(node);
    }
    EXPECT_EQ(met, 3);
    EXPECT_EQ(list.GetCount(), 0);
}

TEST(ToInt32, GivesTheSmallestIntegerForWhatDoesNotFit)
{
    struct {
        double value;
        int32_t expected;
    } cases[] = { { -2.9, -2 }, { 2147483647.9, INT32_MAX }, { -2147483648.9, INT32_MIN },
        { 2147483648.0, INT32_MIN }, { 1e300, INT32_MIN }, { NAN, INT32_MIN } };
    for (auto& test : cases)
        EXPECT_EQ(ToInt32(test.value), test.expected) << test.value;
}

TEST(LeadingNumber, EndsAtTheFirstForeignSign)
{
    EXPECT_EQ(LeadingNumber<int>("  +12x"), 12);
    EXPECT_EQ(LeadingNumber<int>("none"), 0);
    EXPECT_EQ(LeadingNumber<int>("-99999999999"), INT_MIN);
    EXPECT_FLOAT_EQ(LeadingNumber<float>("-1.5e1 kt"), -15);
    EXPECT_EQ(LeadingNumber<float>("nan"), 0);
}
