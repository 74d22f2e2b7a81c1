#include "bootscreen/bootoptions.h"

#include "kest/VIWIN/helpers.h"

#include <algorithm>

constexpr LONG farthest = 16384; // pixels: beyond any splash

static bool IsFile(const std::string& path)
{
    DWORD attributes = GetFileAttributesA(path.c_str());
    return attributes != INVALID_FILE_ATTRIBUTES && !(attributes & FILE_ATTRIBUTE_DIRECTORY);
}

// A path that doesn't exist counts as a file's when its last name has a dot.
static bool NamesFile(const std::string& path)
{
    return IsFile(path)
        || (GetFileAttributesA(path.c_str()) == INVALID_FILE_ATTRIBUTES
            && SplitPathFileName(path).find('.') != std::string::npos);
}

// With its separator; empty when no folder holds the file.
static std::string FindFolder(const std::string& folders)
{
    for (size_t start = 0; start < folders.size();) {
        size_t end = std::min(folders.find(',', start), folders.size());
        std::string folder = folders.substr(start, end - start);
        folder = NamesFile(folder) ? SplitPathDirName(folder) : folder + "\\";
        if (IsFile(folder + "bootscreen.dat"))
            return folder;
        start = end + 1;
    }
    return "";
}

BootOptions ReadBootOptions(const std::string& folders)
{
    BootOptions options;
    std::string folder = FindFolder(folders), file = folder + "bootscreen.dat";
    if (folder.empty())
        return options;
    auto number = [&](const char* section, const char* key, LONG missing) {
        return std::clamp(
            LONG(GetPrivateProfileIntA(section, key, missing, file.c_str())), -farthest, farthest);
    };
    char name[MAX_PATH];
    GetPrivateProfileStringA("BOOT_SCREEN", "BACKGROUND", "Error", name, sizeof name, file.c_str());
    options.found = true;
    options.background = folder + name;
    if (options.background.find(".bmp", folder.size()) == std::string::npos)
        options.background += ".bmp";
    options.showsModule = number("MODULEDISPLAY", "VISIBLE", 0);
    if (options.showsModule)
        options.moduleLine = { number("MODULEDISPLAY", "X", 1), number("MODULEDISPLAY", "Y", 1) };
    options.barPlace = { number("PROGRESSBAR", "X", 1), number("PROGRESSBAR", "Y", 1) };
    options.barSize = { number("PROGRESSBAR", "W", 100), number("PROGRESSBAR", "H", 10) };
    options.showsPercent = number("PERCENTPROGRESS", "VISIBLE", 1);
    return options;
}
