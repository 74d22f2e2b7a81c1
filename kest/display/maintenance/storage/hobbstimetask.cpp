#include "kest/display/maintenance/storage/hobbstimetask.h"

#include "kest/display/instruments/tasks/readers.h"

HobbsTimeTask hobbsTimeTask;

bool HobbsTimeTask::Init()
{
    file = hobbsLog.Open("a+");
    block.record = { .hobbsMinutes = file ? ReadMeter() : 0 };
    return block.Open(timeBlock) && OpenAll(gps1, gps2, flashManager);
}

// The last record that can be read. Leaves the file ready for appending.
int32_t HobbsTimeTask::ReadMeter()
{
    int32_t minutes = 0;
    bool found = false;
    for (int back = 0, count = file->CountRecords(); back < count && !found;)
        found = file->Seek(++back, RecordFile::fromEnd) && file->Read(&minutes, 1) == 1;
    file->Seek(0, RecordFile::fromEnd);
    return found ? minutes : 0;
}

void HobbsTimeTask::Input() { RefreshAll(gps1, gps2, flashManager); }

void HobbsTimeTask::Run()
{
    TimeData& time = block.record;
    elapsedMs += GetPeriod();
    time.sequence++;
    time.seconds = elapsedMs / 1000;
    if (elapsedMs % 60000 == 0) {
        time.hobbsMinutes = int32_t(time.hobbsMinutes + 1u); // the file may hold any number
        time.writeRequest = 1;
    }
    time.gpsTime = FromEitherGps(&GPSPositionClient::GetTime);
    time.gpsDate = FromEitherGps(&GPSPositionClient::GetDate);

    if (time.writeRequest && flashManager.IsOwner(FlashHobbsTime)) {
        int32_t minutes = time.hobbsMinutes;
        if (file)
            file->Write(&minutes, 1);
        time.writeRequest = 0;
    }
}

template <typename Value> Value HobbsTimeTask::FromEitherGps(Value (GPSPositionClient::*get)() const) const
{
    for (const GPSPositionClient* gps : { &gps1, &gps2 }) {
        try {
            return (gps->*get)();
        } catch (const Bel::Client::Exception&) {
            continue;
        }
    }
    return {};
}
