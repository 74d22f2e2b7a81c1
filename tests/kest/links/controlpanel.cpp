#include "tests/kest/links/cockpit.h"

#include "kest/main/windows/vare/items/edits.h"
#include "kest/main/windows/vare/items/hotspots.h"
#include "kest/main/windows/vare/items/lists.h"
#include "kest/main/windows/vare/items/texts.h"
#include "kest/main/windows/vare/windows/show.h"
#include "kest/navdb/lookups.h"

TEST_F(FlyingCockpit, AFrequencyIsSteppedOrTyped)
{
    EXPECT_EQ(Typed("NavFreq"), " 108.00");
    Click("NavFreq_Minus");
    EXPECT_EQ(Typed("NavFreq"), " 108.00") << "the lowest there is";
    Click("NavFreq_Plus");
    EXPECT_EQ(Typed("NavFreq"), " 108.05");

    const struct {
        const char *typed, *leaveBy, *shown;
    } cases[] = {
        { "111.5", nullptr, " 111.50" }, { "130", "NewWaypoint", " 117.95" }, { "x", nullptr, " 117.95" },
        { "11", "NewWaypoint", " 117.95" }, // half of one
        { "109.7", "Speed_Plus", " 109.70" },
        { "110,5", nullptr, " 110.50" }, // many number pads have a comma
    };
    for (const auto& expected : cases) {
        Click("NavFreq");
        Layer::TypeText(expected.typed);
        Frames(3);
        EXPECT_EQ(Typed("NavFreq"), expected.typed) << "what was there is replaced, nothing is tuned yet";
        if (expected.leaveBy)
            Click(expected.leaveBy);
        else
            Layer::TypeKey(VK_RETURN);
        Frames(2);
        EXPECT_EQ(Typed("NavFreq"), expected.shown);
        EXPECT_EQ(head.published.navFrequency, atof(expected.shown)) << "a lesson may wait for just that";
    }
    channel.frequencySteps = -3;
    Frames(2);
    EXPECT_EQ(head.published.navFrequency, 110.35);
}

TEST_F(FlyingCockpit, AFrequencyLeftForAnotherFieldTakesNoKeyFromIt)
{
    Click("NavFreq");
    Layer::TypeText("112.3");
    Click("NewWaypoint");
    Frames(3);
    Layer::TypeText("ALTAM");
    Frames(2);
    EXPECT_EQ(Typed("NavFreq"), " 112.30");
    EXPECT_EQ(Typed("NewWaypoint"), "ALTAM");
}

// As by a click beside its keys, where it has popped up.
TEST_F(FlyingCockpit, AFrequencyIsTakenWhenItsPanelCloses)
{
    Click("NavFreq");
    Layer::TypeText("112.3");
    Frames(2);
    IBISclosePanelByName("CONTROL", true);
    Frames(2);
    EXPECT_EQ(head.published.navFrequency, 112.3);
}

static COLORREF GroundOf(const char* edit)
{
    Layer::WaitUntilIdle();
    RECT place;
    GetWindowRect(IBISgetEditWindow("CONTROL", edit), &place);
    return Layer::PixelAt(place.left + 5, (place.top + place.bottom) / 2);
}

TEST_F(FlyingCockpit, ATypedFrequencyStandsOnAmberUntilItIsTuned)
{
    const COLORREF usual = GroundOf("NavFreq");
    Click("NavFreq");
    Layer::TypeText("111");
    EXPECT_EQ(GroundOf("NavFreq"), RGB(255, 216, 0));
    Layer::TypeKey(VK_RETURN);
    Frames(2);
    EXPECT_EQ(GroundOf("NavFreq"), usual);
}

TEST_F(FlyingCockpit, TheSpeedIsAReadingInEachNewWindow)
{
    const Box place = IBISfindPanel(panelSystem.root, "CONTROL")->placement;
    for (int i = 0; i < 2; i++) {
        Frames(2);
        EXPECT_EQ(GroundOf("SpeedTarget"), RGB(0, 0, 0));
        IBISclosePanelByName("CONTROL", true);
        IBISshowPanelAt("CONTROL", place.x, place.y, place.width, place.height, -1, -1, 0, 0, false, true);
        Layer::WaitUntilIdle(); // it paints before the module sees it
    }
}

TEST_F(FlyingCockpit, ItsWindowsGetTheirProceduresBackAtTheEnd)
{
    const HWND edit = IBISgetEditWindow("CONTROL", "NavFreq");
    auto procedures = [&] {
        return std::pair(GetWindowLongA(edit, GWL_WNDPROC), GetWindowLongA(GetParent(edit), GWL_WNDPROC));
    };
    panel.Run(RtxMode::Shutdown, 0.1);
    const auto own = procedures();
    panel.Run(RtxMode::Initialise, 0.1);
    Click("NavFreq");
    EXPECT_NE(procedures().first, own.first);
    EXPECT_NE(procedures().second, own.second);
    panel.Run(RtxMode::Shutdown, 0.1);
    EXPECT_EQ(procedures(), own);
    EXPECT_FALSE(GetPropA(edit, "THIS") || GetPropA(GetParent(edit), "THIS"));
}

TEST_F(FlyingCockpit, TheSpeedIsSteppedOrDraggedButNotTyped)
{
    EXPECT_EQ(Typed("SpeedTarget"), " 100");
    const POINT first = Place("SpeedThumb");
    Click("Speed_Plus");
    EXPECT_EQ(Typed("SpeedTarget"), " 101");
    Click("SpeedTarget");
    EXPECT_TRUE(IBISisEditActive("CONTROL", "NewWaypoint"));

    const POINT thumb = Place("SpeedThumb");
    const COLORREF line = Layer::PixelAt(thumb.x + 15, thumb.y);
    Layer::MoveMouse(thumb.x, thumb.y);
    Layer::PressButton(VK_RBUTTON, true); // takes hold of it as well
    Frames(2);
    Layer::PressButton(VK_RBUTTON, false);
    Frames(2);
    Layer::PressButton(VK_LBUTTON, true);
    Frames(2);
    EXPECT_NEAR(head.published.speedTarget, 101, 0.001) << "nothing has been dragged yet";
    Layer::MoveMouse(thumb.x, thumb.y - 50);
    Frames(3);
    const double dragged = head.published.speedTarget;
    EXPECT_GT(dragged, 115);
    EXPECT_NEAR(Place("SpeedThumb").y, thumb.y - 50, 1);
    Layer::MoveMouse(thumb.x, 0); // far above the panel
    Frames(3);
    EXPECT_NEAR(head.published.speedTarget, 200, 0.001);
    Layer::MoveMouse(thumb.x, thumb.y - 50);
    Frames(3);
    Layer::PressButton(VK_LBUTTON, false);
    Frames(3);
    EXPECT_NEAR(head.published.speedTarget, dragged, 0.5);
    Layer::MoveMouse(first.x, first.y);
    Frames(3);
    EXPECT_NEAR(head.published.speedTarget, dragged, 0.5) << "it has been let go";
    const POINT now = Place("SpeedThumb");
    EXPECT_EQ(Layer::PixelAt(now.x + 15, now.y), line) << "its picture went along";
    EXPECT_NE(Layer::PixelAt(thumb.x + 15, thumb.y), line);

    Layer::MoveMouse(now.x, now.y); // a quick hand
    Layer::PressButton(VK_LBUTTON, true);
    Layer::MoveMouse(now.x, now.y + 50);
    Layer::PressButton(VK_LBUTTON, false);
    Frames(4);
    EXPECT_LT(head.published.speedTarget, dragged - 15);

    channel.speedMaximum = 330;
    panel.Run(RtxMode::Initialise, 0.1);
    auto number = [](const char* text) { return Text(IBISgetText(panelSystem.root, "CONTROL", text)); };
    EXPECT_EQ(number("Slider1_0"), "330");
    EXPECT_EQ(number("Slider1_12"), " 90");
    EXPECT_EQ(number("Slider1_13"), " 70");
}

TEST_F(FlyingCockpit, WaypointsAreListedAndDeleted)
{
    AddWaypoint("klvk");
    AddWaypoint("ALTAM");
    AddWaypoint("LIN");
    EXPECT_EQ(Waypoints(), "    KLVK,(A) ALTAM,    LIN");
    SelectWaypoint(2);
    Click("SetActive");
    EXPECT_EQ(Waypoints(), "    KLVK,    ALTAM,(A) LIN");

    SelectWaypoint(0);
    const POINT button = Place("Delete");
    Layer::MoveMouse(button.x, button.y);
    Layer::PressButton(VK_LBUTTON, true);
    Frames(10);
    Layer::PressButton(VK_LBUTTON, false);
    Frames(2);
    EXPECT_EQ(Waypoints(), "    ALTAM,(A) LIN") << "one press deletes one";
    Click("ClearAll");
    EXPECT_EQ(Waypoints(), "");
    Click("AddWaypoint");
    EXPECT_EQ(Waypoints(), "");
    Click("NewWaypoint");
    Layer::TypeText("LIN");
    Layer::TypeKey(VK_RETURN);
    Frames(3);
    EXPECT_EQ(Typed("NewWaypoint") + Waypoints(), "    LIN") << "Enter adds it as well";
    Layer::TypeText("ECA");
    Layer::TypeKey(VK_RETURN);
    Frames(2);
    for (const char* letter : { "M", "O", "D" }) {
        Layer::TypeText(letter);
        Frames(1);
    }
    EXPECT_EQ(Typed("NewWaypoint") + Waypoints(), "MOD    LIN,(A) ECA") << "the next is typed at once";
    Layer::TypeKey(VK_RETURN);
    Frames(3);
    Click("ClearAll");
    AddWaypoint("LIN");
    Click("NewWaypoint");
    Layer::TypeText("SAC");
    Click("NavFreq");
    Layer::TypeText("111");
    Layer::TypeKey(VK_RETURN);
    Frames(3);
    EXPECT_EQ(Waypoints(), "    LIN") << "Enter tunes the frequency";
}

TEST_F(FlyingCockpit, TheNextLegLeavesTheSelectedWaypointSelected)
{
    for (const char* waypoint : { "KLVK", "KOAK", "LIN" })
        AddWaypoint(waypoint);
    SelectWaypoint(1);
    const NdbAirport& active = *NDBfindAirport("KOAK"); // straight ahead
    environment.published.latitude = active.latitude;
    environment.published.longitude = active.longitude;
    Frames(5);
    EXPECT_EQ(Waypoints(), "    KLVK,    KOAK,(A) LIN");
    AddWaypoint("ECA");
    EXPECT_EQ(Waypoints(), "    KLVK,    KOAK,    ECA,(A) LIN");
}

TEST_F(FlyingCockpit, ALongRouteStaysWhereItIsScrolledTo)
{
    for (int i = 0; i < 12; i++) {
        AddWaypoint("ALTAM");
        AddWaypoint("LIN");
    }
    HWND list = IBISfindList("CONTROL", "Waypoints")->window;
    auto top = [&] { return SendMessageA(list, LB_GETTOPINDEX, 0, 0); };
    SendMessageA(list, LB_SETTOPINDEX, 5, 0);
    SelectWaypoint(10);
    Click("SetActive");
    EXPECT_EQ(top(), 5);
    SelectWaypoint(10);
    Click("Delete");
    EXPECT_EQ(top(), 5);
    Click("ClearAll");
    AddWaypoint("LIN");
    EXPECT_EQ(top(), 0);
}

TEST_F(FlyingCockpit, OnlyItsModuleHearsWhenItComesAndGoes)
{
    struct : CIBSReceiver {
        using CIBSReceiver::CIBSReceiver;
        bool OnPanelClose() override { return heard = true; }
        bool heard = false;
    } later { "CONTROL" };
    VARE_EVENTREC closed { "CONTROL", nullptr, panelClosed };
    EXPECT_TRUE(CIBSReceiver::DispatchAll(&closed));
    EXPECT_FALSE(later.heard);
}

TEST_F(FlyingCockpit, AWaypointThatIsUnknownOrOneTooManyIsReportedInABox)
{
    Layer::AnswerBoxes(IDOK);
    auto expectBox = [](const char* text) {
        const auto boxes = Layer::TakeShownBoxes();
        ASSERT_EQ(boxes.size(), 1u);
        EXPECT_EQ(boxes[0].caption, "Waypoint Entry Error");
        EXPECT_EQ(boxes[0].text, text);
    };
    AddWaypoint("NOWHERE");
    expectBox("Waypoint not in database");
    EXPECT_EQ(Typed("NewWaypoint") + Waypoints(), "");

    for (int count = 0; count < 50; count++)
        AddWaypoint(count < 49 ? "ALTAM" : "KLVK");
    const std::string full = Waypoints();
    AddWaypoint("SAC");
    expectBox("The route has its 50 waypoints: delete one first");
    SelectWaypoint(0);
    Click("SetActive");
    expectBox("The route has its 50 waypoints: delete one first");
    EXPECT_EQ(Waypoints(), full);
}

TEST_F(FlyingCockpit, AfterTheBoxTheWaypointIsTypedAnew)
{
    Layer::AnswerBoxes(0);
    Click("NewWaypoint");
    Layer::TypeText("NOWHERE");
    Layer::TypeKey(VK_RETURN);
    Frames(3);
    const HWND box = FindWindowA(nullptr, "Waypoint Entry Error");
    ASSERT_TRUE(box);
    SendMessageA(box, WM_COMMAND, IDOK, 0);
    Layer::WaitUntilIdle();
    Frames(3);
    Layer::TypeText("LIN");
    Layer::TypeKey(VK_RETURN);
    Frames(3);
    EXPECT_EQ(Waypoints(), "    LIN");
}

TEST_F(FlyingCockpit, WhatIsTypedBesideTheBoxCounts)
{
    Layer::AnswerBoxes(0);
    Click("NewWaypoint");
    Layer::TypeText("NOWHERE");
    Layer::TypeKey(VK_RETURN);
    Frames(3);
    Click("NavFreq");
    Layer::TypeText("112.3");
    Frames(12); // the box answers from then on
    RECT ok {};
    ASSERT_TRUE(GetWindowRect(GetDlgItem(FindWindowA(nullptr, "Waypoint Entry Error"), IDOK), &ok));
    Layer::Click(ok.left + 5, ok.top + 5);
    Layer::WaitUntilIdle();
    Frames(3);
    EXPECT_FALSE(FindWindowA(nullptr, "Waypoint Entry Error"));
    Layer::TypeText("LIN");
    Layer::TypeKey(VK_RETURN);
    Frames(3);
    EXPECT_EQ(Typed("NavFreq") + Waypoints(), " 112.30    LIN");
}
