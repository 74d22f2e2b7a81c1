// Tasks exchange data in named blocks: one writes a block's record, others read it, each by its own client.
// Other programs may share them, so the names and the order of the fields must stay.
#pragma once

#include "kest/display/blocks/datastore.h"
#include "kest/display/blocks/exceptions.h"
#include "kest/display/blocks/status.h"

// Binds records of one size to one area of the store.
class DataBlockAccessor {
public:
    explicit DataBlockAccessor(int recordSize)
        : size(recordSize)
    {
    }

    bool Open(const char* name, bool forWrite); // a writer creates the block
    bool Write(const void* record);
    bool Read(void* record); // false, and the record untouched, until the block's writer has created it

private:
    DataStore::Area* area = nullptr;
    int size;
};

// A task opens its clients in Init, calls Read and UpdateStale in Input, and asks their getters in Run.
class BlockClient {
public:
    explicit BlockClient(const char* blockName);
    virtual ~BlockClient() = default;

    virtual bool Open() = 0;
    virtual float GetTimeout() const = 0; // seconds
    virtual uint32_t GetSequence() = 0;
    virtual bool Read() = 0;

    const char* GetName() const { return name; }
    void UpdateStale();
    void Refresh(); // Read, then UpdateStale
    bool IsStale() const { return stale; }
    // Throws Timeout for a stale block and Unsupported for that status; else: is the status valid?
    bool CheckStatus(uint8_t status) const;
    static bool IsStatusValid(uint8_t status) { return status == StatusValid; }

protected:
    // What most getters are: return Checked<Bel::Client::BadPitch>(record.pitch, record.pitchStatus);
    template <typename Bad, typename Value> Value Checked(Value value, uint8_t status) const
    {
        if (!CheckStatus(status))
            throw Bad();
        return value;
    }
    template <typename Bad, typename Field> auto Checked(const Field& field) const
    {
        return Checked<Bad>(field.value, field.status);
    }
    uint8_t FreshStatus(uint8_t status) const { return stale ? uint8_t(StatusFailed) : status; }
    StatusValue9 FreshRecord(StatusValue9 field, NavStatus whenStale = StatusNoData) const
    {
        return stale ? StatusValue9 { 0, whenStale } : field;
    }

private:
    char name[128];
    uint32_t lastCycle = 0;
    uint32_t lastSequence = 0;
    float elapsed = 0; // seconds since the sequence changed
    bool stale = true;
    bool firstCheck = true;
};

// The client of a block whose record has a field called sequence.
template <typename Record> class TypedClient : public BlockClient {
public:
    TypedClient(const char* blockName, float timeoutSeconds)
        : BlockClient(blockName)
        , timeout(timeoutSeconds)
    {
    }

    bool Open() override { return accessor.Open(GetName(), false); }
    float GetTimeout() const override { return timeout; }
    uint32_t GetSequence() override { return record.sequence; }
    bool Read() override { return accessor.Read(&record); }

    Record record; // as last read

private:
    DataBlockAccessor accessor { sizeof(Record) };
    float timeout;
};

bool OpenAll(auto&... clients) { return (clients.Open() && ...); }
void RefreshAll(auto&... clients) { (clients.Refresh(), ...); }
