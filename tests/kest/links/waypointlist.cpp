#include "kest/links/control/waypointlist.h"

#include <gtest/gtest.h>

// "A B* C": the active one has the star.
static std::string Shown(const WaypointList& list)
{
    std::string shown;
    for (int i = 0; const ControlWaypoint* waypoint = list.Find(i); i++)
        shown += (i ? " " : "") + waypoint->identifier + (i > 0 && i == list.Active() ? "*" : "");
    return shown;
}

class Waypoints : public testing::Test {
protected:
    // At the end, with the named one active.
    void Fill(const std::string& letters, int active)
    {
        list.Clear();
        for (char letter : letters)
            list.Add({ std::string(1, letter) }, -1);
        list.Activate(active);
    }

    WaypointList list;
};

TEST_F(Waypoints, NewOnesStandBehindTheSelectedOneOrAtTheEnd)
{
    list.Add({ "A" }, -1);
    EXPECT_EQ(Shown(list), "A");
    EXPECT_EQ(list.Active(), 0);
    list.Add({ "B" }, -1);
    EXPECT_EQ(Shown(list), "A B*") << "the first leg is flown at once";
    list.Add({ "C" }, 7);
    list.Add({ "D" }, 1);
    EXPECT_EQ(Shown(list), "A B* D C");
    list.Activate(3);
    list.Add({ "E" }, 1);
    EXPECT_EQ(Shown(list), "A B E D C*");
    list.Add({ "F" }, 0);
    EXPECT_EQ(Shown(list), "A F* B E D C");
}

TEST_F(Waypoints, WithoutTheActiveOneTheFlightGoesOnToTheNext)
{
    const struct {
        int active, removed;
        const char* left;
    } cases[] = {
        { 2, 2, "A B D*" },
        { 2, 1, "A C* D" },
        { 2, 3, "A B C*" },
        { 2, 0, "B C* D" },
        { 1, 0, "B C* D" }, // nothing leads to the first
        { 3, 3, "A B C" },
        { 3, 9, "A B C D*" },
    };
    for (const auto& expected : cases) {
        Fill("ABCD", expected.active);
        list.Remove(expected.removed);
        EXPECT_EQ(Shown(list), expected.left) << expected.active << " " << expected.removed;
    }
    Fill("AB", 1);
    list.Remove(0);
    list.Remove(0);
    EXPECT_EQ(Shown(list), "");
}

TEST_F(Waypoints, TheFirstIsFlownToFromHere)
{
    Fill("AB", 1);
    list.FlyToFirst(37, -122);
    EXPECT_EQ(Shown(list), "PPOS A* B");
    EXPECT_EQ(list.Find(0)->latitude, 37);
    list.Activate(2);
    list.FlyToFirst(38, -122);
    EXPECT_EQ(Shown(list), "PPOS A* B");
    EXPECT_EQ(list.Find(0)->latitude, 37) << "the leg stays as it was";
}

TEST_F(Waypoints, PastTheLastOneOfAFullListTheFlightIsOver)
{
    Fill("ABC", 2);
    list.Activate(3);
    EXPECT_EQ(Shown(list), "A B C*");
    Fill(std::string(51, 'X'), 49);
    EXPECT_EQ(list.All().size(), 50u);
    EXPECT_EQ(list.Active(), 49);
    EXPECT_FALSE(list.FlyToFirst(0, 0)) << "the last one would be lost";
    EXPECT_EQ(list.Active(), 49);
    list.Activate(50);
    EXPECT_EQ(list.Active(), 0);
}
