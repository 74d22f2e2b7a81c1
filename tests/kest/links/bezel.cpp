#include "kest/links/panels/bezel.h"
#include "kest/display/host/application.h"
#include "tests/kest/main/windows/vare/testpanels.h"

struct Bezels : PanelTest {
    CRtx executive;
    CIO_PFD pfdChannel;
    CIO_MFD mfdChannel;
    CPANEL_PFD pfd { pfdChannel };
    CPANEL_MFD mfd { mfdChannel };
};

TEST_F(Bezels, KeysAreDownFromPressToRelease)
{
    struct {
        const char* hotspot;
        bool& pressed;
    } const keys[] = {
        { "LSK_1L_HS", mfdChannel.keys[0] },
        { "lsk_5l_hs", mfdChannel.keys[4] },
        { "LSK_1R_HS", mfdChannel.keys[5] },
        { "LSK_5R_HS", mfdChannel.keys[9] },
        { "Left_Knob_HS", mfdChannel.leftKnobPushed },
        { "Right_Knob_HS", mfdChannel.rightKnobPushed },
        { "Bright_HS", mfdChannel.bright },
        { "Dim_HS", mfdChannel.dim },
    };
    for (const auto& key : keys) {
        EXPECT_TRUE(mfd.OnHotspot(key.hotspot)) << key.hotspot;
        EXPECT_TRUE(key.pressed) << key.hotspot;
        EXPECT_TRUE(mfd.OnRelease(key.hotspot)) << key.hotspot;
        EXPECT_FALSE(key.pressed) << key.hotspot;
    }
    EXPECT_FALSE(pfd.OnHotspot("LSK_5L_HS")) << "the flight display has four keys a side";
}

TEST_F(Bezels, TheSetupButtonHoldsTheFlightDisplaysLowestKeys)
{
    pfd.OnHotspot("Setup_Key_Combo");
    EXPECT_EQ(pfdChannel.keys, (std::array { false, false, false, true, false, false, false, true }));
    pfd.OnRelease("Setup_Key_Combo");
    EXPECT_EQ(pfdChannel.keys, (std::array<bool, 8> {}));
    mfd.OnHotspot("Setup_Key_Combo");
    EXPECT_TRUE(mfdChannel.keys[3] && mfdChannel.keys[8]);

    // On the maintenance pages they would change what the technician only looks at.
    PfdApplication& display = PfdApplication::Instance();
    display.AddSchedule(MaintenanceSchedule);
    pfd.OnHotspot("Setup_Key_Combo");
    EXPECT_EQ(pfdChannel.keys, (std::array<bool, 8> {}));
    display.SelectSchedule(NormalSchedule);
}

TEST_F(Bezels, OnlyTheFlightDisplaysKnobsRunOn)
{
    for (const char* hotspot : { "Left_Knob_R_HS", "Left_Knob_R_HS", "Right_Knob_L_HS" }) {
        pfd.OnHotspot(hotspot);
        EXPECT_FALSE(pfd.OnRelease(hotspot));
        mfd.OnHotspot(hotspot);
        EXPECT_EQ(mfdChannel.rightKnob, hotspot[0] == 'R' ? -1 : 0);
        EXPECT_TRUE(mfd.OnRelease(hotspot));
    }
    EXPECT_EQ(pfdChannel.leftKnob, 2);
    EXPECT_EQ(pfdChannel.rightKnob, -1);
    EXPECT_EQ(mfdChannel.leftKnob, 0);
    EXPECT_EQ(mfdChannel.rightKnob, 0);
}

TEST_F(Bezels, LampsShowPressedAndLit)
{
    Write("pfd.ibs",
        "@QXVIBISv1.0\n@VARE:@RECT_001:@ELEM_002\n@RECT_000:BLACK,BLACK,0,0,100,100\n"
        "@ELEM_000:{LSK_2L_PB}:N,0,0,@N,@N,@N,@N\n@ELEM_001:{Bright_Dim_Switch}:N,0,0,@N,@N,@N,@N\n");
    VARE_PANEL* root = Load("@VARE:@RECT_001:@VARE_001\n@RECT_000:BLACK,BLACK,0,0,100,100\n"
                            "@VARE_000:pfd.ibs,{PFD}0,0,100,100\n");
    ASSERT_TRUE(root);
    pfd.Run(RtxMode::Initialise, 0.1);
    auto state
        = [&](const char* element) { return FindByName(root->subPanels[0]->elements, element)->state; };

    pfd.OnHotspot("LSK_2L_HS");
    pfd.OnHotspot("Dim_HS");
    pfd.Update();
    EXPECT_EQ(state("LSK_2L_PB"), 1);
    EXPECT_EQ(state("Bright_Dim_Switch"), 0);

    pfdChannel.displayScale = 1;
    pfd.Update();
    EXPECT_EQ(state("LSK_2L_PB"), 3);
    EXPECT_EQ(state("Bright_Dim_Switch"), 3);

    pfd.OnRelease("LSK_2L_HS");
    pfd.OnRelease("Dim_HS");
    pfd.Update();
    EXPECT_EQ(state("LSK_2L_PB"), 2);
    EXPECT_EQ(state("Bright_Dim_Switch"), 1);
}
