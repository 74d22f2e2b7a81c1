// The student report shows one of the lesson's record files; the CMI report is saved, but does nothing.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_StudentReportEvData {
    enum Type { testResults, timerResults }; // lesson files hold the numbers

    int32_t type = testResults;
};

struct YLPE_ReportEvData {
    std::string line;
    bool isAicc = false;
};

extern const EventKind studentReportKind, cmiReportKind;

bool YLPE_StudentReportEvStart(YLPE_Event& event);
