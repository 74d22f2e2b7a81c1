// The events that reach beyond the trainer: to a program, a document, or all windows.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_RunExeEvData {
    enum Type { waits, continues, endsLesson, endsTrainer }; // lesson files hold the numbers

    std::string fileName;
    std::string commandLine; // the program's arguments, or without a program the document to open
    int32_t type = waits;
};

struct YLPE_WinMsgEvData {
    int32_t message = 0, wParam = 0;
    std::string lParam; // its address is sent
    std::string caption; // saved, but without effect
};

// What the student has refused a lesson from the web stays refused until this is called.
void ForgetRefusals();

extern const EventKind runExecutableKind, windowsMessageKind;

bool YLPE_RunExeEvStart(YLPE_Event& event);
void YLPE_RunExeEvReadDialog(HWND dialog, YLPE_RunExeEvData& record);

bool YLPE_WinMsgEvStart(YLPE_Event& event);
void YLPE_WinMsgEvReadDialog(HWND dialog, YLPE_WinMsgEvData& record);
