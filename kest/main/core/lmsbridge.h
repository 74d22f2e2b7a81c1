// Calls to a learning management system, handed to the host's window: the host answers them.
#pragma once

#include <windows.h>

constexpr UINT lmsMessage = 123450; // lParam is the address of an LmsCall

struct LmsCall { // the host relies on its form
    const char* argument;
    // The value to set; for LMSGetValue the buffer for the answer, which the host may replace.
    const char* second;
    int result;
    const char* name; // of the function called
};

constexpr int lmsValueSize = 4000; // of the answer's buffer: a host may fill it, and isn't told its size

int SetLmsHostWindow(HWND window);

int LMSInitialize(const char* parameter);
int LMSFinish(const char* parameter); // doesn't wait for the host
bool HasHostTakenFinish(); // until then a call would overtake it
int LMSCommit(const char* parameter);
const char* LMSGetValue(const char* element); // good until the next call
const char* ValueFromHost(const char* element); // the same, but null when nobody has answered
int LMSSetValue(const char* element, const char* value);
