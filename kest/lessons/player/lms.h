// The learning management system: a library that the host has loaded, or else the host's window.
#pragma once

#include "kest/main/core/lmsbridge.h"

struct Lms {
    static Lms Of(HMODULE library); // the library is used only when it has all five functions

    decltype(&LMSInitialize) Initialize = LMSInitialize;
    decltype(&LMSFinish) Finish = LMSFinish;
    decltype(&LMSCommit) Commit = LMSCommit;
    decltype(&LMSGetValue) GetValue = ValueFromHost;
    decltype(&LMSSetValue) SetValue = LMSSetValue;
};
