// Libraries loaded by name. A library may offer LibraryMain, which learns of its first load, after the
// library's objects are constructed, and of its last release or the process's end:
//     EXPORTED int LibraryMain(HINSTANCE library, DWORD reason); // DLL_PROCESS_ATTACH: 0 refuses the load
// A function that is asked for by its number is exported under the name "Ordinal" and that number.
#include <atomic>
#include <climits>
#include <cstdio>
#include <cstdlib>
#include <dlfcn.h>
#include <link.h>
#include <map>
#include <memory>
#include <mutex>
#include <openfile.h>
#include <unistd.h>
#include <windows.h>

#include "platform/base/codepage.h"
#include "platform/files/lookup.h"
#include "platform/modules/modules.h"
#include "platform/sync/kernel.h"
#include "platform/sync/queue.h"

using namespace Layer;

struct Library {
    // Held while the library loads or goes: other threads wait, and its own start may load it once more.
    std::recursive_mutex lock;
    std::atomic<int> users = 0;
    int loadNumber = 0; // higher for a later one
    std::atomic<void*> opened = nullptr;
    std::atomic<HMODULE> module = nullptr;
};

static std::mutex librariesLock;

// By native path. Entries stay, so that nobody holds one that is gone.
static std::map<std::string, std::shared_ptr<Library>>& Libraries()
{
    static auto& libraries = *new std::map<std::string, std::shared_ptr<Library>>;
    return libraries;
}

static std::shared_ptr<Library> EntryOf(const std::string& path)
{
    std::lock_guard hold(librariesLock);
    std::shared_ptr<Library>& library = Libraries()[path];
    if (!library)
        library = std::make_shared<Library>();
    return library;
}

static std::shared_ptr<Library> FindLibrary(HMODULE module)
{
    std::lock_guard hold(librariesLock);
    for (auto& [path, library] : Libraries()) {
        if (module && library->module == module)
            return library;
    }
    SetLastError(ERROR_MOD_NOT_FOUND);
    return nullptr;
}

static int Tell(const Library& library, DWORD reason)
{
    using LibraryMain = int (*)(HINSTANCE, DWORD);
    auto libraryMain = reinterpret_cast<LibraryMain>(GetProcAddress(library.module, "LibraryMain"));
    return libraryMain ? libraryMain(library.module, reason) : TRUE;
}

static std::shared_ptr<Library> OldestInUse()
{
    std::lock_guard hold(librariesLock);
    std::shared_ptr<Library> oldest;
    for (auto& [path, library] : Libraries()) {
        if (library->users > 0 && (!oldest || library->loadNumber < oldest->loadNumber))
            oldest = library;
    }
    return oldest;
}

// Only one thread ends the program. Any other that wants to end it stops here, and counts as ended.
static void BecomeTheLast()
{
    static std::atomic<pid_t> last = 0;
    pid_t found = 0;
    if (last.compare_exchange_strong(found, gettid()) || found == gettid())
        return;
    if (!Thread::Current().isOutsider)
        Thread::Current().End();
    for (const OutsideWait waiting;;)
        pause();
}

// The program ends while libraries are still loaded. The oldest learns of it first: it lets those go that it
// has loaded itself, and its threads use them until then.
static void TellOfTheEnd()
{
    BecomeTheLast();
    LeaveOutsiders(); // threads that others started may wait for this end, or lack what their windows use
    while (std::shared_ptr<Library> oldest = OldestInUse()) {
        if (oldest->users.exchange(0) > 0)
            Tell(*oldest, DLL_PROCESS_DETACH);
    }
}

// Replaces exit(): the libraries learn of the end before any object is destroyed, on whichever thread.
extern "C" [[gnu::visibility("default")]] void exit(int status) noexcept
{
    TellOfTheEnd();
    reinterpret_cast<void (*)(int)>(dlsym(RTLD_NEXT, "exit"))(status);
    abort();
}

// When main returns, the first thread's own objects go before all static ones, also those that were made
// after the libraries were loaded.
struct EndOfProgram {
    ~EndOfProgram()
    {
        if (gettid() == getpid())
            TellOfTheEnd();
    }
};
static thread_local EndOfProgram endOfProgram;

static void Close(Library& library)
{
    library.module = nullptr; // its address may be another library's at once
    dlclose(library.opened);
}

static DWORD Open(Library& library, const std::string& path)
{
    library.opened = dlopen(path.c_str(), RTLD_NOW | RTLD_LOCAL);
    if (!library.opened) {
        fprintf(stderr, "%s\n", dlerror());
        return ERROR_BAD_EXE_FORMAT;
    }
    link_map* map;
    dlinfo(library.opened, RTLD_DI_LINKMAP, &map);
    library.module = ModuleAt(map->l_ld);
    static std::atomic<int> loads = 0;
    library.loadNumber = ++loads;
    library.users = 1;
    if (Tell(library, DLL_PROCESS_ATTACH)) {
        [[maybe_unused]] volatile auto armed = &endOfProgram; // constructed, so destroyed at the end
        atexit(TellOfTheEnd); // runs before the objects that the library has by now
        return NO_ERROR;
    }
    library.users = 0;
    Close(library);
    return ERROR_DLL_INIT_FAILED;
}

HMODULE LoadLibraryA(LPCSTR name)
{
    const void* const caller = __builtin_return_address(0);
    char path[PATH_MAX];
    if (!name || !realpath(NativePath(FindLibraryFile(name, caller)).c_str(), path)) {
        SetLastError(ERROR_MOD_NOT_FOUND);
        return nullptr;
    }
    std::shared_ptr<Library> library = EntryOf(path);
    std::lock_guard hold(library->lock);
    if (library->users > 0) {
        library->users++;
        return library->module;
    }
    DWORD failure = Open(*library, path);
    if (failure)
        SetLastError(failure);
    return library->module;
}

BOOL FreeLibrary(HMODULE module)
{
    std::shared_ptr<Library> library = FindLibrary(module);
    if (!library)
        return FALSE;
    std::lock_guard hold(library->lock);
    if (library->users == 0)
        return FALSE;
    if (library->users > 1) {
        library->users--;
        return TRUE;
    }
    // A thread that waits for this one's answer may have asked from within the library.
    if (AfterAnswer([module] { FreeLibrary(module); }))
        return TRUE;
    Tell(*library, DLL_PROCESS_DETACH);
    if (library->users.exchange(0) > 0) // else the program is ending, and its last thread may be in there
        Close(*library);
    return TRUE;
}

FARPROC GetProcAddress(HMODULE module, LPCSTR name)
{
    std::shared_ptr<Library> library = FindLibrary(module);
    if (!library)
        return nullptr;
    const std::string symbol
        = IS_INTRESOURCE(name) ? "Ordinal" + std::to_string(reinterpret_cast<uintptr_t>(name)) : name;
    void* address = dlsym(library->opened, symbol.c_str());
    if (address && ModuleAt(address) == module) // dlsym also searches the libraries that it links
        return reinterpret_cast<FARPROC>(address);
    SetLastError(ERROR_PROC_NOT_FOUND);
    return nullptr;
}

HMODULE GetModuleHandleA(LPCSTR name)
{
    if (!name)
        return MainModule();
    std::string wanted = name;
    wanted = wanted.substr(wanted.find_last_of("\\/:") + 1);
    if (wanted.find('.') == std::string::npos)
        wanted += ".dll";
    std::lock_guard hold(librariesLock);
    for (auto& [path, library] : Libraries()) {
        if (library->module && SameText(FromUtf8(path.substr(path.rfind('/') + 1)), wanted))
            return library->module;
    }
    SetLastError(ERROR_MOD_NOT_FOUND);
    return nullptr;
}
