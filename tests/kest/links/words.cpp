#include "kest/links/common/planwalker.h"

#include "kest/components/print.h"

#include <gtest/gtest.h>

#include <bit>
#include <map>

TEST(LinkWords, EachKindOfWordHasItsOwnStatusBits)
{
    using W = LinkWords;
    const struct {
        uint32_t word, expected;
    } cases[] = {
        { W::EncodeBnr(0310, statusNormal, 1, 45, bnrPosition), 0x64000113 },
        { W::EncodeBnr(0313, statusNormal, 2, -90, bnrAngle), 0x780002D3 },
        { W::EncodeBnr(0313, statusNormal, 0, 270, bnrAngle), 0x780000D3 },
        { W::EncodeBnr(0313, statusFailure, 0, 90, bnrAngle), 0x000000D3 },
        { W::EncodeBnr(0313, statusNoComputedData, 0, 90, bnrAngle), 0x200000D3 },
        { W::EncodeDiscrete(0275, statusNormal, 1, 0x400), 0x000005BD },
        { W::EncodeDiscrete(0275, statusFailure, 0, 0), 0x600000BD },
        { W::EncodeDiscrete(0275, statusFunctionalTest, 0, 0), 0x400000BD },
        { W::EncodeBcd(0034, statusNormal, 1, 108.10 - 100, 1000), 0x08100u << 10 | 0x138 },
        { W::EncodeBcd(0034, statusNormal, 0, -1e9, 1), 0x60000038 | 0x79999 << 10 },
        { W::EncodeBcd(0034, statusNoComputedData, 0, 2.5, 1), 0x20000C38 },
        { W::SetOddParity(0x3), 0x80000003 },
        { W::SetOddParity(0x7), 0x7 },
    };
    for (const auto& [word, expected] : cases)
        EXPECT_EQ(word, expected) << std::hex << word << " for " << expected;
    EXPECT_EQ(W::DecodeBnr(0xFFFCE3C1, { 1, 17 }), -100);
}

class PlanOnTheBus : public testing::Test {
protected:
    void Plan(int32_t flags, std::vector<FlightPlanWaypoint> waypoints)
    {
        plan.Clear();
        plan.SetAppend();
        plan.AppendRoute({ flags, 12, 13, double(waypoints.size()) });
        for (const FlightPlanWaypoint& waypoint : waypoints)
            plan.AppendWaypoint(waypoint);
    }

    // The labels of one step; their bits 9 to 29 are in data afterwards.
    std::string Step()
    {
        WordBatch batch;
        walker.Step(plan, batch);
        std::string labels;
        data.clear();
        for (uint32_t word : batch.Words()) {
            EXPECT_EQ(std::popcount(word) % 2, 1);
            EXPECT_EQ(FieldOfWord(word, 30, 31), 3u);
            const int label = LinkWords::ReverseLabel(uint8_t(word));
            Print(labels, "%03o ", label);
            data[label] = FieldOfWord(word, 9, 29);
        }
        return labels;
    }

    FlightPlanList plan;
    PlanWalker walker;
    std::map<int, uint32_t> data;
};

TEST_F(PlanOnTheBus, GoesOutWaypointByWaypointOverAndOver)
{
    EXPECT_EQ(Step(), "");
    Plan(flightPlanValid | flightPlanTransmit,
        { { .latitude = 45, .longitude = -90, .flags = flightPlanFix, .identifier = "KLVK" },
            { .flags = 0xE20D83, .turn1 = 90, .turn2 = 2, .identifier = "ABCDEFGHIJKLM" } });
    EXPECT_EQ(Step(), "074 075 ");
    EXPECT_EQ(data[0074], 0x1002u) << "two waypoints, and a fresh start";
    EXPECT_EQ(data[0075], 0x23114u);

    EXPECT_EQ(Step(), "303 306 307 304 305 300 113 ");
    EXPECT_EQ(data[0303], 0x16u);
    EXPECT_EQ(data[0306], 0x40000u);
    EXPECT_EQ(data[0307], 0x180000u);
    EXPECT_EQ(data[0304], unsigned('K' | 'L' << 7 | 'V' << 14));
    EXPECT_EQ(data[0305], unsigned('K'));

    EXPECT_EQ(Step(), "303 306 307 304 305 301 302 300 330 331 332 113 ");
    EXPECT_EQ(data[0303], 0x401BBu);
    EXPECT_EQ(data[0302], unsigned('J' | 'K' << 7 | 'L' << 14));
    EXPECT_EQ(data[0300], 0x185AC0u);
    EXPECT_EQ(data[0330], 0x80004u);
    EXPECT_EQ(data[0331], 0x2000u);
    uint32_t sum = 0;
    for (const auto& [label, bits] : data)
        sum += bits;
    EXPECT_EQ(sum % (1 << 21), 0u);

    EXPECT_EQ(Step(), "074 075 ");
    EXPECT_EQ(data[0074], 2u);
}

TEST_F(PlanOnTheBus, OnlyANewPlanInterruptsTheOneUnderWay)
{
    Plan(flightPlanTransmit, { { .identifier = "A" }, { .identifier = "B" }, { .identifier = "C" } });
    Step();
    Plan(flightPlanTransmit, { { .identifier = "X" } });
    Step();
    EXPECT_EQ(data[0304], unsigned('A'));

    Plan(flightPlanNew, { { .identifier = "X" } });
    EXPECT_EQ(Step(), "") << "it isn't to be sent";
    Plan(flightPlanTransmit, { { .identifier = "X" } });
    EXPECT_EQ(Step(), "074 075 ");
    Step();
    EXPECT_EQ(data[0304], unsigned('X'));
}
