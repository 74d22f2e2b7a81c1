#include "kest/blocks/flightplan.h"

#include "kest/components/nav/greatcircle.h"

#include <gtest/gtest.h>

#include <cmath>
#include <set>

// Waypoints by their identifiers, other nodes by their kinds.
static std::string Shown(const FlightPlanList& plan)
{
    std::string shown;
    for (const FlightPlanNode* node = plan.Head(); node; node = node->Next())
        shown += node->GetKind() ? std::to_string(node->GetKind()) : node->GetWaypoint().identifier;
    return shown;
}

static FlightPlanList EveryKind()
{
    FlightPlanList plan;
    plan.SetAppend();
    plan.AppendRoute({ .toIndex = 1 });
    plan.AppendWaypoint({ .latitude = 1, .longitude = 2, .identifier = "A" });
    plan.AppendWaypoint({ .latitude = 3, .longitude = 4, .identifier = "B" });
    plan.AppendArc({ 3, 4 });
    plan.AppendSegment({ 1, 2, 3, 4 });
    plan.AppendTrack({ .firstText = "track", .points = { { 1 }, { 2 } } });
    plan.AppendKind4({ 3, 4 });
    plan.AppendKind5({ 3, 4, "B" });
    return plan;
}

TEST(FlightPlan, GrowsAtEitherEnd)
{
    FlightPlanList plan;
    plan.Reverse();
    for (const char* identifier : { "A", "B", "C" })
        plan.AppendWaypoint({ .identifier = identifier });
    EXPECT_EQ(Shown(plan), "CBA");
    plan.Reverse();
    plan.SetAppend();
    plan.AppendWaypoint({ .identifier = "D" });
    plan.SetPrepend();
    plan.AppendRoute({});
    EXPECT_EQ(Shown(plan), "6ABCD");
    plan.AppendCopy(plan);
    plan.Assign(plan);
    plan.AppendArc({});
    EXPECT_EQ(Shown(plan), "16ABCD6ABCD") << "copying doesn't change where new nodes go";
}

TEST(FlightPlan, ACopyIsItsOwnAndUsesItsNodesAgain)
{
    FlightPlanList copy;
    std::set<const FlightPlanNode*> nodes;
    for (int i = 0; i < 3; i++) {
        copy.Assign({});
        EXPECT_FALSE(copy.Head());
        copy.Assign(EveryKind());
        for (const FlightPlanNode* node = copy.Head(); node; node = node->Next())
            nodes.insert(node);
    }
    EXPECT_EQ(Shown(copy), "6AB12345");
    EXPECT_EQ(nodes.size(), 8u);
    const FlightPlanNode* track = copy.FindSegmentAt(1, 2)->Next();
    EXPECT_EQ(track->GetTrack()->points.at(1)[0], 2);
    EXPECT_EQ(track->GetRouteHeader().toIndex, 0);
    EXPECT_EQ(copy.Head()->GetRouteHeader().toIndex, 1);
    EXPECT_FALSE(copy.Head()->GetTrack());
}

TEST(FlightPlan, EachSearchLooksAtItsOwnKind)
{
    const FlightPlanList plan = EveryKind();
    auto place = [&](const FlightPlanNode* found) {
        int index = 0;
        for (const FlightPlanNode* node = plan.Head(); node != found; node = node->Next())
            index++;
        return found ? index : -1;
    };
    EXPECT_EQ(place(plan.FindWaypointAt(3, 4)), 2);
    EXPECT_EQ(place(plan.FindWaypoint("B")), 2);
    EXPECT_EQ(place(plan.FindWaypoint("")), -1);
    EXPECT_EQ(place(plan.FindArcAt(3, 4)), 3);
    EXPECT_EQ(place(plan.FindSegmentAt(3, 4)), 4);
    EXPECT_EQ(place(plan.FindSegmentAt(1, 4)), -1);
    EXPECT_EQ(place(plan.FindSegment(1, 2, 3, 4)), 4);
    EXPECT_EQ(place(plan.FindSegment(3, 4, 1, 2)), -1);
    EXPECT_EQ(place(plan.FindKind4At(3, 4)), 6);
    EXPECT_EQ(place(plan.FindKind5At(4, 3)), 7);
    EXPECT_EQ(place(plan.FindKind5("B")), 7);
}

TEST(FlightPlan, AnArcRoundACentre)
{
    const struct {
        double a, b;
        char direction;
        double radial, sweep;
    } cases[] = {
        { 300, 20, 'L', 30, 80 },
        { 270, 630, 'L', 360, 360 },
        { 30, 100, 'R', 300, -70 },
        { 100, 30, 'R', 10, -290 },
        { 30, 100, 'x', 0, 0 },
    };
    for (const auto& expected : cases) {
        FlightPlanArc arc;
        FlightPlanList::MakeArc(&arc, 37, -122, 5, 9, expected.a, expected.b, expected.direction);
        EXPECT_EQ(arc.startRadial, expected.radial) << expected.a;
        EXPECT_EQ(arc.sweep, expected.sweep) << expected.a;
        EXPECT_EQ(arc.radius, 5);
    }
}

TEST(FlightPlan, ATurnBetweenTwoPoints)
{
    const double chord = GreatCircleDistance(0, 0, 0.1, -0.1);
    const struct {
        double outbound;
        char direction;
        double radius, radial, sweep;
    } cases[] = {
        { 270, 'L', chord * sqrt(0.5), 90, -90 },
        { 270, 'R', chord * sqrt(0.5), 180, -270 },
        { 180, 'L', chord / 2, 90, -180 },
        { 0, 'R', 0, 270, 0 },
    };
    for (const auto& expected : cases) {
        FlightPlanArc arc;
        FlightPlanList::MakeTurnArc(&arc, 0, 0, 0.1, -0.1, 0, expected.outbound, expected.direction, 9);
        EXPECT_NEAR(arc.radius, expected.radius, 1e-9) << expected.outbound;
        EXPECT_EQ(arc.startRadial, expected.radial);
        EXPECT_EQ(arc.sweep, expected.sweep);
        EXPECT_NEAR(arc.longitude * 60, expected.direction == 'L' ? -arc.radius : arc.radius, 0.01);
    }
}
