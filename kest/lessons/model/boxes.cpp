#include "kest/lessons/model/boxes.h"

#include "kest/lessons/model/paths.h"

#include <windows.h>

int YLPE_ErrorBox(const std::string& text)
{
    return MessageBoxA(
        nullptr, WithoutPasswords(text).c_str(), "Error", MB_OK | MB_SYSTEMMODAL | MB_ICONWARNING);
}

int YLPE_WarningBox(const std::string& text)
{
    return MessageBoxA(
        nullptr, WithoutPasswords(text).c_str(), "Warning", MB_YESNO | MB_SYSTEMMODAL | MB_ICONWARNING);
}
