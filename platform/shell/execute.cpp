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

// As the desktop names it; empty for a file that isn't there. It never begins like an option.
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

static int Open(const std::string& file, LPCSTR folder)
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
    const std::string opener = FindFile("xdg-open", "");
    return !opener.empty() && StartNative(opener, { "xdg-open", name }) ? opened : SE_ERR_NOASSOC;
}

HINSTANCE ShellExecuteA(HWND, LPCSTR verb, LPCSTR file, LPCSTR, LPCSTR folder, int)
{
    const bool isKnown = !verb || SameText(verb, "open");
    return reinterpret_cast<HINSTANCE>(
        intptr_t { isKnown ? Open(file ? file : "", folder) : SE_ERR_NOASSOC });
}
