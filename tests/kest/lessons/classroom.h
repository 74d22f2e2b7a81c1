// The whole trainer on the stopped clock, 1280 x 960 at the desktop's corner, with folders of its own. The
// test's thread is the simulation's, so a test may look at the player's lesson and at every block.
#pragma once

#include "kest/blocks/lpn.h"
#include "kest/lessons/engine/engine.h"
#include "kest/main/core/shareddata.h"
#include "tests/temporaryfolder.h"

#include <functional>
#include <gtest/gtest.h>
#include <layertest.h>

class Classroom : public testing::Test {
protected:
    using Texts = std::vector<std::string>;

    Classroom();
    ~Classroom() override;

    // By the first Play, Load or Edit at the latest. The options stand before the trainer's, and so win; the
    // two displays are off unless they say DISABLE=0.
    void Start(const std::string& options = "", const std::string& commandLine = "");
    void Stop();
    void Frames(int count = 1);

    // Lessons in XML, from the inside of LESSON on. Their folder has the starter lessons and the catalogue.
    static std::string Event(const std::string& kindElement, const std::string& attributes = "");
    static std::string Segment(const std::string& name, const std::string& events);
    static std::string Say(const std::string& text, bool waits = true, int y = 100); // a text event
    std::string Write(const std::string& name, const std::string& content); // any file; gives its path
    std::string WriteLesson(
        const std::string& name, const std::string& content); // events alone get a segment
    YLPE_Lesson& Load(const std::string& content); // becomes the member lesson
    void Play(const std::string& content); // until the first event has started
    void PlayFile(const std::string& name);

    // What the student sees and does.
    static const LessonInterface& Published() { return *SharedData.GLPN; }
    static PlayedLesson& Played() { return *engine.player->CurrentRun().played; }
    static std::string Parameter(const std::string& name);
    static std::vector<HWND> Windows(); // of the lesson, those that show, from the lowest up
    static Texts Said(); // by the text events that show, the lowest first
    void ClickOk(); // of the topmost window that has one; two frames pass
    void Click(HWND window, int item = 0); // the middle of a window or of its control; two frames pass
    static void MoveTo(POINT onScreen); // the mouse
    static void Drag(POINT from, POINT to);
    void Press(const char* panel, const char* hotspot); // five frames pass
    static Texts Boxes(); // the texts of the message boxes since the last call

    // The event's dialog on a thread of its own, as in the editor. The event stands in the member lesson.
    HWND Edit(YLPE_Event& event);
    bool EndEdit(int button = IDOK); // true when the dialog has closed, and confirmed
    static HWND Dialog(const char* caption); // any top window; null when there is none
    static void Push(HWND dialog, int id); // a button, a check box or a radio button
    static void Fill(HWND dialog, int id, const std::string& text);
    static void Choose(HWND dialog, int id, int line); // in a list box or a combo box
    static std::string TextOf(HWND dialog, int id);
    static Texts LinesOf(HWND dialog, int id); // of a list box

    // Saves the member lesson in both forms and expects each to load as the same lesson.
    void ExpectSavedWhole();
    // With PICTURES=folder in the environment the desktop's picture is saved there.
    static void Picture(const std::string& name);

    const TemporaryFolder folder;
    const std::string lessons = folder + "/lessons";
    YLPE_Lesson lesson;
    HWND host = nullptr;

private:
    bool isStarted = false;
    HANDLE editThread = nullptr;
    HWND editDialog = nullptr;
    std::function<void()> editing;
    std::atomic<bool> isConfirmed = false;
};
