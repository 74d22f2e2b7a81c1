#include "kest/lessons/player/clpn.h"

template <typename Function> static bool Find(HMODULE library, const char* name, Function& function)
{
    function = reinterpret_cast<Function>(GetProcAddress(library, name));
    return function != nullptr;
}

Lms Lms::Of(HMODULE library)
{
    Lms lms;
    const bool isWhole = library && Find(library, "LMSInitialize", lms.Initialize)
        && Find(library, "LMSFinish", lms.Finish) && Find(library, "LMSCommit", lms.Commit)
        && Find(library, "LMSGetValue", lms.GetValue) && Find(library, "LMSSetValue", lms.SetValue);
    return isWhole ? lms : Lms();
}

// The run that serves as the LMS; null for the real one, with which a session has then begun.
YLPE_LpnRun* CLPN::KeeperOfValues(YLPE_LpnRun& run, LmsMode mode)
{
    if (mode == lmsOfRun)
        return &run;
    YLPE_LpnRun* nearest = nullptr;
    for (size_t index = 0; index < runs.size() && runs[index].get() != &run; index++) {
        if (runs[index]->played != run.played)
            nearest = runs[index].get();
    }
    if (!nearest && !isTest)
        BeginSession();
    return nearest;
}

bool CLPN::GetLmsValue(YLPE_LpnRun& run, const YLPE_LmsGetEntry& entry, LmsMode mode)
{
    const char* value = nullptr;
    if (const YLPE_LpnRun* keeper = KeeperOfValues(run, mode); !keeper)
        value = lms.GetValue(entry.name.c_str());
    else if (const auto found = keeper->lmsValues.find(entry.name); found != keeper->lmsValues.end())
        value = found->second.c_str();

    YLPE_Lesson& lesson = run.played->lesson;
    if (const int index = YLPE_ParamFind(lesson, entry.parameter); value && index >= 0)
        lesson.parameters[index].value = std::string_view(value).substr(0, longestName);
    return value != nullptr;
}

bool CLPN::SetLmsValue(YLPE_LpnRun& run, const YLPE_LmsSetEntry& entry, LmsMode mode)
{
    std::string value;
    if (const std::string error = YLPE_ExprEvaluate(entry.value, nullptr, &value); !error.empty()) {
        YLPE_ErrorBox(error);
        return false;
    }
    if (YLPE_LpnRun* keeper = KeeperOfValues(run, mode))
        keeper->lmsValues[entry.name] = value;
    else
        lms.SetValue(entry.name.c_str(), value.c_str());
    return true;
}
