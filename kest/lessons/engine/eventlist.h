// List boxes whose lines stand for events.
#pragma once

#include "kest/lessons/engine/dialog.h"

struct EventChoice {
    std::vector<YLPE_Event*> events;
    std::string (*line)(const YLPE_Event& event) = YLPE_EventIdLabel;
    int32_t selectedId = 0; // at first

    // Only in the chooser.
    const char* refusal = nullptr; // an OK without a selection says this, and closes only when it is null
    YLPE_Event* chosen = nullptr;
};

void FillEventList(HWND list, const EventChoice& choice);
YLPE_Event* SelectedEvent(HWND list); // null for none

std::vector<YLPE_Event*> EventsOf(std::span<YLPE_Event> events);
std::span<YLPE_Event> EventsBehindHelp(YLPE_Segment& segment); // all of them where it has no help

// A dialog that has nothing but such a list, OK and Cancel.
class EventChooser : public LessonDialog {
public:
    static constexpr int listBox = 101;

    EventChooser(HWND window, EventChoice& choice);

private:
    bool Accept() override;
    void OnCommand(int id, int code) override;

    EventChoice& choice;
};

// The procedure is a LessonDialog::Procedure<EventChooser, EventChoice>. Null when nothing was chosen.
YLPE_Event* ChooseEvent(const char* dialogName, DLGPROC procedure, HWND parent, EventChoice choice);
