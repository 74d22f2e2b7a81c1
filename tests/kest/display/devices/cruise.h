// The tasks of sensors, radios, autopilot and engine in flight along a route of 50 waypoints: all on the
// caller's thread, and fed through the bus's loopback, so that nothing else is measured with them.
#pragma once

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databuspumptask.h"
#include "kest/display/devices/adahrs/adahrstask.h"
#include "kest/display/devices/adahrs/sensorcommander.h"
#include "kest/display/devices/arinc/airdataoutputtask.h"
#include "kest/display/devices/arinc/navdataoutputtask.h"
#include "kest/display/devices/autopilot/s55apserver.h"
#include "kest/display/devices/companion/companionpfdtask.h"
#include "kest/display/devices/engine/enginedatatask.h"
#include "kest/display/devices/engine/engineserialtask.h"
#include "kest/display/devices/engine/fuellinktask.h"
#include "kest/display/devices/navigation/hsiserver.h"
#include "kest/display/devices/navigation/navselection.h"
#include "kest/display/devices/receivers/gpstasks.h"
#include "kest/display/devices/receivers/vhftasks.h"
#include "kest/display/host/serialtasks.h"
#include "kest/display/setup/systemsetup.h"
#include "tests/kest/display/devices/enginelines.h"
#include "tests/kest/display/devices/navigator.h"

class Cruise {
public:
    Cruise()
    {
        systemSetup.Load();
        systemSetup.SetModel(Model::sr22);
        serialInputTask.SetPeriod(10);
        bus.AllocateTransmitPort(port);
        for (auto [task, period] : tasks)
            task->Init();
        for (auto [task, period] : tasks) {
            task->SetPeriod(period);
            task->Restart();
        }
        for (BlockClient* client : clients)
            client->Open();
        server.Open();
        altimeter.record = { .baroSetting = 29.92, .baroSettingStatus = StatusValid };
        altimeter.Open("PFD_ALTIMETER_DATA");

        for (uint8_t output : { 0, 7, 32, 34, 35, 36, 37, 49 })
            Send(BusCode::portReply, { output });
        planSteps.push_back({ Word(0074, 3, At(9, 50)), LegWord(1, 2) });
        for (int i = 1; i <= 50; i++)
            planSteps.push_back(RecordWords({ "FIX", 37 + i * 0.1, -121 + i * 0.1 }, i));
    }

    ~Cruise()
    {
        TelegramDecoder::Instance().SetBaroSource({});
        bus.Reset();
    }

    void FlyOneSecond()
    {
        for (int step = 0; step < 100; step++) {
            serialInputTask.SetCycle(serialInputTask.GetCycle() + 1);
            if (step % 10 == 0)
                SendEverything();
            if (step % 5 == 0)
                ServeHsi();
            for (auto [task, period] : tasks) {
                if (step * 10 % period == 0) {
                    task->Output();
                    task->Input();
                    task->Run();
                }
            }
        }
    }

private:
    void Send(uint16_t code, const std::array<uint8_t, 10>& data)
    {
        DatabusMessage message {
            .code = code, .length = 10, .kind = DatabusMessage::Loopback, .destination = 3
        };
        std::copy(data.begin(), data.end(), message.data);
        bus.WriteMessage(port, message);
    }

    void SendTelegram(uint8_t id, const auto& payload)
    {
        uint8_t telegram[20];
        serialInputRing.Write(telegram, BuildTelegram(telegram, displayUnit, id, &payload, sizeof payload));
    }

    void SendEverything()
    {
        tick++;
        SendTelegram(
            TelegramAttitude, AhrsTelegram { .heading = 500, .validity = 0, .sequence = uint8_t(tick) });
        SendTelegram(TelegramAirData, AdcTelegram { 7680, 8000, 6500, 0, 60, 0, uint8_t(tick) });
        for (uint16_t code : { 776, 792 }) {
            auto send = [&](const auto& data) { Send(code, data); };
            InMessages(gpsWords, send);
            InMessages(planSteps[tick % planSteps.size()], send);
            InMessages(vhfWords, [&](const auto& data) { Send(code + 8, data); });
        }
        SerialChannel& engine = engineSerialTask.GetChannel();
        engine.receiveQueue.Append(engineLines.data(), int(engineLines.size()));
        uint8_t sent[SerialQueue::size];
        engine.transmitQueue.Read(sent, sizeof sent);
        Send(BusCode::analogInput, {});
        Send(BusCode::discreteInput, {});

        bus.LatchTransmitPort(port);
        databusPumpTask.Output();
        bus.ReleaseTransmitPort(port);
    }

    void ServeHsi()
    {
        for (BlockClient* client : clients)
            client->Refresh();
        cdiNavSelection.FollowNavigator();
        server.Update();
        altimeter.record.sequence++;
        altimeter.Write();
    }

    DatabusDriver& bus = DatabusDriver::Instance();
    int port = -1;
    size_t tick = 0;

    AdahrsTask sensors;
    VHF1Task vhf1;
    VHF2Task vhf2;
    S55ApServer autopilot;
    GPS2Task gps2;
    GPS1Task gps1;
    AirDataOutputTask airDataOutput;
    NavDataOutputTask navDataOutput;
    CompanionPfdTask companion;
    EngineDataTask engineData;
    FuelLinkTask fuelLink;
    const std::vector<std::pair<Task*, int>> tasks { { &sensors, 20 }, { &companion, 20 },
        { &engineSerialTask, 20 }, { &navDataOutput, 20 }, { &engineData, 40 }, { &vhf1, 40 }, { &vhf2, 40 },
        { &autopilot, 40 }, { &gps2, 40 }, { &gps1, 40 }, { &airDataOutput, 40 }, { &fuelLink, 100 } };
    const std::array<BlockClient*, 6> clients { &navClients.ahrs1, &navClients.gps1Nav,
        &navClients.gps1Position, &navClients.gps1Route, &navClients.gps2Route, &navClients.vhf1 };
    HsiServer server;
    BlockWriter<AltimeterData> altimeter;

    const Words gpsWords { Word(0275, 3, At(29, 1)), Angle(0310, 37), Angle(0311, -121), Angle(0147, 14),
        Bnr(0312, 120, 0.125, 14), Angle(0313, 40), Word(0100, 3, At(11, 1)), Word(0125, 0), Word(0260, 0),
        Bnr(0251, 7, 0.125, 14), Angle(0115, 40), Angle(0114, 40), Word(0116, 3), Word(0121, 3),
        Bnr(0326, 5, 1 / 256.0, 14) };
    const Words vhfWords { Word(0034, 0, At(15, 0x1600)), Word(0035, 0), Word(0173, 1), Word(0174, 1),
        Angle(0222, 75) };
    const std::string engineLines = EngineLine(simulationHeader) + EngineLine("8,23,15,2500,52,7,28,28,");
    std::vector<Words> planSteps;
};
