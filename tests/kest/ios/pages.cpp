// Values typed into the pages, with the PC's keys and with the keyboards that pop up.
#include "tests/kest/ios/station.h"
#include "tests/kest/panelclicks.h"

using Pages = Station;

TEST_F(Pages, TheModelsTakeWhatIsTyped)
{
    Start();
    Click("TBMENU");
    EXPECT_TRUE(published.flightFreeze);
    EXPECT_EQ(Field("TISIMC00", "GROSS_WT"), "3340");
    EXPECT_EQ(Label("TISIMC00", "FW_MINMAX"), "0 - 552");
    Enter("FUEL_WT", "9999");
    EXPECT_EQ(env.fuelWeight, 552);
    EXPECT_EQ(Field("TISIMC00", "FUEL_WT"), "552");
    EXPECT_EQ(Field("TISIMC00", "GROSS_WT"), "3412");
    Picture("weights");

    OpenTab(4);
    Enter("WIND_GND_SPD", "15");
    Enter("WIND_ALT_SPD", "15");
    Enter("TEMP_DEV", "-12");
    Enter("PRESSURE_inHg", "29");
    EXPECT_EQ(Field("TISIMC04", "PRESSURE_inHg"), "29.00");
    EXPECT_EQ(Field("TISIMC04", "PRESSURE_mB"), "982");
    EXPECT_EQ(Field("TISIMC04", "PRESSURE_hPa"), "982");
    Enter("PRESSURE_hPa", "1030");
    EXPECT_EQ(Field("TISIMC04", "PRESSURE_inHg"), "30.42");
    Enter("PRESSURE_inHg", "30,5"); // 1032.85, which the flight display shows as 1032
    EXPECT_EQ(Field("TISIMC04", "PRESSURE_mB") + Field("TISIMC04", "PRESSURE_hPa"), "10331032");
    Enter("WIND_ALT_DIR", "+300");
    EXPECT_EQ(published.windDirection[1], 300);
    Enter("PRESSURE_hPa", "1030");
    Picture("weather");

    ClickField("WIND_GND_DIR");
    Layer::TypeText("270"); // no frame comes between the keys
    Key(VK_TAB);

    OpenTab(2);
    for (const char* distance : { "7,5", "7.5" }) {
        Enter("TBDISTANCE_EDIT", distance);
        EXPECT_EQ(published.approachDistance, 7);
        EXPECT_EQ(Field("TISIMC02", "TBDISTANCE_EDIT"), "7") << "the field shows what counts";
    }
    Click("TBSMCA");
    EXPECT_FALSE(published.flightFreeze);
    EXPECT_EQ(published.windDirection[0], 270);
    EXPECT_EQ(env.windSpeed, 15);
    EXPECT_EQ(env.isaDeviation, -12);
    EXPECT_EQ(published.pressurePa, 103000);
}

TEST_F(Pages, WhatIsTypedReplacesTheValueAlsoAfterASlowClickWithAnUnsteadyHand)
{
    Start();
    OpenTab(4);
    RECT field;
    GetWindowRect(IBISgetEditWindow("TISIMC04", "WIND_AT_ALT"), &field);
    Layer::MoveMouse(field.left + 60, field.top + 12);
    Layer::PressButton(VK_LBUTTON, true);
    Frames(2);
    Layer::MoveMouse(field.left + 57, field.top + 13);
    Layer::PressButton(VK_LBUTTON, false);
    Frames(2);
    Type("4500");
    EXPECT_EQ(Field("TISIMC04", "WIND_AT_ALT"), "4500");
}

TEST_F(Pages, AHalfTypedValueWaitsWhileTheUserLooksItUpElsewhere)
{
    Start();
    OpenTab(4);
    ClickField("WIND_AT_ALT");
    SendMessageA(GetFocus(), EM_SETSEL, 0, -1);
    Type("45"); // of 4500
    ShowWindow(app.mainWindow, SW_MINIMIZE); // no window of the program is active any more
    Frames(5);
    EXPECT_EQ(Messages(), "");
    ShowWindow(app.mainWindow, SW_RESTORE);
    Frames(5);
    Type("00");
    EXPECT_EQ(Messages(), "");
    EXPECT_EQ(Field("TISIMC04", "WIND_AT_ALT"), "4500");
}

TEST_F(Pages, ABadValueIsRefusedOnceAndKeepsThePage)
{
    Start();
    OpenTab(4);
    ClickField("WIND_AT_ALT");
    Type("5,000");
    EXPECT_EQ(Messages(), "Wind @ Altitude should be a number") << "five, or five thousand?";
    SendMessageA(GetFocus(), EM_SETSEL, 0, -1);
    Type("12");
    Type("a");
    EXPECT_EQ(Messages(), "Wind @ Altitude should be a number");
    EXPECT_EQ(Field("TISIMC04", "WIND_AT_ALT"), "12");

    Click("TBTAB0");
    EXPECT_EQ(
        Messages(), "Out of range for Aircraft Wind @ Altitude\nEnter the value between 500.0 and 50000.0");
    EXPECT_TRUE(IsShown("TISIMC04"));
    EXPECT_EQ(published.windAltitude[1], 6000);

    Type("1200");
    Click("TBTAB0");
    EXPECT_TRUE(IsShown("TISIMC00"));
    EXPECT_EQ(published.windAltitude[1], 1200);
    Key(VK_ESCAPE);
    EXPECT_FALSE(IsShown("TITABS"));
}

TEST_F(Pages, EscapeTakesBackAllThatWasTypedAndCancelLeavesWhateverIsThere)
{
    Start();
    OpenTab(4);
    Enter("WIND_AT_ALT", "1200");
    ClickField("WIND_AT_ALT");
    Type("99");
    Type("a"); // refused
    Messages();
    Key(VK_ESCAPE);
    EXPECT_EQ(Field("TISIMC04", "WIND_AT_ALT"), "1200");
    Key(VK_ESCAPE);
    EXPECT_EQ(Field("TISIMC04", "WIND_AT_ALT"), "1200");
    Type("99");
    Key(VK_RETURN);
    EXPECT_NE(Messages(), "");
    Key(VK_ESCAPE);
    Enter("WIND_GND_SPD", "20"); // the refused field has let go of the keyboard
    EXPECT_EQ(published.windSpeed[0], 20);

    ClickField("WIND_AT_ALT");
    Type("99");
    Click("TBSMCA");
    EXPECT_FALSE(IsShown("TITABS"));
    EXPECT_EQ(published.windAltitude[1], 1200);
}

TEST_F(Pages, TheOnScreenKeyboardEntersTheSame)
{
    Start();
    OpenTab(0);
    Click("KEYBOARD");
    ClickField("ZFW");
    EXPECT_EQ(Label("TIKBD01", "LABEL00") + Label("TIKBD01", "UNIT00"), "Enter Zero Fuel Weight:Lbs");
    ClickKeys("2509\b0.7");
    Picture("number-keyboard");
    Click("TBKEY44");
    EXPECT_EQ(env.zeroFuelWeight, 2500);

    OpenTab(4);
    ClickField("WIND_GND_SPD");
    ClickKeys("9");
    Type("9"); // the focus is on the panel now
    Type("x");
    EXPECT_EQ(Messages(), "Wind Speed @ Sea Level should be a number");
    Click("TBKEY44");
    EXPECT_EQ(
        Messages(), "Out of range for Aircraft Wind Speed @ Sea Level\nEnter the value between 0.0 and 60.0");
    ClickKeys("9"); // in place of the refused one
    Key(VK_RETURN);
    EXPECT_EQ(published.windSpeed[0], 9);
    EXPECT_TRUE(IsShown("TISIMC04")) << "that Enter was the keyboard's";
    ClickField("WIND_GND_SPD");
    ClickKeys("1");
    Click("TBKEY28");
    Key(VK_RETURN);
    EXPECT_EQ(published.windSpeed[0], 12);
    ClickField("WIND_GND_SPD");
    Click("TBKEY44");
    EXPECT_EQ(published.windSpeed[0], 12) << "nothing was typed";

    ClickField("PRESSURE_mB");
    Click("TBKEY44");
    EXPECT_NE(Messages(), "") << "nothing is no pressure";
    Type("1013");
    Key(VK_RETURN);
    EXPECT_EQ(Field("TISIMC04", "PRESSURE_inHg"), "29.91");

    const struct {
        const char *field, *typed, *shown; // none when it is refused
    } pressures[] = {
        { "PRESSURE_hPa", "1020", "30.12 1020 1020" },
        { "PRESSURE_hPa", "100000", "29.53 1000 1000" }, // pascals
        { "PRESSURE_inHg", "31.9", nullptr },
        { "PRESSURE_hPa", "1060", nullptr },
    };
    for (const auto& [field, typed, shown] : pressures) {
        ClickField(field);
        ClickKeys(typed);
        Click("TBKEY44");
        EXPECT_EQ(Messages().empty(), shown != nullptr) << typed;
        if (IsShown("TIKBD01"))
            Click("TBKEY45");
        EXPECT_EQ(Field("TISIMC04", "PRESSURE_inHg") + " " + Field("TISIMC04", "PRESSURE_mB") + " "
                + Field("TISIMC04", "PRESSURE_hPa"),
            shown ? shown : "29.53 1000 1000");
    }

    ClickField("WIND_GND_DIR");
    ClickKeys("50");
    Click("TBKEY45");
    EXPECT_EQ(published.windDirection[0], 0);

    OpenTab(2);
    ClickField("TBDISTANCE_EDIT");
    ClickKeys("12");
    Click("TBKEY44");
    EXPECT_EQ(published.approachDistance, 12);
}

TEST_F(Pages, KilogramsAndGallons)
{
    Start({ { "IOS_DEFAULT", "WEIGHT", "1" }, { "IOS_FUELWEIGHT", "UNIT", "1" } });
    OpenTab(0);
    EXPECT_EQ(Label("TISIMC00", "ZFW_UNIT") + Label("TISIMC00", "FW_UNIT"), "KgsGals");
    EXPECT_EQ(Field("TISIMC00", "FUEL_WT"), "80");
    Enter("ZFW", "1200");
    Enter("FUEL_WT", "50");
    Click("TBSMOK");
    EXPECT_EQ(env.zeroFuelWeight, 2646);
    EXPECT_EQ(env.fuelWeight, 300);
}

TEST_F(Pages, TheTemperatureCanBeGivenForAnAltitude)
{
    Start({ { "IOS_DEFAULT", "ALTITUDETEMPDEVIATION", "1" }, { "IOS_OATTEMPERATURE", "INITIAL", "30" } });
    EXPECT_EQ(env.isaDeviation, 15) << "the air is as warm as the page says";
    OpenTab(4);
    EXPECT_EQ(Field("TISIMC04", "TEMP_DEV"), "15.0000");
    Enter("OAT_ALTITUDE", "5000");
    Enter("OAT_TEMPERATURE", "10");
    EXPECT_EQ(Field("TISIMC04", "TEMP_DEV"), "4.75");
    EXPECT_EQ(env.isaDeviation, 4);
    Click("TBSMCL");
    ios.published.oatDeviation = ios.published.oatDeviationRounded = 15; // a snapshot's
    OpenTab(4);
    Click("TBSMOK");
    EXPECT_EQ(env.isaDeviation, 15) << "only typing changes it";

    OpenTab(0);
    Click("KEYBOARD");
    OpenTab(4);
    ClickField("OAT_TEMPERATURE");
    Type("x");
    EXPECT_EQ(Messages(), "OAT Temperature should be a number");
    ClickKeys("-0.4");
    Key(VK_RETURN);
    EXPECT_EQ(Field("TISIMC04", "OAT_TEMPERATURE"), "0");
    EXPECT_EQ(env.isaDeviation, -5) << "the air is as cold as was typed";
    ClickField("OAT_ALTITUDE");
    ClickKeys("9");
    Key(VK_ESCAPE);
    EXPECT_EQ(Field("TISIMC04", "OAT_ALTITUDE"), "5000");
    EXPECT_TRUE(IsShown("TISIMC04") && !IsShown("TIKBD01"));
}

TEST_F(Pages, TanksAndHydraulics)
{
    Start({ { "IOS_FUELTANK_HEADER", "NUM_OF_FUELTANKS", "3" }, { "IOS_FUELTANK_3", "FUELTANK_VISIBLE", "1" },
        { "IOS_FUELTANK_3", "FUELTANK_INIT", "50" }, { "IOS_FUELTANK_3", "FUELTANK_MAX", "60" },
        { "IOS_HYDRAULIC_HEADER", "NUM_OF_HYDRAULICS", "2" } });
    EXPECT_EQ(published.fuelTanks[1], 240);
    EXPECT_EQ(published.fuelTanks[2], 50);
    OpenTab(3);
    Click("TBFUELTANKS");
    Enter("KEYBD_ENTRY_FIELD01", "300");
    EXPECT_EQ(Messages(), "Out of range for Aircraft Right wing\nEnter the value between 0.0 and 276.0");
    Click("TBSETMAX");
    Picture("tanks");
    Enter("KEYBD_ENTRY_FIELD00", "100");
    EXPECT_FALSE(IsShown("TIKBD02"));
    EXPECT_EQ(published.fuelTanks[0], 100);
    EXPECT_EQ(published.fuelTanks[1], 276);
    EXPECT_EQ(published.fuelTanks[2], 60) << "it shows, though it can't be typed into";

    Click("TBHYDSYS");
    EXPECT_EQ(Field("TIKBD02", "KEYBD_ENTRY_FIELD00"), "1.00");
    ClickField("KEYBD_ENTRY_FIELD00");
    ClickKeys("\b\b\b\b7");
    Click("TBKEY44");
    EXPECT_NE(Messages(), "");
    ClickKeys("\b.75");
    Click("TBKEY44");
    EXPECT_EQ(published.hydraulics[0], 75);

    Click("KEYBOARD");
    Click("TBHYDSYS");
    ClickField("KEYBD_ENTRY_FIELD00");
    ClickKeys(".5");
    Click("TBKEY44");
    EXPECT_EQ(Field("TIKBD02", "KEYBD_ENTRY_FIELD00"), "0.5");
    ClickField("KEYBD_ENTRY_FIELD01");
    EXPECT_EQ(Label("TIKBD01", "LABEL00"), "Enter Brake pressure:");
    ClickKeys("999");
    Click("TBKEY44");
    Click("TBKEY44");
    EXPECT_NE(Messages(), "");
    Click("TBKEY45");
    EXPECT_EQ(published.hydraulics[1], 600);
    OpenTab(4);
    EXPECT_TRUE(IsShown("TISIMC04")) << "the refusal is forgotten";
}

TEST_F(Pages, DoorsAndResets)
{
    Start({ { "IOS_AIRCRAFTDOORS", "VISIBLE", "1" }, { "IOS_DOOR_2", "DOOR_VISIBLE", "0" },
        { "IOS_SYSTEMRESET_BUTTON", "VISIBLE", "1" } });
    const int baggage = published.GetDoorIndex("baggage door");
    OpenTab(3);
    Click("TBDOORCLS");
    EXPECT_EQ(Label("TIDRCLS01", "BUTTON01"), "Baggage door");
    Click("BUTTON01");
    Picture("doors");
    EXPECT_FALSE(published.IsDoorClosed(baggage));
    EXPECT_TRUE(published.IsDoorClosed(0));
    Click("TBSETALL");
    EXPECT_FALSE(published.IsDoorClosed(0) || published.IsDoorClosed(baggage));
    Click("TBSETALL");
    EXPECT_TRUE(published.IsDoorClosed(0) && published.IsDoorClosed(baggage));
    Click("BUTTON00");
    Click("TBSMCL", "TIDRCLS01");
    EXPECT_TRUE(IsShown("TISIMC03"));

    Click("TBSYSR");
    auto framesOfReset = [&](const char* key) {
        RECT place;
        IBISgetHotspotRectByName("TIDRCLS01", key, &place);
        Layer::Click(place.left + 5, place.top + 5);
        std::array<int, 3> frames {};
        for (int frame = 0; frame < 6; frame++) {
            Frames(1);
            for (int system = 0; system < 3; system++)
                frames[system] += published.IsSystemReset(system);
        }
        return frames;
    };
    EXPECT_EQ(framesOfReset("BUTTON02"), (std::array { 0, 0, 1 }));
    EXPECT_EQ(framesOfReset("TBSETALL"), (std::array { 1, 1, 1 }));
    Key(VK_ESCAPE);
    EXPECT_FALSE(IsShown("TIDRCLS01"));
    EXPECT_FALSE(published.IsDoorClosed(0)) << "the resets only borrow the doors' keys";
}

TEST_F(Pages, ServicesEndWhenTheAircraftLeaves)
{
    Start({ { "IOS_EXTERNALPWRAC", "VISIBLE", "1" }, { "IOS_EXTERNALPWRDC", "VISIBLE", "1" },
        { "IOS_EXTERNALAIR", "VISIBLE", "1" }, { "IOS_AIRCRAFTONJACK", "VISIBLE", "1" },
        { "IOS_FLIGHTCONTROL", "VISIBLE", "1" }, { "IOS_ILSAUTOTUNING", "VISIBLE", "1" },
        { "IOS_MCP", "VISIBLE", "1" }, { "IOS_APUQUICKSTART", "VISIBLE", "1" },
        { "IOS_APUQUICKSTART", "ENABLE", "0" } });
    OpenTab(3);
    EXPECT_FALSE(IsUsable("TISIMC03", "APUSTRT"));
    Click("SEXTPWR");
    EXPECT_TRUE(published.externalPower && published.externalPowerAc && published.externalPowerDc);
    Click("TBDCEPWR");
    EXPECT_TRUE(!published.externalPower && published.externalPowerAc && !published.externalPowerDc);
    for (const char* key : { "EXTAIR", "ACONJACKS", "FLIGHTCONTROLS_MANUAL", "ILS_AUTO_ON", "MCP" })
        Click(key);
    EXPECT_TRUE(published.externalAir && published.aircraftOnJacks && published.ilsAutoTune);
    EXPECT_FALSE(published.autoFlightControls || published.pageFlag);
    Picture("services");
    Click("TBSMOK");

    TakeOff();
    EXPECT_FALSE(published.externalPowerAc || published.externalAir);
    EXPECT_FALSE(IsUsable("TISIMC03", "EXTAIR"));
}

TEST_F(Pages, ASnapshotFromBeforeAnOptionWasChangedLeavesTheirKeysAsTheyAre)
{
    auto enable = [](const char* choice) {
        for (const char* section :
            { "IOS_FLIGHTCONTROL", "IOS_ILSAUTOTUNING", "IOS_MCP", "IOS_AIRCRAFTDOORS" }) {
            OptionsDat.Set(section, "VISIBLE", "1");
            OptionsDat.Set(section, "ENABLE", choice);
        }
    };
    enable("0");
    Start();
    for (const char* choice : { "1", "0" }) {
        ios.RequestSave(folder, "before.snp");
        Frames(5);
        enable(choice);
        Restart();
        ios.RequestLoad(folder, "before.snp");
        Frames(5);
        OpenTab(3);
        for (const char* key : { "FLIGHTCONTROLS_AUTO", "FLIGHTCONTROLS_MANUAL", "ILS_AUTO_ON",
                 "ILS_AUTO_OFF", "MCP", "TBDOORCLS" })
            EXPECT_EQ(IsUsable("TISIMC03", key), *choice == '1') << key;
        Click("TBSMOK");
    }
}

TEST_F(Pages, TheLessonTrainerKeepsThemOpenAndFlying)
{
    Start({ { "ENABLE/DISABLE", "VPT", "1" } });
    EXPECT_TRUE(IsShown("TISIMC00"));
    EXPECT_FALSE(published.flightFreeze);
    ClickField("FUEL_WT");
    ASSERT_TRUE(IsShown("TIKBD01"));
    Click("TBTAB4");
    EXPECT_FALSE(IsShown("TISIMC04")) << "only the top dialog takes clicks";
    ClickKeys("100");
    Click("TBKEY44");
    EXPECT_EQ(env.fuelWeight, 100);
    Click("TBFLFZ", "TIMTLB");
    EXPECT_TRUE(published.flightFreeze);
}

TEST_F(Pages, TheyTakeTheKeysAgainWhenAnotherPanelHasClosed)
{
    Start({ { "ENABLE/DISABLE", "VPT", "1" }, { "IOS_DEFAULT", "SNAPSHOTLIMIT", "2" },
        { "CONFIGURATION", "CONFIGURATION", "1" } });
    for (const char* last : { "TBSNCA", "SnapLimit1" }) {
        Click("TBSNAP");
        if (*last == 'S')
            Click("TBSNSV");
        Click(last);
        ASSERT_TRUE(IsShown("TITABS"));
        Key(VK_ESCAPE);
        EXPECT_FALSE(IsShown("TITABS")) << last;
        Click("TBMENU");
    }
    Click("TBSNAP");
    Click("TBGNRS"); // its dialog lies over both
    for (const char* next : { "GROUNDRESET", "TISNAP", "TITABS" }) {
        EXPECT_TRUE(IsShown(next));
        Key(VK_ESCAPE);
        EXPECT_FALSE(IsShown(next)) << next;
    }
}

TEST_F(Pages, ABoxThatStopsNoFrameHasTheKeysAllTheSame)
{
    Start({ { "ENABLE/DISABLE", "VPT", "1" }, { "IOS_DEFAULT", "FILEOPENSAVE", "1" } });
    const IOS_MessageBox& box = *ios.display.messageBox;
    ClickField("FUEL_WT");
    Layer::AnswerBoxes(0); // it is shown
    Type("x"); // no number: the field takes the keyboard back
    Frames(2);
    ASSERT_TRUE(box.IsRunning());
    Layer::Click(300, 300); // the cockpit
    Frames(2);
    Layer::TypeKey(VK_RETURN);
    Frames(2);
    EXPECT_FALSE(box.IsRunning());
    EXPECT_EQ(Messages(), "Fuel Weight should be a number");
    Frames(5);
    Type("100");
    Key(VK_RETURN);
    EXPECT_EQ(env.fuelWeight, 100);
}

TEST_F(Pages, TheyWorkInTheSmallWindow)
{
    windowSize = { 1024, 768 };
    Start();
    OpenTab(4);
    Enter("TEMP_DEV", "7");
    EXPECT_EQ(env.isaDeviation, 7);
    OpenTab(2);
    Click("TBRAPT");
    Picture("small-window");
}

TEST(NumberText, SignsComeFirstAndThereIsOnePoint)
{
    for (const char* number : { "", "-", "+5", "  12.5", "3|" })
        EXPECT_TRUE(ValueEntry::IsNumberText(number)) << number;
    for (const char* other : { "1.2.3", "1-", "--1", "1 2", "1e3" })
        EXPECT_FALSE(ValueEntry::IsNumberText(other)) << other;
}

TEST_F(Pages, AWeightThatNobodyHasTypedStays)
{
    Start();
    Click("TBMENU");
    auto type = [&](const char* field, const char* text) {
        ClickField(field);
        Type(text);
    };
    type("GROSS_WT", "3000");
    Key(VK_TAB);
    Key(VK_TAB);
    Key(VK_TAB);
    Frames(10);
    EXPECT_EQ(env.grossWeight, 3000) << "gross, tab, tab";
    const double zero = env.zeroFuelWeight;
    type("FUEL_WT", "300");
    ClickField("GROSS_WT");
    ClickField("ZFW");
    Frames(10);
    EXPECT_EQ(env.fuelWeight, 300);
    EXPECT_EQ(env.zeroFuelWeight, zero) << "fuel, click into gross, on";
    type("FUEL_WT", "200");
    Click("TBSMCA");
    Frames(10);
    EXPECT_EQ(env.fuelWeight, 300) << "cancel";
}

TEST_F(Pages, WhereALetterWasTypedOverAWeightTheNextNumberAndAnothersChangeTakeItsPlace)
{
    Start();
    Click("TBMENU");
    ClickField("FUEL_WT");
    Type("300");
    ClickEdit("GROSS_WT");
    Frames(1);
    Type("x"); // before the new fuel weight counts in the gross weight
    Frames(10);
    EXPECT_EQ(Field("TISIMC00", "GROSS_WT"), "3160");
    Type("x");
    Type("3000");
    Key(VK_RETURN);
    Frames(10);
    EXPECT_EQ(env.grossWeight, 3000);
    EXPECT_EQ(Messages(), "Gross Weight should be a number\nGross Weight should be a number");
}

TEST_F(Pages, HectopascalsStayAsTheyWereTyped)
{
    Start();
    int wrong = 0, wrongLook = 0;
    for (int value = 949; value < 1050; value++) {
        OpenTab(4);
        Enter("PRESSURE_hPa", std::to_string(value));
        Click("TBSMOK");
        OpenTab(4);
        wrong += Field("TISIMC04", "PRESSURE_hPa") != std::to_string(value);
        Click("TBSMOK");
        OpenTab(4);
        wrongLook += Field("TISIMC04", "PRESSURE_hPa") != std::to_string(value);
        Click("TBSMOK");
    }
    EXPECT_EQ(wrong, 0);
    EXPECT_EQ(wrongLook, 0);
}

TEST_F(Pages, ACancelledPositionChangesNothing)
{
    Start();
    PutInTheAir();
    OpenTab(2);
    const double heading = aero.magneticHeading, cas = aero.cas;
    Click("TBRNAV");
    ClickField("KEYBD_ENTRY_FIELD03");
    Type("180");
    ClickField("KEYBD_ENTRY_FIELD02");
    Type("150");
    ClickField("KEYBD_ENTRY_FIELD01");
    Click("TBKEY45");
    Click("TBSMOK");
    Frames(10);
    EXPECT_NEAR(aero.magneticHeading, heading, 1);
    EXPECT_NEAR(aero.cas, cas, 1);
}

TEST_F(Pages, AHalfTypedPositionWaitsToo)
{
    Start();
    PutInTheAir();
    OpenTab(2);
    Click("TBRNAV");
    ClickField("KEYBD_ENTRY_FIELD02");
    Type("12");
    ShowWindow(app.mainWindow, SW_MINIMIZE);
    Frames(15);
    EXPECT_EQ(PanelItems("TIKBD00").FieldText("KEYBD_ENTRY_FIELD02"), "12");
    ShowWindow(app.mainWindow, SW_RESTORE);
    Frames(5);
    Type("0");
    EXPECT_EQ(Field("TIKBD00", "KEYBD_ENTRY_FIELD02"), "120");
}
