#include "platform/modules/modules.h"

#include <climits>
#include <cstdlib>
#include <dlfcn.h>
#include <sys/auxv.h>
#include <unistd.h>
#include <windows.h>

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

static std::string ProgramPath()
{
    char path[PATH_MAX];
    ssize_t size = readlink("/proc/self/exe", path, sizeof path);
    return std::string(path, size > 0 ? size_t(size) : 0);
}

std::string ModulePath(HMODULE module)
{
    if (!module || module == MainModule())
        return ProgramPath();
    Dl_info info;
    bool isModule = dladdr(module, &info) && info.dli_fbase == module;
    char path[PATH_MAX];
    return isModule && realpath(info.dli_fname, path) ? path : "";
}

}

using namespace Layer;

DWORD GetModuleFileNameA(HMODULE library, LPSTR buffer, DWORD size)
{
    std::string native = ModulePath(library);
    if (native.empty() || !size) {
        SetLastError(native.empty() ? ERROR_MOD_NOT_FOUND : ERROR_INSUFFICIENT_BUFFER);
        return 0;
    }
    std::string path = ShownPath(native);
    bool fits = path.size() < size;
    SetLastError(fits ? NO_ERROR : ERROR_INSUFFICIENT_BUFFER);
    buffer[path.copy(buffer, size - 1)] = 0; // cut when it must be
    return fits ? DWORD(path.size()) : size;
}
