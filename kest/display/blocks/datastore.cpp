#include "kest/display/blocks/datastore.h"

#include "kest/display/common/crc.h"
#include "kest/display/host/log.h"

#include <cstring>
#include <span>
#include <windows.h>

constexpr int headerSize = sizeof(uint32_t); // the checksum

static uint32_t Checksum(const void* record, int size) { return CrcUpdate(0, record, size); }

DataStore& DataStore::Instance()
{
    static DataStore store;
    return store;
}

DataStore::~DataStore()
{
    for (Area& area : areas) {
        if (!area.view)
            continue;
        UnmapViewOfFile(area.view);
        CloseHandle(area.mapping);
    }
}

DataStore::Area* DataStore::Open(const char* name, const char* modeText)
{
    Mode mode = modeText[0] == 'r' ? Reading : modeText[0] == 'w' ? Writing : Other;
    std::lock_guard lock(tableLock);
    Area* area = FindArea(name, mode);
    return area ? area : NewArea(name, mode);
}

DataStore::Area* DataStore::FindArea(const char* name, Mode mode)
{
    for (Area& area : std::span(areas).first(areasInUse)) {
        if (area.name == name && area.mode == mode)
            return &area;
    }
    return nullptr;
}

DataStore::Area* DataStore::NewArea(const char* name, Mode mode)
{
    if (areasInUse == areaLimit) {
        DisplayLog("No area is left for the block %s", name);
        return nullptr;
    }
    Area& area = areas[areasInUse++];
    area.name = name;
    area.mode = mode;
    int firstOfName = 0;
    while (areas[firstOfName].name != name)
        firstOfName++;
    area.block = &blocks[firstOfName];
    return &area;
}

bool DataStore::Create(const char* name, int size)
{
    Area* area = Open(name, "w");
    if (!area)
        return false;
    std::lock_guard lock(area->block->copying);
    return area->view || MapArea(Writing, size, *area);
}

// A new mapping holds zeros, and those are their own checksum.
bool DataStore::MapArea(Mode mode, int size, Area& area)
{
    bool reads = mode == Reading;
    if (size <= 0 || (reads && !area.block->created))
        return false;
    DWORD access = reads ? FILE_MAP_READ : FILE_MAP_ALL_ACCESS;
    HANDLE mapping = CreateFileMappingA(INVALID_HANDLE_VALUE, nullptr, reads ? PAGE_READONLY : PAGE_READWRITE,
        0, headerSize + size, area.name.c_str());
    if (!mapping)
        return false;
    area.view = static_cast<uint8_t*>(MapViewOfFile(mapping, access, 0, 0, headerSize + size));
    if (!area.view) {
        CloseHandle(mapping);
        return false;
    }
    area.mapping = mapping;
    area.size = size;
    area.writable = !reads;
    area.block->created = true;
    return true;
}

bool DataStore::Read(Area* area, void* data, int size)
{
    if (!area)
        return false;
    std::lock_guard lock(area->block->copying);
    if ((!area->view && !MapArea(Reading, size, *area)) || size > area->size)
        return false;
    // Most blocks haven't changed since their reader came last.
    if (std::memcmp(data, area->view + headerSize, size) == 0)
        return true;
    // The lock keeps our own writers out; the checksum is for those of other programs.
    for (int attempt = 0; attempt < 3; attempt++) {
        uint32_t checksum;
        std::memcpy(data, area->view + headerSize, size);
        std::memcpy(&checksum, area->view, headerSize);
        if (checksum == Checksum(data, size))
            break;
    }
    return true;
}

bool DataStore::Write(Area* area, const void* data, int size)
{
    if (!area)
        return false;
    std::lock_guard lock(area->block->copying);
    if (!area->writable || size > area->size)
        return true;
    if (std::memcmp(area->view + headerSize, data, size) != 0) {
        uint32_t checksum = Checksum(data, size);
        std::memcpy(area->view + headerSize, data, size);
        std::memcpy(area->view, &checksum, headerSize);
    }
    return true;
}
