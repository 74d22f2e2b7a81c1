#include "platform/base/handles.h"

#include <mutex>
#include <unordered_map>

namespace Layer {

struct HandleTable {
    std::mutex lock;
    std::unordered_map<uintptr_t, std::shared_ptr<KernelObject>> objects;
    uintptr_t last = 0;
};

// Never destroyed: threads may still run while the program ends.
static HandleTable& Table()
{
    static HandleTable& table = *new HandleTable;
    return table;
}

// Numbers rise until 31 bits are used up, so a stale handle doesn't meet a later object.
HANDLE NewHandle(std::shared_ptr<KernelObject> object)
{
    HandleTable& table = Table();
    std::lock_guard guard(table.lock);
    do
        table.last = table.last % 0x7FFFFFF0 + 4;
    while (table.objects.contains(table.last));
    table.objects[table.last] = std::move(object);
    return reinterpret_cast<HANDLE>(table.last);
}

size_t HandleCount()
{
    std::lock_guard guard(Table().lock);
    return Table().objects.size();
}

std::shared_ptr<KernelObject> FindObject(HANDLE handle)
{
    HandleTable& table = Table();
    std::lock_guard guard(table.lock);
    auto found = table.objects.find(reinterpret_cast<uintptr_t>(handle));
    if (found != table.objects.end())
        return found->second;
    SetLastError(ERROR_INVALID_HANDLE);
    return nullptr;
}

}

using namespace Layer;

BOOL CloseHandle(HANDLE handle)
{
    HandleTable& table = Table();
    std::shared_ptr<KernelObject> closed; // ends after the lock: objects may take their time or close others
    std::lock_guard guard(table.lock);
    auto found = table.objects.find(reinterpret_cast<uintptr_t>(handle));
    if (found == table.objects.end()) {
        SetLastError(ERROR_INVALID_HANDLE);
        return FALSE;
    }
    closed = std::move(found->second);
    table.objects.erase(found);
    return TRUE;
}
