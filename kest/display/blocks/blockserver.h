// The writing end of a block.
#pragma once

#include "kest/display/blocks/blockclient.h"
#include "kest/generic/include/text.h"

// A record together with the block that it is written to.
template <typename Record> class BlockWriter {
public:
    bool Open(const char* name) { return accessor.Open(name, true) && Write(); }
    bool Write() { return accessor.Write(&record); }

    Record record {};

private:
    DataBlockAccessor accessor { sizeof(Record) };
};

// A writer that gathers its record by itself. Its task calls Open in Init and Update in Output.
class BlockServer {
public:
    explicit BlockServer(const char* blockName) { SetText(name, blockName); }
    virtual ~BlockServer() = default;

    virtual bool Open() = 0; // and writes the record as it stands
    virtual bool Update() = 0; // SetBuffer, then writes
    virtual void SetBuffer() = 0;

    const char* GetName() const { return name; }

private:
    char name[128];
};

template <typename Record> class TypedServer : public BlockServer {
public:
    using BlockServer::BlockServer;

    bool Open() override { return accessor.Open(GetName(), true) && accessor.Write(&record); }
    bool Update() override
    {
        SetBuffer();
        return accessor.Write(&record);
    }

    const Record& GetBuffer() const { return record; }

protected:
    Record record;

private:
    DataBlockAccessor accessor { sizeof(Record) };
};
