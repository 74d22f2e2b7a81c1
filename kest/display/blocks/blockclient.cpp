#include "kest/display/blocks/blockclient.h"

#include "kest/display/host/serialtasks.h"
#include "kest/generic/include/text.h"

bool DataBlockAccessor::Open(const char* name, bool forWrite)
{
    DataStore& store = DataStore::Instance();
    if (forWrite && !store.Create(name, size))
        return false;
    area = store.Open(name, forWrite ? "w" : "r");
    return area;
}

bool DataBlockAccessor::Write(const void* record) { return DataStore::Instance().Write(area, record, size); }

bool DataBlockAccessor::Read(void* record) { return DataStore::Instance().Read(area, record, size); }

BlockClient::BlockClient(const char* blockName) { SetText(name, blockName); }

void BlockClient::UpdateStale()
{
    if (firstCheck)
        elapsed = GetTimeout(); // stale until a sequence is seen
    firstCheck = false;

    uint32_t sequence = GetSequence();
    uint32_t cycle = serialInputTask.GetCycle(); // runs every 10 ms, on the maintenance pages too
    if (sequence != lastSequence)
        elapsed = 0;
    else if (cycle > lastCycle)
        elapsed += float(double(cycle - lastCycle) * serialInputTask.GetPeriod() * 0.001);
    lastSequence = sequence;
    lastCycle = cycle;
    stale = elapsed >= GetTimeout();
}

void BlockClient::Refresh()
{
    Read();
    UpdateStale();
}

bool BlockClient::CheckStatus(uint8_t status) const
{
    if (stale)
        throw Bel::Client::Timeout();
    if (status == StatusUnsupported)
        throw Bel::Client::Unsupported();
    return IsStatusValid(status);
}
