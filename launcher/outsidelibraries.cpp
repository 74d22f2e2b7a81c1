#include "launcher/outsidelibraries.h"

#include <utility>

bool CHotaidLibrary::Load(const char* file)
{
    std::string path = std::exchange(ownPath, "");
    return (!path.empty() && CLibrary::Load(path.c_str())) || CLibrary::Load(file);
}

std::string CChoiceboxLibrary::GetCommandLine()
{
    std::string latest = TextOf(GetOption());
    return latest.empty() ? chosen : latest;
}
