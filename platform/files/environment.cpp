#include <cstdlib>
#include <mutex>
#include <openfile.h>
#include <windows.h>

#include "platform/base/codepage.h"
#include "platform/base/givetext.h"
#include "platform/files/environment.h"
#include "platform/files/failure.h"
#include "platform/files/paths.h"

using namespace Layer;

static std::mutex environmentLock;

static std::vector<std::string> SplitList(const std::string& list, char separator)
{
    std::vector<std::string> pieces;
    for (size_t start = 0; start <= list.size();) {
        size_t end = std::min(list.find(separator, start), list.size());
        if (end > start)
            pieces.push_back(list.substr(start, end - start));
        start = end + 1;
    }
    return pieces;
}

static std::string Joined(const std::vector<std::string>& pieces, char separator)
{
    std::string list;
    for (const std::string& piece : pieces)
        list += (list.empty() ? "" : std::string(1, separator)) + piece;
    return list;
}

std::vector<std::string> Layer::SearchedFolders()
{
    std::lock_guard hold(environmentLock);
    const char* path = getenv("PATH");
    std::vector<std::string> folders = SplitList(path ? path : "", ':');
    for (std::string& folder : folders)
        folder = ShownPath(folder);
    return folders;
}

static bool IsPath(LPCSTR name) { return SameText(name, "PATH"); }

// Callers get the search path as "C:\usr\bin;C:\bin", the programs that they start as "/usr/bin:/bin".
DWORD GetEnvironmentVariableA(LPCSTR name, LPSTR buffer, DWORD size)
{
    if (IsPath(name))
        return GiveText(Joined(SearchedFolders(), ';'), buffer, size);
    std::lock_guard hold(environmentLock);
    if (const char* value = getenv(name))
        return GiveText(FromUtf8(value), buffer, size);
    SetLastError(ERROR_ENVVAR_NOT_FOUND);
    return 0;
}

BOOL SetEnvironmentVariableA(LPCSTR name, LPCSTR value)
{
    std::string text = value ? ToUtf8(value) : "";
    if (value && IsPath(name)) {
        std::vector<std::string> folders = SplitList(value, ';');
        for (std::string& folder : folders)
            folder = NativePath(folder);
        text = Joined(folders, ':');
    }
    std::lock_guard hold(environmentLock);
    const char* native = IsPath(name) ? "PATH" : name;
    bool isDone = (value ? setenv(native, text.c_str(), 1) : unsetenv(native)) == 0;
    return isDone ? TRUE : FailedWith(ERROR_INVALID_PARAMETER);
}
