#include "kest/lessons/engine/mailbox.h"
#include "kest/lessons/engine/windowtools.h"
#include "kest/lessons/events/media/audio.h"
#include "kest/lessons/events/media/video.h"
#include "kest/lessons/model/paths.h"
#include "tests/kest/lessons/classroom.h"
#include "tests/kest/lessons/twomonitors.h"
#include "tests/platform/media/tone.h"

#include <filesystem>
#include <layersound.h>
#include <vfw.h>

struct Clips : Classroom {
    enum { editButton = 101, fileField, waitBox = 104, controlsBox, xField = 109, testButton = 1102 };

    Clips() { Write("short.wav", ToneFile(1000)); }

    static std::string Audio(const std::string& file, bool waits, const std::string& attributes = "")
    {
        return Event(
            "<EVENT.AUDIO FILENAME='" + file + "' IS_WAIT='" + std::to_string(waits) + "'/>", attributes);
    }
    static std::string Video(
        const std::string& attributes, const std::string& size = "<SIZE WIDTH='320' HEIGHT='240'/>")
    {
        return Event("<EVENT.VIDEO " + attributes + "><LOCATION X='700' Y='100'/>" + size + "</EVENT.VIDEO>");
    }

    static Texts Heard()
    {
        Texts names;
        for (const std::string& file : Layer::SoundsPlaying())
            names.push_back(NameOf(file));
        return names;
    }
    static HWND Player()
    {
        return FindWindowExA(sharedEngine.simulatorWindow, nullptr, MCIWND_WINDOW_CLASSA, nullptr);
    }
    static LRESULT Position() { return SendMessageA(Player(), MCIWNDM_GETPOSITION, 0, 0); }
    static LessonRect PlayerRect()
    {
        RECT rect {};
        GetWindowRect(Player(), &rect);
        return { rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top };
    }
};

TEST_F(Clips, TheLessonWaitsForASoundWhichAFreezeHolds)
{
    std::filesystem::copy(lessons + "/vor/ident.mp3", lessons + "/LOUD.MP3");
    for (const auto& [file, frames] : { std::pair("short.wav", 10), { "LOUD.MP3", 43 } }) {
        SCOPED_TRACE(file);
        Play(Audio(file, true) + Say("over"));
        EXPECT_EQ(Heard(), Texts { file });
        EXPECT_EQ(Player() != nullptr, frames > 10) << "only packed sound needs the window";
        Press("TIMTLB", "TBFLFZ");
        Frames(60);
        EXPECT_EQ(Heard(), Texts {});
        EXPECT_EQ(Said(), Texts {});
        Press("TIMTLB", "TBFLFZ");
        EXPECT_EQ(Heard(), Texts { file });
        Frames(frames - 9);
        EXPECT_EQ(Said(), Texts {});
        Frames(8);
        EXPECT_EQ(Said(), Texts { "over" });
        ClickOk();
        EXPECT_FALSE(Player());
    }
}

TEST_F(Clips, EachSoundReplacesTheOneBeforeAndEndsWithItsSegment)
{
    const Texts files = { "vor/ident.wav", "vor/ident.mp3", "vor/ident.mp3", "short.wav" };
    std::string events;
    for (const std::string& file : files)
        events += Audio(file, false) + Say("next");
    Play(Segment("first", events) + Segment("second", Say("silent")));
    for (const std::string& file : files) {
        Frames();
        EXPECT_EQ(Heard(), Texts { NameOf(file) });
        ClickOk();
    }
    Frames();
    EXPECT_EQ(Said(), Texts { "silent" });
    EXPECT_EQ(Heard(), Texts {});
    EXPECT_FALSE(Player());
}

TEST_F(Clips, APauseWaitsOnlyForASoundThatStillPlaysAndARemovalStopsAnyOne)
{
    const std::string pause = Event("<EVENT.PAUSE IS_WAITFORCOMPLETION='1' EVENTID='7'/>");
    Play(Audio("short.wav", false, "ID='7'") + pause + Say("heard") + Audio("vor/ident.mp3", false) + pause
        + Say("replaced") + Event("<EVENT.REMOVE EVENTID='7'/>") + Say("removed"));
    Frames(9);
    EXPECT_EQ(Said(), Texts {});
    Frames(2);
    EXPECT_EQ(Said(), Texts { "heard" });
    ClickOk();
    Frames(2);
    EXPECT_EQ(Said(), Texts { "replaced" });
    EXPECT_EQ(Heard(), Texts { "ident.mp3" });
    ClickOk();
    Frames();
    EXPECT_EQ(Said(), Texts { "removed" });
    EXPECT_EQ(Heard(), Texts {});
}

TEST_F(Clips, WhatCannotBePlayedIsSaidAndPassedOver)
{
    for (const char* name : { "bad.wav", "bad.wma", "bad.avi" })
        Write(name, "neither sound nor film");
    Play(Audio("", true) + Audio("bad.wma", true) + Audio("none.mp3", true) + Audio("bad.wav", true)
        + Video("") + Video("FILENAME='bad.avi' IS_WAIT='1'") + Say("over"));
    Frames(6);
    EXPECT_EQ(Said(), Texts { "over" });
    EXPECT_FALSE(Player());
    const std::string home = FolderOf(Played().lesson.fileName) + "\\",
                      damaged = "\nThe file is damaged, or the device can't play its format. "
                                "It plays AVI, MPEG, WMV, WAV, MP3 and WMA.",
                      silent = "MCI driver can't play the audio\n" + home,
                      sounds = "\nThe trainer plays WAV, MP3 and WMA.";
    EXPECT_EQ(Boxes(),
        (Texts { "No audio file was defined", "Can't play " + home + "bad.wma" + damaged,
            "Audio Event: File " + home + "none.mp3 cannot be found", silent + "none.mp3" + sounds,
            silent + "bad.wav" + sounds, "No video file was defined",
            "Can't play " + home + "bad.avi" + damaged }));
}

TEST_F(Clips, AFilmPlaysThroughAFreezeAndClosesAtItsEnd)
{
    Play(Video("FILENAME='vor/approach.avi' IS_WAIT='1' IS_PLAYCONTROL='1'") + Say("over"));
    EXPECT_EQ(PlayerRect(), (LessonRect { 700, 100, 320, 240 }));
    Press("TIMTLB", "TBFLFZ");
    Frames(65);
    EXPECT_EQ(Position(), 7000);
    Picture("film");
    Frames(69);
    EXPECT_TRUE(Player());
    Frames();
    EXPECT_FALSE(Player());
    Frames();
    EXPECT_EQ(Said(), Texts { "over" });
}

TEST_F(Clips, FreePlayHidesAndHoldsTheFilmAndAPauseHoldsItToo)
{
    for (const char* wait : { "1", "0" }) {
        Play(Video(std::string("FILENAME='vor/approach.avi' IS_WAIT='") + wait + "'") + Say("beside it"));
        Frames(2);
        for (const std::string key : { "TBFRPY", "TBPAUS" }) {
            Press("TIMTLB", key.c_str());
            const LRESULT held = Position();
            Frames(10);
            EXPECT_EQ(IsWindowVisible(Player()), key == "TBPAUS");
            EXPECT_EQ(Position(), held) << key << wait;
            Press("TIMTLB", key.c_str());
            Frames(5);
            EXPECT_TRUE(IsWindowVisible(Player()));
            EXPECT_GT(Position(), held) << key << wait;
        }
    }
}

TEST_F(Clips, AFilmThatIsNotWaitedForStaysUntilItsOwnEventGoes)
{
    Play(Segment("first",
             Video("FILENAME='vor/approach.avi'", "<SIZE WIDTH='320' HEIGHT='0'/>") + Say("meanwhile"))
        + Segment("second", Say("gone")));
    Frames();
    EXPECT_EQ(Said(), Texts { "meanwhile" });
    EXPECT_EQ(PlayerRect(), (LessonRect { 700, 100, 100, 100 }));
    ClickOk();
    EXPECT_FALSE(Player());
}

TEST_F(Clips, AFilmStandsAtItsPlaceOnTheVirtualScreen)
{
    Start(twoMonitors);
    Mailbox()->scrollTo = POINT { 250, 0 };
    Frames(3);
    Play(Video("FILENAME='vor/approach.avi' IS_WAIT='1'"));
    EXPECT_EQ(PlayerRect(), (LessonRect { 450, 100, 320, 240 }));
}

TEST_F(Clips, TheAudioDialogsTestEndsByItselfOrByEscape)
{
    YLPE_Event& event = Load(Audio("", false)).segments[0].events[0];
    const HWND dialog = Edit(event);
    Push(dialog, testButton);
    EXPECT_EQ(Boxes(), Texts { "No audio file was defined" });
    EXPECT_EQ(TextOf(dialog, testButton), "Test");

    Fill(dialog, fileField, lessons + "/short.wav");
    Push(dialog, waitBox);
    Push(dialog, testButton);
    Frames(9);
    Picture("audio-dialog");
    EXPECT_EQ(TextOf(dialog, testButton), "Stop");
    EXPECT_FALSE(EndEdit());
    Frames(2);
    EXPECT_EQ(TextOf(dialog, testButton), "Test");

    Fill(dialog, fileField, lessons + "/vor/ident.mp3");
    Click(dialog, testButton);
    EXPECT_EQ(Heard(), Texts { "ident.mp3" });
    Layer::TypeKey(VK_ESCAPE);
    EXPECT_EQ(TextOf(dialog, testButton), "Test");
    EXPECT_EQ(Heard(), Texts {});
    EXPECT_FALSE(Player());

    ASSERT_TRUE(EndEdit());
    EXPECT_TRUE(event.As<YLPE_AudioEvData>().isWait);
    ExpectSavedWhole();
}

TEST_F(Clips, TheVideoDialogPlacesAndTestsTheFilm)
{
    YLPE_Event& event = Load(Event("<EVENT.VIDEO/>")).segments[0].events[0];
    const HWND dialog = Edit(event);
    Push(dialog, editButton);
    EXPECT_EQ(Boxes(), Texts { "No video file was defined" });

    Fill(dialog, fileField, lessons + "/vor/approach.avi");
    Push(dialog, controlsBox);
    Push(dialog, editButton);
    const HWND place = FindWindowExA(sharedEngine.simulatorWindow, nullptr, nullptr, "Edit Event Dialog");
    ASSERT_TRUE(place);
    EXPECT_FALSE(IsWindowVisible(dialog));
    YLPE_PlaceWindow(place, { 40, 80, 400, 324 }, true);
    Click(place);
    EXPECT_EQ(TextOf(dialog, xField), "40");

    Push(dialog, testButton);
    Frames(50);
    Picture("video-dialog");
    EXPECT_EQ(PlayerRect(), (LessonRect { 40, 80, 400, 324 }));
    EXPECT_TRUE(IsWindowVisible(dialog));
    EXPECT_FALSE(EndEdit());
    Push(dialog, testButton);
    EXPECT_FALSE(Player());
    EXPECT_EQ(TextOf(dialog, testButton), "Test");

    ASSERT_TRUE(EndEdit());
    EXPECT_TRUE(event.As<YLPE_VideoEvData>().isPlayControl);
    ExpectSavedWhole();
}
