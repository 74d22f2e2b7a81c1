// The named areas of shared memory in which the data blocks live, each behind the checksum of its record.
#pragma once

#include <array>
#include <atomic>
#include <mutex>
#include <string>
#include <windef.h>

class DataStore {
public:
    enum Mode { Reading = 1, Writing = 2, Other = 3 };

    // The memory that the areas of one name share.
    struct Block {
        std::mutex copying;
        HANDLE mapping = nullptr;
        uint8_t* view = nullptr; // null until it is mapped
        int size = 0; // of the record
        bool isOurs = false; // made by this program, not only found
        uint32_t checksum = 0; // of the record that this program wrote last
    };

    struct Area {
        std::string name;
        Mode mode = Other;
        bool writable = false;
        Block* block = nullptr;
    };

    static DataStore& Instance();
    ~DataStore();

    bool Initialize() { return true; }
    // Maps nothing, so a reader may come before the writer. Null when all areas are in use.
    Area* Open(const char* name, const char* modeText);
    bool Create(const char* name, int size);
    bool Read(Area* area, void* data, int size);
    bool Write(Area* area, const void* data, int size);
    bool Close(Area*) { return false; } // areas stay for as long as the store does

private:
    static constexpr int areaLimit = 100;

    Area* FindArea(const char* name, Mode mode);
    Area* NewArea(const char* name, Mode mode);
    bool MapArea(Mode mode, int size, Area& area);

    std::mutex tableLock;
    std::array<Area, areaLimit> areas;
    std::array<Block, areaLimit> blocks;
    int areasInUse = 0;
    std::atomic<bool> hasOwnBlocks = false;
};
