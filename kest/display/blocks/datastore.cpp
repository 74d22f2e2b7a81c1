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

static void Unmap(DataStore::Block& block)
{
    if (!block.view)
        return;
    UnmapViewOfFile(block.view);
    CloseHandle(block.mapping);
    block.view = nullptr;
}

DataStore::~DataStore()
{
    for (Block& block : blocks)
        Unmap(block);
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
    return area->block->isOurs || MapArea(Writing, size, *area);
}

static bool Map(DataStore::Block& block, HANDLE mapping, DWORD access, int size)
{
    auto view
        = static_cast<uint8_t*>(mapping ? MapViewOfFile(mapping, access, 0, 0, headerSize + size) : nullptr);
    if (!view) {
        CloseHandle(mapping);
        return false;
    }
    Unmap(block);
    block.mapping = mapping;
    block.view = view;
    block.size = size;
    return true;
}

// A new mapping is valid: it holds zeros, whose checksum is 0.
bool DataStore::MapArea(Mode mode, int size, Area& area)
{
    Block& block = *area.block;
    // A program that makes blocks is the display itself, and needn't look for those of others in every cycle.
    if (size <= 0 || (mode == Reading && hasOwnBlocks))
        return false;
    auto make = [&](DWORD protect, const char* name) {
        return CreateFileMappingA(INVALID_HANDLE_VALUE, nullptr, protect, 0, headerSize + size, name);
    };
    if (mode == Reading) { // another program may have made the block
        HANDLE found = make(PAGE_READONLY, area.name.c_str());
        if (GetLastError() == ERROR_ALREADY_EXISTS)
            return Map(block, found, FILE_MAP_READ, size);
        CloseHandle(found);
        return false;
    }
    // Another program may hold the name with less memory than the record needs.
    block.isOurs = area.writable
        = Map(block, make(PAGE_READWRITE, area.name.c_str()), FILE_MAP_ALL_ACCESS, size)
        || Map(block, make(PAGE_READWRITE, nullptr), FILE_MAP_ALL_ACCESS, size);
    hasOwnBlocks = hasOwnBlocks || block.isOurs;
    return block.isOurs;
}

bool DataStore::Read(Area* area, void* data, int size)
{
    if (!area)
        return false;
    Block& block = *area->block;
    std::lock_guard lock(block.copying);
    if ((!block.view || size > block.size) && !MapArea(Reading, size, *area))
        return false;
    // Most blocks haven't changed since their reader came last.
    if (std::memcmp(data, block.view + headerSize, size) == 0)
        return true;
    // The lock keeps our own writers out; the checksum is for those of other programs.
    for (int attempt = 0; attempt < 3; attempt++) {
        uint32_t checksum;
        std::memcpy(data, block.view + headerSize, size);
        std::memcpy(&checksum, block.view, headerSize);
        if (checksum == Checksum(data, size))
            break;
    }
    return true;
}

bool DataStore::Write(Area* area, const void* data, int size)
{
    if (!area)
        return false;
    Block& block = *area->block;
    std::lock_guard lock(block.copying);
    if (!area->writable || size > block.size)
        return true;
    // Most records are written again as they are. But another program may have left its checksum.
    if (std::memcmp(block.view, &block.checksum, headerSize) == 0
        && std::memcmp(block.view + headerSize, data, size) == 0)
        return true;
    block.checksum = Checksum(data, size);
    std::memcpy(block.view + headerSize, data, size);
    std::memcpy(block.view, &block.checksum, headerSize);
    return true;
}
