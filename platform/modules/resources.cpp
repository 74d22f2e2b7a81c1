// Resources that a module carries, found by number or name in any letter case.
#include <algorithm>
#include <boundresources.h>
#include <cstdlib>
#include <map>
#include <mutex>
#include <span>
#include <windows.h>

#include "platform/base/codepage.h"
#include "platform/base/givetext.h"
#include "platform/modules/modules.h"

using namespace Layer;

struct ResourceTables {
    std::mutex lock;
    std::map<HMODULE, std::span<const BoundResource>> tables;
};

static ResourceTables& AllTables()
{
    static auto& all = *new ResourceTables;
    return all;
}

BoundResources::BoundResources(const BoundResource* first, size_t count)
    : library(ModuleAt(first))
{
    std::lock_guard hold(AllTables().lock);
    AllTables().tables[library] = { first, count };
}

BoundResources::~BoundResources()
{
    std::lock_guard hold(AllTables().lock);
    AllTables().tables.erase(library);
}

// "#101" means the number as well.
static WORD NumberOf(LPCSTR name)
{
    if (IS_INTRESOURCE(name))
        return WORD(reinterpret_cast<uintptr_t>(name));
    return name[0] == '#' ? WORD(atoi(name + 1)) : 0;
}

static bool IsNamed(const BoundResource& resource, LPCSTR name)
{
    if (WORD number = NumberOf(name))
        return !resource.name && resource.number == number;
    return resource.name && name && SameText(resource.name, name);
}

HRSRC FindResourceA(HMODULE library, LPCSTR name, LPCSTR type)
{
    std::lock_guard hold(AllTables().lock);
    auto table = AllTables().tables.find(library ? library : MainModule());
    if (table == AllTables().tables.end()) {
        SetLastError(ERROR_RESOURCE_DATA_NOT_FOUND);
        return nullptr;
    }
    WORD wantedType = NumberOf(type);
    auto found = std::ranges::find_if(table->second, [&](const BoundResource& resource) {
        return resource.type == wantedType && IsNamed(resource, name);
    });
    if (found != table->second.end())
        return HRSRC(&*found);
    SetLastError(ERROR_RESOURCE_NAME_NOT_FOUND);
    return nullptr;
}

// Null when it isn't a resource, or its library is gone.
static const BoundResource* ResourceOf(HRSRC handle)
{
    auto resource = reinterpret_cast<const BoundResource*>(handle);
    std::lock_guard hold(AllTables().lock);
    for (auto& [library, table] : AllTables().tables) {
        if (resource >= table.data() && resource < table.data() + table.size())
            return resource;
    }
    SetLastError(ERROR_RESOURCE_DATA_NOT_FOUND);
    return nullptr;
}

HGLOBAL LoadResource(HMODULE, HRSRC handle)
{
    const BoundResource* resource = ResourceOf(handle);
    return resource ? const_cast<void*>(resource->data) : nullptr;
}

LPVOID LockResource(HGLOBAL resource) { return resource; }

int LoadStringA(HINSTANCE library, UINT number, LPSTR buffer, int size)
{
    const BoundResource* text = ResourceOf(FindResourceA(library, MAKEINTRESOURCEA(int(number)), RT_STRING));
    return CopyText(
        text ? std::string_view(static_cast<const char*>(text->data), text->size) : "", buffer, size);
}

DWORD SizeofResource(HMODULE, HRSRC handle)
{
    const BoundResource* resource = ResourceOf(handle);
    return resource ? resource->size : 0;
}
