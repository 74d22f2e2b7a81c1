// The delta panels, the exit question, and where message boxes appear.
#include "kest/vlx2/backend.h"
#include "tests/kest/ios/station.h"
#include "tests/platform/sync/start.h"

#include <cmath>

class Deltas : public Station {
protected:
    ~Deltas() override { VLXshutdown(); }

    void Open(int mode)
    {
        isKnobs ? CIOS::ShowDeltaKnobPanel(deltaOpen, false, mode, &binding, "PFD")
                : CIOS::ShowDeltaPanel(deltaOpen, false, mode, &binding, "PFD");
        Update();
    }

    // As the opener does it.
    void Update()
    {
        for (int frame = 0; frame < 3; frame++) {
            Frames(1);
            isKnobs ? CIOS::ShowDeltaKnobPanel(deltaUpdate, false, 3, nullptr, "")
                    : CIOS::ShowDeltaPanel(deltaUpdate, false, 0, nullptr, "");
        }
    }

    POINT Corner() const
    {
        RECT place {};
        GetWindowRect(PanelItems(isKnobs ? "DELTA1" : "DELTA").Find()->window, &place);
        return { place.left, place.top };
    }

    void MoveTo(double x, double y)
    {
        Layer::MoveMouse(Corner().x + int(x), Corner().y + int(y));
        Update();
    }

    void Button(bool down)
    {
        Layer::PressButton(VK_LBUTTON, down);
        Update();
    }

    void Hold(const char* hotspot)
    {
        const RECT key = IBISfindHotspot(panelSystem.root, "DELTA", hotspot)->rect.current;
        MoveTo(key.left + 10, key.top + 10);
        Button(true);
    }

    bool isKnobs = false;
    int32_t first = 0, second = 0, third = 0;
    DeltaBinding binding { { &first, &second, &third } };
};

TEST_F(Deltas, RockersStepWhileTheyAreHeld)
{
    Start();
    Open(2);
    Picture("rockers");
    const POINT corner = Corner();
    EXPECT_EQ(corner.x, (1280 - 240) / 2);
    const struct {
        const char* key;
        std::array<int32_t, 3> values;
    } cases[] = { { "HOTSPOT1", { 1, 0, 0 } }, { "HOTSPOT2", { 0, -1, 0 } }, { "HOTSPOT5", { 0, 0, 0 } } };
    for (const auto& each : cases) {
        Hold(each.key);
        EXPECT_EQ((std::array { first, second, third }), each.values) << each.key;
        Button(false);
        EXPECT_EQ(first | second | third, 0);
    }

    MoveTo(100, 10);
    Button(true);
    MoveTo(-50, 60);
    EXPECT_EQ(Corner().x, corner.x);
    Button(false);
    EXPECT_EQ(Corner().x, corner.x - 150);
    EXPECT_EQ(Corner().y, corner.y + 50);
    Click("TBHGCL");
    EXPECT_FALSE(IsShown("DELTA"));
}

TEST_F(Deltas, AKnobStepsTenTimesInATurn)
{
    Start();
    ASSERT_EQ(VLXinit(nullptr, app.mainWindow, 1, PROGRAM_FOLDER), 1);
    Open(3);
    isKnobs = true;
    first = 7;
    Open(3);
    EXPECT_FALSE(IsShown("DELTA"));
    EXPECT_EQ(first, 0);

    auto turnTo = [&](double degrees) {
        MoveTo(150 + 120 * std::cos(degrees * M_PI / 180), 150 - 120 * std::sin(degrees * M_PI / 180));
    };
    MoveTo(175, 150);
    Button(true);
    for (auto [degrees, value] : { std::pair { 355, 1 }, { 330, 1 }, { 310, 2 }, { 265, 3 }, { 310, 2 } }) {
        turnTo(degrees);
        EXPECT_EQ(first, value) << degrees;
    }
    Picture("knobs");
    EXPECT_NE(Layer::PixelAt(Corner().x + 150 + 20, Corner().y + 150 + 24), RGB(0, 0, 0)) << "the pointer";
    EXPECT_EQ(Layer::PixelAt(Corner().x + 150 + 20, Corner().y + 150 - 30), RGB(0, 0, 0));
    Button(false);
    EXPECT_EQ(first, 0);

    MoveTo(275, 150);
    Button(true);
    turnTo(40);
    EXPECT_EQ(third, -1);
    EXPECT_EQ(second, 0);
    Button(false);

    const POINT corner = Corner();
    MoveTo(20, 20);
    Button(true);
    MoveTo(50, 20);
    Button(false);
    EXPECT_EQ(Corner().x, corner.x + 30);
    Click("TBHGCL");
    EXPECT_FALSE(IsShown("DELTA1"));
}

using Windows = Station;

TEST_F(Windows, TheExitQuestionIsAnswered)
{
    Start({ { "ENABLE/DISABLE", "EXIT_MENU", "0" }, { "ENABLE/DISABLE", "EXIT_TO_PARENT", "0" } });
    Click("TBEXIT");
    Picture("exit");
    Click("TBNO_EXIT");
    EXPECT_FALSE(IsShown("TIEXIT"));
    Click("TBEXIT");
    ios.OnPanel("TBYES_EXIT", "TIEXIT");
    Frames(1);
    EXPECT_FALSE(IsShown("TIEXIT"));
    EXPECT_TRUE(published.exitRequest);
}

TEST_F(Windows, WhatTheStudentTypesAnswersNothingOfTheInstructors)
{
    Start({ { "ENABLE/DISABLE", "VPT", "1" }, { "IOS_DEFAULT", "SNAPSHOTLIMIT", "2" } });
    Click("TBSMCA");
    Click("TBSNAP");
    for (int key : { VK_RETURN, VK_ESCAPE }) {
        ClickField("NavFreq");
        Type("111.5");
        Key(key);
        Key(key); // the tuned frequency has let go of the keyboard
    }
    EXPECT_TRUE(IsShown("TISNAP"));
    EXPECT_EQ(head.published.navFrequency, 111.5);
    Click("SnapRestoreSimulation");
    Key(VK_ESCAPE);
    EXPECT_FALSE(IsShown("TISNAP"));
}

TEST_F(Windows, AMessageBoxStandsOverTheForegroundWindowButOnTheDesktop)
{
    Start();
    Layer::AnswerBoxes(0);
    auto boxOver = [&](Place place) {
        HWND below = Open(WS_POPUP | WS_VISIBLE, place);
        SetForegroundWindow(below);
        RECT box {};
        HANDLE person = ::Start([&] {
            Layer::WaitUntilIdle();
            GetWindowRect(GetForegroundWindow(), &box);
            Layer::TypeKey(VK_RETURN);
        });
        ios.display.MessageBox(nullptr, "Here", "Error", MB_OK);
        HandleMessagesUntil(person);
        DestroyWindow(below);
        return box;
    };
    const RECT centred = boxOver({ 100, 200, 400, 200 });
    EXPECT_NEAR((centred.left + centred.right) / 2, 300, 1);
    EXPECT_NEAR((centred.top + centred.bottom) / 2, 300, 1);
    EXPECT_EQ(boxOver({ 0, 200, 20, 200 }).left, 0);
    Messages();
}
