// The graphics and the animation event, in lessons and in the editor.
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/engine/mailbox.h"
#include "kest/lessons/events/ask/hotspot.h"
#include "kest/lessons/events/media/animation.h"
#include "kest/lessons/events/media/graphics.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "tests/kest/lessons/classroom.h"
#include "tests/kest/lessons/twomonitors.h"
#include "tests/picturefiles.h"

constexpr COLORREF red = ColorOf('r'), green = ColorOf('g'), blue = ColorOf('b');

class Images : public Classroom {
protected:
    Images()
    {
        Write("card.bmp", BmpFile(Rows(30, std::string(20, 'w') + std::string(20, 'g'))));
        std::vector<GifFrame> frames;
        for (const char letter : { 'r', 'g', 'b' })
            frames.push_back({ Rows(30, std::string(20, 'w') + std::string(20, letter)) });
        Write("lights.gif", GifFile(frames));
    }

    static std::string Graphics(
        const std::string& attributes, const std::string& inside = "", const std::string& id = "")
    {
        return Event("<EVENT.GRAPHICS FILENAME='card.bmp' " + attributes + "><LOCATION X='300' Y='700'/>"
                + inside + "</EVENT.GRAPHICS>",
            id);
    }

    static std::string Animation(const std::string& attributes)
    {
        return Event("<EVENT.ANIMATION FILENAME='lights.gif' TIMEBETWEENFRAMES='100' " + attributes
            + "><LOCATION X='300' Y='700'/></EVENT.ANIMATION>");
    }

    static COLORREF LeftHalf() { return Layer::PixelAt(305, 710); }
    static COLORREF RightHalf() { return Layer::PixelAt(330, 710); }

    static RECT RectOf(HWND window)
    {
        RECT rect {};
        GetWindowRect(window, &rect);
        return rect;
    }

    static HWND TopWindow() { return GetTopWindow(sharedEngine.simulatorWindow); }
};

TEST_F(Images, APictureFadesInWhileTheLessonWaitsAndAFreezeHoldsIt)
{
    Start();
    const COLORREF left = LeftHalf(), right = RightHalf();
    Play(Graphics("IS_WAIT='1' IS_TRANSPARENT='1'", "<GRAPHIC.EFFECT SHOWTYPE='1'/>") + Say("there"));
    Frames(4);
    Press("TIMTLB", "TBFLFZ");
    const COLORREF held = RightHalf();
    EXPECT_TRUE(held != right && held != green);
    Frames(30);
    EXPECT_EQ(RightHalf(), held);
    EXPECT_EQ(Said(), Texts {});

    Press("TIMTLB", "TBFLFZ");
    Frames(15);
    EXPECT_EQ(RightHalf(), green);
    EXPECT_EQ(LeftHalf(), left);
    EXPECT_EQ(Said(), Texts { "there" });
    ClickOk();
    Frames(2);
    EXPECT_EQ(RightHalf(), right);
}

TEST_F(Images, ARemovalWaitsForTheFadeOutEvenAtARateOf0)
{
    Start();
    const COLORREF right = RightHalf();
    Play(Graphics("", "<GRAPHIC.EFFECT HIDETYPE='2' HIDESPEED='0'/>", "ID='7'")
        + Event("<EVENT.REMOVE EVENTID='7'/>") + Say("gone"));
    Frames(85);
    EXPECT_EQ(Windows().size(), 1);
    EXPECT_EQ(Said(), Texts {});
    Frames(8);
    EXPECT_EQ(Said(), Texts { "gone" });
    EXPECT_EQ(Windows().size(), 1);
    EXPECT_EQ(RightHalf(), right);
}

TEST_F(Images, AMovingPictureHasAWindowOverItsWholeWayAndLeavesNoTrace)
{
    Start();
    const COLORREF right = RightHalf(), beside = Layer::PixelAt(505, 660);
    Play(Graphics("IS_WAIT='1' IS_TRANSPARENT='1'",
             "<GRAPHIC.MOVE IS_MOVE='1' TIME='1000'><LOCATION X='500' Y='650'/></GRAPHIC.MOVE>")
        + Say("arrived"));
    const RECT way = { 300, 650, 540, 730 }, covered = RectOf(Windows().at(0));
    EXPECT_TRUE(EqualRect(&covered, &way));
    Frames(7);
    EXPECT_EQ(Said(), Texts {});
    Frames(5);
    EXPECT_EQ(Said(), Texts { "arrived" });
    EXPECT_EQ(Layer::PixelAt(530, 660), green);
    EXPECT_EQ(Layer::PixelAt(505, 660), beside);
    EXPECT_EQ(RightHalf(), right);
}

TEST_F(Images, APictureThatComesAgainInTheSameFrameHasNoneOfItsEarlierSelfBehindIt)
{
    Start();
    const COLORREF right = RightHalf();
    Play(Graphics("", "<GRAPHIC.EFFECT SHOWTYPE='1' SHOWSPEED='20' HIDETYPE='2' HIDESPEED='255'/>")
        + Say("wait"));
    Frames(15);
    ASSERT_EQ(RightHalf(), green);
    YLPE_Event& picture = Played().lesson.segments[0].events[0];
    RemoveEvent(picture);
    YLPE_EventStart(picture);
    Frames();
    EXPECT_EQ(RightHalf(), right);
}

TEST_F(Images, WhatTheViewScrollsToShowsThePanelsOfItsOwnMonitorThrough)
{
    const std::string place = "<LOCATION X='1500' Y='700'/><SIZE WIDTH='40' HEIGHT='30'/>";
    const std::string shown[] = {
        "<EVENT.GRAPHICS FILENAME='card.bmp' IS_TRANSPARENT='1'>" + place + "</EVENT.GRAPHICS>",
        "<EVENT.ANIMATION FILENAME='lights.gif' IS_TRANSPARENT='1'>" + place + "</EVENT.ANIMATION>",
        "<EVENT.RTEXT STYLE='2'><TEXTSTRUCT>" + place
            + "</TEXTSTRUCT><RTEXT.PAGES><RTEXT.PAGE LEFT='20'><DESCRIPTION>{\\rtf1 i}</DESCRIPTION>"
              "</RTEXT.PAGE></RTEXT.PAGES></EVENT.RTEXT>",
    };
    Start(twoMonitors);
    for (const std::string& element : shown) {
        SCOPED_TRACE(element);
        Play(Say("on the first monitor") + Event(element) + Event("<EVENT.PAUSE VALUE='9000'/>"));
        Frames(4);
        ClickOk();
        Frames(4);
        const RECT seen = RectOf(Windows().at(0));
        ASSERT_EQ(seen.left, 620);
        const COLORREF through = Layer::PixelAt(seen.left + 5, seen.top + 10);
        RemoveEvent(Played().lesson.segments[0].events[1]);
        Frames(2);
        EXPECT_EQ(through, Layer::PixelAt(seen.left + 5, seen.top + 10));
    }
}

TEST_F(Images, AMovingPictureKeepsToItsWayWhenTheViewScrolls)
{
    Start(twoMonitors);
    Play(Graphics("", "<GRAPHIC.MOVE IS_MOVE='1' TIME='1000'><LOCATION X='500' Y='650'/></GRAPHIC.MOVE>")
        + Say("meanwhile"));
    Mailbox()->scrollTo = POINT { 250, 0 };
    Frames(12);
    EXPECT_EQ(Layer::PixelAt(530 - 250, 660), green);
}

TEST_F(Images, AnAnimationEndsOnItsLastFrameAndKeepsItWhenUncovered)
{
    Start();
    const COLORREF left = LeftHalf();
    Play(Animation("IS_WAIT='1' IS_TRANSPARENT='1'") + Say("over"));
    Frames();
    EXPECT_EQ(Said(), Texts {});
    Frames(5);
    EXPECT_EQ(Said(), Texts { "over" });
    RenewBeneath(Windows().at(0));
    Frames(3);
    EXPECT_EQ(RightHalf(), blue);
    EXPECT_EQ(LeftHalf(), left);
}

TEST_F(Images, ALoopRestsOneTickBehindItsLastFrameAndStandsInAFreeze)
{
    Play(Animation("IS_LOOP='1' IS_WAIT='1'") + Say("meanwhile"));
    for (int frames = 0; frames < 5 && RightHalf() != green; frames++)
        Frames();
    for (const COLORREF color : { green, blue, blue, red, green }) {
        EXPECT_EQ(RightHalf(), color);
        Frames();
    }
    EXPECT_EQ(Said(), Texts { "meanwhile" });
    Press("TIMTLB", "TBFLFZ");
    const COLORREF held = RightHalf();
    Frames(2);
    EXPECT_EQ(RightHalf(), held);
}

TEST_F(Images, TheLessonGoesOnPastFilesThatAreMissingOrDamaged)
{
    Write("bad.gif", "GIF89a and no more");
    Play(Event("<EVENT.GRAPHICS/>") + Event("<EVENT.ANIMATION FILENAME='none.gif' IS_WAIT='1'/>")
        + Event("<EVENT.ANIMATION FILENAME='bad.gif' IS_WAIT='1'/>")
        + Event("<EVENT.GRAPHICS FILENAME='bad.gif' IS_WAIT='1'><GRAPHIC.MOVE IS_MOVE='1'/></EVENT.GRAPHICS>")
        + Say("on"));
    Frames(8);
    EXPECT_EQ(Said(), Texts { "on" });
    const Texts boxes = Boxes();
    ASSERT_EQ(boxes.size(), 4);
    EXPECT_EQ(boxes[0], "No image file was defined");
    EXPECT_TRUE(boxes[1].starts_with("Unable to open ") && boxes[1].ends_with("none.gif file")) << boxes[1];
    EXPECT_TRUE(boxes[2].starts_with("Unable to load the image into memory\n")
        && boxes[2].ends_with("bad.gif\nThe trainer shows BMP, JPEG, PNG and GIF."))
        << boxes[2];
    EXPECT_EQ(boxes[3], boxes[2]);
}

TEST_F(Images, WithoutTheDecodersNothingIsShownOrPreviewed)
{
    DeleteFileA((folder + "/gdiplus.dll").c_str());
    const HWND dialog = Edit(Load(Animation("")).segments[0].events[0]);
    Push(dialog, EventDialog::editButton);
    Push(dialog, EventDialog::testButton);
    const Texts boxes = Boxes();
    ASSERT_EQ(boxes.size(), 2);
    EXPECT_TRUE(boxes[0].starts_with("Unable to load the image into memory\n")) << boxes[0];
    EXPECT_EQ(boxes[1], boxes[0]);
    EXPECT_TRUE(EndEdit());
}

TEST_F(Images, AHotspotsPictureShowsUntilItIsHitAndThenFades)
{
    Start();
    const COLORREF right = RightHalf();
    Play(Event("<EVENT.HOTSPOT><LOCATION X='320' Y='700'/><SIZE WIDTH='20' HEIGHT='30'/>"
                 + Graphics("", "<GRAPHIC.EFFECT SHOWTYPE='1' SHOWSPEED='128' HIDETYPE='2' HIDESPEED='20'/>")
                 + "</EVENT.HOTSPOT>",
             "SCORE='3'")
        + Say("hit"));
    Layer::Click(305, 710);
    Frames(4);
    EXPECT_EQ(RightHalf(), green);
    Layer::Click(330, 710);
    Frames(3);
    EXPECT_TRUE(RightHalf() != green && RightHalf() != right);
    Frames(6);
    EXPECT_EQ(RightHalf(), right);
    EXPECT_EQ(Said(), Texts { "hit" });
    EXPECT_EQ(Played().studentScore, 3);
}

TEST_F(Images, AHotspotsPictureIsChosenAndTestedInADialogOfItsOwn)
{
    enum { pictureButton = 102, fileField = 102 };
    YLPE_Event& event = Load(Event("<EVENT.HOTSPOT/>")).segments[0].events[0];
    const HWND dialog = Edit(event);
    Push(dialog, pictureButton);
    const HWND inner = Dialog("Graphics Event");
    Fill(inner, fileField, lessons + "/card.bmp");
    Fill(inner, EventDialog::xField, "300");
    Fill(inner, EventDialog::yField, "700");
    Push(inner, EventDialog::testButton);
    EXPECT_EQ(RightHalf(), green);
    Layer::Click(330, 710);
    Push(inner, IDOK);
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(event.As<YLPE_HotspotEvData>().picture.value().As<YLPE_GraphicsEvData>().rect.y, 700);
    ExpectSavedWhole();
}

TEST_F(Images, TheGraphicsDialogPicksItsColourTestsAndPlaces)
{
    enum { transparentBox = 120, colorButton, hideList = 133, hideRateField, moveBox = 140, preview = 1002 };
    YLPE_Event& event = Load(Graphics("")).segments[0].events[0];
    const COLORREF right = RightHalf();
    const HWND dialog = Edit(event);
    EXPECT_FALSE(IsWindowEnabled(GetDlgItem(dialog, colorButton)));
    Push(dialog, transparentBox);
    Push(dialog, colorButton);
    Layer::Click(1270, 0); // the mouse stays in the preview's corner
    Choose(dialog, hideList, 1);
    Fill(dialog, hideRateField, "11");
    EXPECT_FALSE(IsWindowEnabled(GetDlgItem(dialog, moveBox)));
    Picture("graphics-dialog");

    Push(dialog, EventDialog::testButton);
    EXPECT_EQ(LeftHalf(), ColorOf('w'));
    EXPECT_EQ(RightHalf(), right);
    Layer::Click(305, 710);
    Frames(2);
    EXPECT_FALSE(IsWindowVisible(dialog)) << "it fades out first";
    Frames(10);
    EXPECT_TRUE(IsWindowVisible(dialog));
    EXPECT_EQ(TextOf(dialog, EventDialog::testButton), "Test");

    Push(dialog, EventDialog::editButton);
    EXPECT_EQ(LeftHalf(), ColorOf('w'));
    const RECT frame = RectOf(TopWindow());
    SetWindowPos(TopWindow(), nullptr, frame.left + 7, frame.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    Layer::Click(315, 710);
    ASSERT_TRUE(EndEdit());
    const auto& graphics = event.As<YLPE_GraphicsEvData>();
    EXPECT_EQ(graphics.rect.x, 307);
    EXPECT_EQ(graphics.transparentColor, green);
    EXPECT_EQ(graphics.hideType, fadeOutEffect);
    EXPECT_EQ(graphics.hideSpeed, 11);
    ExpectSavedWhole();
}

TEST_F(Images, TheAnimationDialogPreviewsEachFrameAndHandsItsChoicesOn)
{
    enum {
        fileField = 102,
        waitBox = 105,
        loopBox = 130,
        frameField = 132,
        countField = 134,
        preview = 1002
    };
    const HWND dialog = Edit(Load(Animation("")).segments[0].events[0]);
    const std::string file = TextOf(dialog, fileField);
    Fill(dialog, fileField, file.substr(file.rfind('\\') + 1)); // it lies beside the lesson
    EXPECT_EQ(TextOf(dialog, countField), "3");
    const RECT place = RectOf(GetDlgItem(dialog, preview));
    EXPECT_EQ(Layer::PixelAt(place.right - 1, place.top), red);
    Fill(dialog, frameField, "3");
    EXPECT_EQ(Layer::PixelAt(place.right - 1, place.top), blue);
    Push(dialog, loopBox);
    EXPECT_FALSE(IsWindowEnabled(GetDlgItem(dialog, waitBox)));
    Picture("animation-dialog");

    for (const int button : { EventDialog::testButton, EventDialog::editButton }) {
        Push(dialog, button);
        Frames(2);
        EXPECT_EQ(RightHalf(), green);
        Layer::Click(305, 710);
    }
    ASSERT_TRUE(EndEdit());
    EXPECT_TRUE(YLPE_EventAlloc(YLPE_EventKind::animation).As<YLPE_AnimationEvData>().isLoop);
    ExpectSavedWhole();
}

TEST_F(Images, ThePanelsHaveTheirDimmerWhileTheEngineRuns)
{
    Start();
    EXPECT_TRUE(lessonHooks.DimDC);
    Stop();
    EXPECT_FALSE(lessonHooks.DimDC);
}
