#include "kest/vlx2/backend.h"
#include "kest/vlx2/files/xml.h"
#include "kest/vlx2/list.h"

#include <gtest/gtest.h>
#include <layertest.h>

// Forwards, then backwards.
static std::string BothWays(const VLXList<char>& list)
{
    std::string text;
    for (auto position = list.GetHeadPosition(); position;)
        text += list.GetNext(position);
    text += ' ';
    for (auto position = list.GetTailPosition(); position;)
        text += list.GetPrev(position);
    return text;
}

TEST(Lists, StayLinkedBothWays)
{
    VLXList<char> list;
    const auto b = list.AddHead('b');
    const auto c = list.InsertAfter(b, 'c'), a = list.InsertBefore(b, 'a');
    list.SwapWithNext(a);
    list.SwapWithNext(c);
    EXPECT_EQ(BothWays(list), "bac cab");
    list.SwapWithPrev(c);
    EXPECT_EQ(BothWays(list), "bca acb");
    EXPECT_EQ(list.FindIndex(2), a);
    EXPECT_FALSE(list.FindIndex(3) || list.Find('b', c));
    EXPECT_EQ(list.RemoveHead(), 'c');
    EXPECT_EQ(list.RemoveTail(), 'c');
    EXPECT_EQ(list.RemoveHead(), 0);
    EXPECT_EQ(list.RemoveHead(), 0);
    EXPECT_EQ(BothWays(list) + std::to_string(list.GetCount()), " 0");
}

TEST(Tags, AreTakenOrRefused)
{
    const struct {
        std::string text, read;
    } cases[] = {
        { "<FONT />", "0 FONT" },
        { "</FONT A='1'>", "2 FONT" },
        { "<?xml a='1' b=\"'\xFF\"?>", "4 xml,a=1,b='\xFF" },
        { "<A\r\n  B = '1'C=''>", "1 A, B=1,C=" },
        { "<A B='" + std::string(200, 'x') + "'>", "1 A,B=" + std::string(127, 'x') },
        { "<A B='1' C='2>", "refused" },
        { "\t<A>", "refused" },
        { "<A B='" + std::string(600, 'x') + "'>", "refused" },
    };
    for (const auto& [text, expected] : cases) {
        XMLstream stream { text };
        char buffer[xmlBufferSize];
        XMLtag tag;
        EXPECT_GT(XMLreadTag(&stream, buffer, sizeof buffer), 0);
        std::string read = XMLparseTag(buffer, &tag) ? std::to_string(tag.GetKind()) + " " : "refused";
        read += tag.GetName();
        for (const XMLattribute& attribute : tag.Attributes())
            read += "," + attribute.GetName() + "=" + attribute.GetValue();
        EXPECT_EQ(read, expected);
    }
}

TEST(Messages, NeedBothSwitches)
{
    std::string heard;
    Layer::HearDebugOutput([&](const std::string& text) { heard += text; });
    VLXmessagef("%d\n", 1);
    for (auto enable : { VLXenableMessages, VLXenableMessageOutput }) {
        enable(false);
        VLXmessage("off");
        enable(true);
    }
    VLXmessage("2");
    Layer::HearDebugOutput({});
    EXPECT_EQ(heard, "1\n2\n");
}
