#include "kest/display/maintenance/storage/flashmanager.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/rmaexecutive.h"

#include <algorithm>

FlashManager flashManager;

bool FlashManager::Init()
{
    return block.Open(flashManagerBlock) && std::ranges::all_of(sources, &BlockClient::Open);
}

void FlashManager::Input()
{
    for (BlockClient* source : sources)
        source->Refresh();
}

void FlashManager::Run()
{
    UpdateQueue(SampleRequests());
    FlashManagerData& record = block.record;
    if (!record.held)
        record.owner = queueCount > 0 ? queue[0] : FlashNobody;
    if (record.owner == FlashNobody) {
        const FlashWriteRequestClient& switcher = RmaExecutive::Instance().IsNormalSchedule() ? bezel : setup;
        record.held = switcher.GetHoldRequest() != 0; // also from a stale block
    }
    record.sequence++;
}

// A source that has gone stale asks for nothing.
FlashManager::Requests FlashManager::SampleRequests() const
{
    Requests requests { healthServer.GetWriteRequest(), hobbsTime.record.writeRequest,
        bezel.GetWriteRequest(), setup.GetWriteRequest(), recorder.GetWriteRequest(),
        serialFileServer.GetWriteRequest(), arincFileServer.GetWriteRequest() };
    for (int source = 0; source < FlashSourceCount; source++) {
        if (sources[source]->IsStale())
            requests[source] = 0;
    }
    return requests;
}

// A request of 0 takes its source out of the queue and 1 puts it in; any other value changes nothing.
void FlashManager::UpdateQueue(const Requests& requests)
{
    auto first = queue.begin();
    auto end = std::remove_if(first, first + queueCount, [&](int source) { return requests[source] == 0; });
    for (int source = 0; source < FlashSourceCount; source++) {
        if (requests[source] == 1 && std::find(first, end, source) == end)
            *end++ = source;
    }
    queueCount = int(end - first);
}
