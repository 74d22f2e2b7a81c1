// The whole display in a parked aircraft, and somebody at its bezel. One in a process.
#pragma once

#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/rmaexecutive.h"
#include "kest/display/common/bezelcodes.h"
#include "kest/display/maintenance/storage/hobbstimetask.h"
#include "kest/display/setup/systemsetup.h"
#include "tests/kest/display/maintenance/memorylogs.h"
#include "tests/kest/display/maintenance/peer.h"

#include <openfile.h>

enum Tab { SystemTab, AvionicsTab, DisplayTab, CalibrationTab, LoggingTab, SystemInfoTab };

struct Installation {
    IdentityText make { "Cirrus" };
    std::map<int, int32_t> words; // of the setup file, where it differs from the delivered one
};

class Technician {
    struct AnyMake final : Win32PlatformApi {
        bool GetDefaultMake(IdentityText& text) override { return text = make, true; }
        IdentityText make;
    } platform;

public:
    static constexpr int modelWord = 16;

    explicit Technician(const Installation& installation = {})
        : rig(PfdApplication::Instance(), [&](const std::string&) { Install(installation); })
    {
        rig.eachTick = [this] {
            rig.SendAttitude(attitude);
            rig.SendAirData(airData);
            rig.SendTelegram(TelegramCountdown, { 5, 0, 0, 0, 0, 0, 0, 0, 0, 0 }); // aligned
            peer.Tick();
            if (eachTick)
                eachTick();
        };
        Wait(500);
    }
    ~Technician()
    {
        rig.host.Stop();
        systemSetup.SetPlatform(win32PlatformApi);
    }

    void Wait(int milliseconds) { rig.Advance(milliseconds); }
    void Send(int code, bool down) { rig.SendData(BusCode::bezelKey, { uint8_t(code), down }); }

    // Each takes as long as the display needs to answer it.
    void Hold(int code, bool down)
    {
        Send(code, down);
        Wait(400);
    }
    void Press(int code, int times = 1)
    {
        while (times-- > 0) {
            Send(code, true);
            Hold(code, false);
        }
    }
    void Turn(int knob, int steps)
    {
        rig.SendData(BusCode::bezelKnob, { uint8_t(knob), uint8_t(steps) });
        Wait(400);
    }

    // From flight, or from any other tab.
    void Open(Tab tab)
    {
        if (IsFlying())
            EnterMaintenance();
        rig.SendData(BusCode::bezelKnob, { BezelCode::leftTurn, uint8_t(-SystemInfoTab) });
        Turn(BezelCode::leftTurn, tab);
    }

    void EnterMaintenance()
    {
        for (int key : BezelCode::entryPair)
            Send(key, true);
        Wait(5500);
        for (int key : BezelCode::entryPair)
            Send(key, false);
        Wait(2000);
    }

    void Leave()
    {
        Open(SystemInfoTab);
        Press('1');
        Wait(2000);
    }

    // Ten minutes on the display's own clock.
    void WarmUp()
    {
        hobbsTimeTask.SetPeriod(60000);
        Wait(1000);
        hobbsTimeTask.SetPeriod(100);
    }

    static bool IsFlying() { return RmaExecutive::Instance().IsNormalSchedule(); }
    std::string SetupPath() const { return rig.dataFolder + "/PfdSystemSetup.bin"; }

    OptionBlock SavedOptions() const
    {
        OptionBlock block {};
        ReadWholeFile(SetupPath()).value().copy(reinterpret_cast<char*>(block.data()), sizeof block);
        return block;
    }

    DisplayRig::Attitude attitude { .heading = 85 };
    DisplayRig::AirData airData { .indicated = 0, .trueSpeed = 0, .altitude = 400 };
    std::function<void()> eachTick;
    DisplayRig rig;
    Peer peer { rig };

private:
    void Install(const Installation& installation)
    {
        platform.make = installation.make;
        systemSetup.SetPlatform(platform);
        OptionBlock block = SavedOptions();
        for (auto [word, value] : installation.words)
            block.at(word) = value;
        ReplaceWholeFile(SetupPath(), { reinterpret_cast<const char*>(block.data()), sizeof block });
    }
};
