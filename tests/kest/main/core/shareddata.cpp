#include "kest/main/core/shareddata.h"

#include "kest/blocks/ios.h"
#include "kest/blocks/shwcontrol.h"

#include <gtest/gtest.h>

// A module that runs alone must not be told to move the aircraft, to fail or to fall out of the air.
TEST(SharedData, AsksForNothingUntilItsModulesDo)
{
    IOSInterface& ios = *SharedData.GIOS;
    EXPECT_FALSE(ios.IsMalfunction(ios.GetMalfunctionIndex("PFD_ADC_FAIL")));
    EXPECT_EQ(ios.malfunctions[ios.GetMalfunctionIndex("PFD_ADC_FAIL")].state, malfunctionOff);
    EXPECT_LT(SharedData.GSHWCONTROL->repositionLatitude, -90);
    EXPECT_EQ(ios.pressureInHg, 29.92);
}

TEST(IOSInterface, FindsMalfunctionsAndDoorsByName)
{
    MalfunctionEntry table[4];
    const char* names[] = { "", "ONE", "TWO", "" };
    for (int i = 0; i < 4; i++) {
        table[i].identifier = names[i];
        table[i].index = i;
        table[i].state = i == 2 ? malfunctionArmed : malfunctionSet;
    }
    IOSInterface ios;
    ios.malfunctions = table;
    ios.malfunctionCount = 4;
    struct {
        const char* name;
        int index;
        bool set, armed;
    } cases[] = { { "one", 1, true, false }, { "TWO", 2, false, true }, { "THREE", 3, false, false } };
    for (auto& test : cases) {
        int index = ios.GetMalfunctionIndex(test.name);
        EXPECT_EQ(index, test.index) << test.name;
        EXPECT_EQ(ios.IsMalfunction(index), test.set) << test.name;
        EXPECT_EQ(ios.IsMalfunctionArmed(index), test.armed) << test.name;
    }
    EXPECT_FALSE(ios.IsMalfunction(-1));

    ios.doors[0].description = "Baggage";
    ios.doors[1].name = "Cabin";
    ios.doorOpen[1] = true;
    ios.doorCount = 2;
    EXPECT_TRUE(ios.IsDoorClosed(ios.GetDoorIndex("BAGGAGE")));
    EXPECT_FALSE(ios.IsDoorClosed(ios.GetDoorIndex("cabin")));
    EXPECT_FALSE(ios.IsDoorClosed(2));
}
