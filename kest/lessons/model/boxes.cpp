#include "kest/lessons/model/boxes.h"

#include <windows.h>

int YLPE_ErrorBox(const std::string& text)
{
    return MessageBoxA(nullptr, text.c_str(), "Error", MB_OK | MB_SYSTEMMODAL | MB_ICONWARNING);
}

int YLPE_WarningBox(const std::string& text)
{
    return MessageBoxA(nullptr, text.c_str(), "Warning", MB_YESNO | MB_SYSTEMMODAL | MB_ICONWARNING);
}
