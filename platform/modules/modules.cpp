#include "platform/modules/modules.h"

#include <climits>
#include <cstdlib>
#include <dlfcn.h>
#include <sys/auxv.h>
#include <windows.h>

#include "platform/files/lookup.h"
#include "platform/files/paths.h"

namespace Layer {

HMODULE ModuleAt(const void* address)
{
    Dl_info info;
    return dladdr(address, &info) ? static_cast<HMODULE>(info.dli_fbase) : nullptr;
}

HMODULE MainModule()
{
    static const HMODULE module = ModuleAt(reinterpret_cast<void*>(getauxval(AT_ENTRY)));
    return module;
}

// Null stands for the program itself. The path is empty for a handle that is no module.
static std::string ModulePath(HMODULE module)
{
    if (!module || module == MainModule())
        return ProgramPath();
    Dl_info info;
    bool isModule = dladdr(module, &info) && info.dli_fbase == module;
    char path[PATH_MAX];
    return isModule && realpath(info.dli_fname, path) ? ShownPath(path) : "";
}

}

using namespace Layer;

DWORD GetModuleFileNameA(HMODULE library, LPSTR buffer, DWORD size)
{
    std::string path = ModulePath(library);
    if (path.empty() || !size) {
        SetLastError(path.empty() ? ERROR_MOD_NOT_FOUND : ERROR_INSUFFICIENT_BUFFER);
        return 0;
    }
    bool fits = path.size() < size;
    SetLastError(fits ? NO_ERROR : ERROR_INSUFFICIENT_BUFFER);
    buffer[path.copy(buffer, size - 1)] = 0; // cut when it must be
    return fits ? DWORD(path.size()) : size;
}
