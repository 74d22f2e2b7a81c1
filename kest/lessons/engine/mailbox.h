// All that passes between the editor's thread and the player, which serves it at the start of each frame.
#pragma once

#include "kest/blocks/lpn.h"
#include "kest/lessons/model/trigger.h"

#include <mutex>

struct PlayOrder {
    std::string file;
    std::string name; // of the lesson, where the file is its working copy
    int32_t segment = 0; // its number; 0 for the first
    bool isFromEditor = false;
};

struct PanelName {
    std::string name, alias;
    SIZE size {}; // that it was drawn in
};

struct KeysQuestion {
    std::string panel;
    HWND asker = nullptr; // gets refreshMessage with the answer
};

struct RecordedElement {
    std::string panel, hotspot;
    char action; // YLPE_Keystroke::pressed or released
    int32_t count, frame;
    POINT scroll; // of its panel
    float scaleX, scaleY;
};

// Posted to the listener.
constexpr UINT testEndedMessage = WM_APP + 1;
constexpr UINT snapshotCheckedMessage
    = WM_APP + 2; // with 1 when it can be restored, and 1 when its panels can

struct Mail {
    // To the player.
    std::optional<PlayOrder> play;
    std::optional<YLPE_Lesson> test; // a copy of one event, with the edited lesson's parameters
    bool stop = false;
    bool isRecording = false, isRecordingDialogShown = false;
    std::vector<YLPE_TrigComp> variablesToWrite;
    std::optional<std::string> snapshotToCheck; // its file
    std::optional<POINT> scrollTo;
    std::optional<KeysQuestion> keysQuestion; // which keys has the panel, and which are locked?
    RECT lastWindow {}; // the display window that was measured last, in lesson coordinates
    std::string editedLesson; // its file; empty while the editor is closed

    // To the editor.
    HWND listener = nullptr; // the dialog that tests or checks
    std::vector<PanelName> panels;
    std::string layoutFile; // with the trainer's own layouts
    std::vector<LessonHotspot> panelKeys; // the answer to the question for them
    std::vector<std::string> variableValues; // by the catalogue's index
    std::vector<RecordedElement> recorded;
};

// Holds the lock as long as it lives, so call nobody meanwhile:
//     Mailbox()->stop = true;
class Mailbox {
public:
    Mail* operator->() const { return &mail; }
    Mail& operator*() const { return mail; }

private:
    static inline std::mutex mutex;
    static inline Mail mail;
    std::lock_guard<std::mutex> lock { mutex };
};
