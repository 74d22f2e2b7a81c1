// The flight display on the stopped clock, with the test in the simulation's place at the other end of the
// socket.
//
//     DisplayRig rig; // all of the display's tasks; or: DisplayRig rig(ownTasks)
//     rig.eachTick = [&] { rig.SendAttitude({ .pitch = 10 }); };
//     rig.Advance(500);
//     EXPECT_NEAR(ReadBlock<Ahrs1Data>("PFD_AHRS1_DATA").pitch, 10, 0.1);
//
// The tasks are static objects and keep their state: let ctest give each test a process of its own.
#pragma once

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databuspumptask.h"
#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/dualportcontroller.h"
#include "kest/display/common/maths.h"
#include "kest/display/common/telegram.h"
#include "kest/display/host/pfdhost.h"
#include "kest/display/host/serialtasks.h"
#include "tests/temporaryfolder.h"

#include <algorithm>
#include <functional>
#include <layertest.h>
#include <windows.h>

using Bytes = std::vector<uint8_t>;

template <typename Record> Bytes BytesOf(const Record& record)
{
    const auto* first = reinterpret_cast<const uint8_t*>(&record);
    return { first, first + sizeof record };
}

inline Bytes MakeTelegram(
    uint8_t id, const Bytes& payload, uint8_t unitClass = displayUnit, uint8_t variant = 0)
{
    Bytes telegram(sizeof(TelegramHeader) + payload.size());
    std::ranges::copy(Bytes { '$', unitClass, variant, id, uint8_t(telegram.size()) }, telegram.begin());
    std::ranges::copy(payload, telegram.begin() + sizeof(TelegramHeader));
    SealTelegram(telegram.data(), int(telegram.size()));
    return telegram;
}

template <typename Record> Record ReadBlock(const char* name)
{
    Record record {};
    DataBlockAccessor block(sizeof record);
    if (!block.Open(name, false) || !block.Read(&record))
        throw std::runtime_error(std::string("nobody has created ") + name);
    return record;
}

// In the place of the block's own task. It goes stale unless its sequence changes.
template <typename Record> void WriteBlock(const char* name, const Record& record)
{
    DataBlockAccessor block(sizeof record);
    block.Open(name, true);
    block.Write(&record);
}

// Only the tasks named, behind those that bring the link, the bus and the clock of the blocks.
class SomeTasks : public TaskApplication {
public:
    struct Entry {
        RateGroupIndex group;
        Task& task;
        int schedule = 0; // only under this one; 0: under both
    };

    SomeTasks(std::initializer_list<Entry> own = {})
    {
        for (const Entry& entry : own)
            entries.push_back(entry);
    }

    bool Init() override
    {
        return std::ranges::all_of(entries, [](const Entry& entry) { return entry.task.Init(); });
    }

    bool Schedule() override
    {
        for (int id : { MaintenanceSchedule, NormalSchedule }) {
            AddSchedule(id);
            for (int group = 0; group < RateGroupCount; group++)
                AddRateGroup(group);
            for (const Entry& entry : entries) {
                if (!entry.schedule || entry.schedule == id)
                    AddTask(entry.group, entry.task);
            }
        }
        return true;
    }

private:
    std::vector<Entry> entries { { Group50Hz, dualPortController }, { Group50Hz, databusPumpTask },
        { Group200Hz, serialInputTask } };
};

class DisplayRig {
public:
    static constexpr int tickPeriod = 100; // of the simulation's link, in milliseconds
    static constexpr char programData[] = PROGRAM_FOLDER "/data/display";
    // The program's own copy holds whatever its user has saved on the maintenance pages.
    static constexpr char deliveredSetup[] = PROGRAM_FOLDER "/../made/data/display/PfdSystemSetup.bin";

    // What prepare leaves in the data folder, such as a setup file, is there when the tasks start.
    explicit DisplayRig(TaskApplication& tasks = PfdApplication::Instance(),
        const std::function<void(const std::string& dataFolder)>& prepare = {})
        : host(tasks)
    {
        Layer::StopClock();
        CopyFileA(deliveredSetup, (dataFolder + "/PfdSystemSetup.bin").c_str(), FALSE);
        if (prepare)
            prepare(dataFolder);
        host.Start(dataFolder.c_str(), programData);
        Layer::Advance(5); // the first tick connects, and applies the schedule
    }

    ~DisplayRig()
    {
        host.Stop();
        DestroyWindow(glass);
    }

    // A window at the desktop's top left for the display to draw in: for Layer::PixelAt and
    // Layer::SavePicture.
    void OpenGlass(int width = 800, int height = 600)
    {
        DestroyWindow(glass);
        glass = CreateWindowExA(0, "Static", "", WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, 0, 0, width, height,
            nullptr, nullptr, nullptr, nullptr);
        host.Reposition(glass);
    }

    // Every 100 ms, as the link does: eachTick, then what is queued is sent, then what has come is collected.
    void Advance(int milliseconds)
    {
        while (milliseconds > 0) {
            if (sinceTick == 0)
                Tick();
            int step = std::min(milliseconds, tickPeriod - sinceTick);
            Layer::Advance(step);
            sinceTick = (sinceTick + step) % tickPeriod;
            milliseconds -= step;
        }
        Collect();
    }

    // All of these are queued for the next tick.
    void SendSerial(int channel, const Bytes& bytes)
    {
        host.QueueSerialFrame(channel, bytes.data(), int(bytes.size()));
    }
    void SendTelegram(uint8_t id, const Bytes& payload) { SendSerial(0, MakeTelegram(id, payload)); }

    struct Attitude {
        double heading = 0, pitch = 0, roll = 0, turnRate = 0; // degrees
        uint8_t validity = 0;
    };
    void SendAttitude(const Attitude& now)
    {
        auto counts = [](double degrees) { return int16_t(std::lround(WrapPi(DegToRad(degrees)) * 1024)); };
        SendTelegram(TelegramAttitude,
            BytesOf(AhrsTelegram { counts(now.heading), counts(now.pitch), counts(now.roll),
                counts(now.turnRate), 0, now.validity, ++attitudeSequence }));
    }

    struct AirData {
        double indicated = 100, trueSpeed = 100, altitude = 0, rate = 0,
               celsius = 15; // knots, feet, feet a minute
        uint8_t validity = 0;
    };
    void SendAirData(const AirData& now)
    {
        SendTelegram(TelegramAirData,
            BytesOf(AdcTelegram { uint16_t(now.indicated * 64), uint16_t(now.trueSpeed * 64),
                uint16_t(now.altitude + 2000), int16_t(now.rate), int16_t(now.celsius * 10), now.validity,
                ++airDataSequence }));
    }

    void SendRecord(const DualPortStruct& record)
    {
        host.SendListFrame(LinkFrame::simulationList, 1, &record, sizeof record, false);
    }

    // Up to ten bytes. Bus 4 is the ARINC channel; the bezel's codes find their own.
    void SendData(uint16_t code, const Bytes& data, uint8_t bus = 4)
    {
        DualPortStruct record { .type = DualPortStruct::Data, .bus = bus };
        record.SetCode(code);
        std::ranges::copy(data, record.Bytes());
        SendRecord(record);
    }

    // The data records of one code that the display has sent so far; they are forgotten here.
    std::vector<DualPortStruct> TakeRecords(uint16_t code)
    {
        auto others = std::ranges::stable_partition(
            records, [&](const auto& record) { return record.Code() != code; });
        std::vector<DualPortStruct> taken(others.begin(), others.end());
        records.erase(others.begin(), others.end());
        return taken;
    }

    TemporaryFolder dataFolder;
    PfdHost host;
    HWND glass = nullptr;
    // Replies and returned structs reach the driver only with a frame: send something in each tick.
    std::function<void()> eachTick;

    // What the display has sent. Its serial output leaves only behind a record.
    std::vector<DualPortStruct> records;
    Bytes serial[LinkFrame::serialChannels];

private:
    void Tick()
    {
        if (eachTick)
            eachTick();
        host.Flush();
        Collect();
    }

    void Collect()
    {
        for (auto frame = host.ReceiveFrame(); !frame.empty(); frame = host.ReceiveFrame()) {
            const uint8_t* end = &frame.back();
            if (LinkFrame::IsSerial(frame[1])) {
                Bytes& channel = serial[frame[1] - LinkFrame::firstSerial];
                channel.insert(channel.end(), &frame[LinkFrame::serialHeaderSize], end);
            } else {
                records.insert(records.end(),
                    reinterpret_cast<const DualPortStruct*>(&frame[LinkFrame::listHeaderSize]),
                    reinterpret_cast<const DualPortStruct*>(end));
            }
        }
    }

    int sinceTick = 0;
    uint8_t attitudeSequence = 0, airDataSequence = 0;
};

// A task made of the steps that a test gives it.
struct StepTask : Task {
    bool Init() override { return !init || init(); }
    void Restart() override { restart ? restart() : void(); }
    void Run() override { run ? run() : void(); }
    void Input() override { input ? input() : void(); }
    void Output() override { output ? output() : void(); }
    CycleNeed GetNeed() const override { return need; }

    CycleNeed need = CycleNeed::OwnThread;
    std::function<bool()> init;
    std::function<void()> restart, run, input, output;
};

// Collects what the program tells its debugger.
struct HeardLog {
    HeardLog()
    {
        Layer::HearDebugOutput([this](const std::string& line) { lines.push_back(line); });
    }
    ~HeardLog() { Layer::HearDebugOutput({}); }
    long Count(const std::string& text) const
    {
        return std::ranges::count_if(
            lines, [&](const std::string& line) { return line.find(text) != line.npos; });
    }

    std::vector<std::string> lines;
};
