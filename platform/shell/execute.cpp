// Files and web addresses are opened by what the user's desktop has for them.
#include <filesystem>
#include <openfile.h>
#include <shellapi.h>
#include <winbase.h>

#include "platform/base/codepage.h"
#include "platform/desk/desk.h"
#include "platform/files/lookup.h"
#include "platform/files/spawn.h"

using namespace Layer;

static bool IsAddress(std::string_view text)
{
    const std::string_view scheme = text.substr(0, text.find(':') + 1);
    return SameText(scheme, "http:") || SameText(scheme, "https:") || SameText(scheme, "mailto:");
}

// What "xdg-open" is to open; empty for a file that isn't there. It never begins like an option.
static std::string NameOnDesktop(const std::string& file, LPCSTR folder)
{
    if (IsAddress(file))
        return ToUtf8(file);
    const bool isRelative = file.find_first_of("\\/") != 0 && file.find(':') != 1;
    const std::string path = isRelative && folder && *folder ? folder + ("\\" + file) : file;
    if (file.empty() || GetFileAttributesA(path.c_str()) == INVALID_FILE_ATTRIBUTES)
        return "";
    return std::filesystem::absolute(NativePath(path));
}

static int Open(const std::string& file, LPCSTR folder, HANDLE* opening)
{
    constexpr int opened = 33;
    const std::string name = NameOnDesktop(file, folder);
    if (name.empty())
        return SE_ERR_FNF;
    if (!HasScreen()) {
        fprintf(stderr, "no desktop to open %s\n", name.c_str());
        OutputDebugStringA(("open " + file + "\n").c_str());
        return opened;
    }
    const std::string opener = FindTool("xdg-open");
    return !opener.empty() && StartNative(opener, { "xdg-open", name }, opening) ? opened : SE_ERR_NOASSOC;
}

BOOL ShellExecuteExA(SHELLEXECUTEINFOA* info)
{
    constexpr int lastFailure = 32;
    const bool isKnown = !info->lpVerb || SameText(info->lpVerb, "open");
    HANDLE* opening = info->fMask & SEE_MASK_NOCLOSEPROCESS ? &info->hProcess : nullptr;
    info->hProcess = nullptr;
    const int result
        = isKnown ? Open(info->lpFile ? info->lpFile : "", info->lpDirectory, opening) : SE_ERR_NOASSOC;
    info->hInstApp = reinterpret_cast<HINSTANCE>(intptr_t { result });
    return result > lastFailure;
}

HINSTANCE ShellExecuteA(HWND owner, LPCSTR verb, LPCSTR file, LPCSTR parameters, LPCSTR folder, int show)
{
    SHELLEXECUTEINFOA info = { .cbSize = sizeof info,
        .hwnd = owner,
        .lpVerb = verb,
        .lpFile = file,
        .lpParameters = parameters,
        .lpDirectory = folder,
        .nShow = show };
    ShellExecuteExA(&info);
    return info.hInstApp;
}
