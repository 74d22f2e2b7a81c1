#include "launcher/outsidelibraries.h"

#include <utility>

bool CHotaidLibrary::Load(const char* file)
{
    std::string path = std::exchange(ownPath, "");
    return (!path.empty() && CLibrary::Load(path.c_str())) || CLibrary::Load(file);
}

bool CChoiceboxLibrary::Keep(const char* answer)
{
    if (!answer || !answer[0])
        return false;
    text = answer;
    return true;
}

std::string CChoiceboxLibrary::GetCommandLine()
{
    Keep(GetOption());
    return text;
}
