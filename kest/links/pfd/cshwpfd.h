// The link to the flight display: starts its software, plays the sensors, radios and autopilot for it, and
// publishes what it answers. A worker thread does the talking, at its own pace; it sees neither the published
// blocks nor the bezel's channel, only what the frame leaves for it under the lock.
#pragma once

#include "kest/blocks/cio.h"
#include "kest/blocks/shwpfd.h"
#include "kest/display/common/linkprotocol.h"
#include "kest/display/host/pfdhost.h"
#include "kest/links/common/planwalker.h"
#include "kest/links/common/tickworker.h"
#include "kest/links/pfd/inputs.h"
#include "kest/main/core/csnapmodule.h"

#include <map>
#include <mutex>

class CSHWPFD : public CSnapModule, public LinkWords {
public:
    CSHWPFD(const char* name, CIO_PFD& channel, TaskApplication& software = PfdApplication::Instance());
    void PreRun() override;
    bool Run(RtxMode mode, double dt) override;
    void Snap(SnapFields& fields) override;

    void Lock() { mutex.lock(); }
    void Unlock() { mutex.unlock(); }
    void Tick(); // sends everything once, and reads what has come; its caller, the worker, holds the lock

    PfdLinkBlock published;

private:
    struct BezelState {
        std::array<bool, 8> keys {};
        int32_t leftKnob = 0, rightKnob = 0;
        bool leftKnobPushed = false, rightKnobPushed = false;
    };

    // When something came last, and the longest wait for it. In ticks.
    struct Arrival {
        int32_t last = 0, largestGap = 0;
        void Note(int32_t tick);
    };

    // On the simulation's thread.
    void ReadOptions();
    void NoteChangedWind();
    void PublishReceived();
    void ShareGlass(bool isWindowStale);
    bool Start(double dt);
    bool Stop();
    bool CopyOutputs();
    void SendBezelKeys();

    // On the worker's.
    void WorkerMain();
    void ReceiveFrames();
    void WatchLink();

    void SendTelegrams();
    void SendEngineLines();
    void SendGpsWords(int receiver, int sdi);
    void SendVhfNavWords(int receiver, int sdi);
    void SendWords(uint16_t code, const WordBatch& batch);
    void SendFlightDirectorCommands();
    void SendAutopilotDiscretes();

    void ReceiveListFrame(std::span<const uint8_t> frame);
    void ReceiveArincWord(const DualPortStruct& record);
    void ReceiveAnalog(const DualPortStruct& record);
    void ReceiveDiscretes(const DualPortStruct& record);
    void ReceiveSensorCommand(std::span<const uint8_t> payload);
    void ReceiveSerialOutput(std::span<const uint8_t> payload);

    CIO_PFD& channel;
    PfdHost host;

    // The simulation thread's own.
    bool started = false;
    TickWorker worker;
    int blankScreenMalfunction = 0, crosscheckMalfunction = 0;
    BezelState lastSent;
    PilotSettingsRecord restoredSettings;
    bool isRestored = false; // the display hasn't got these settings yet
    std::map<std::string, KnobUse> knobsOfKept; // of flights that lessons put aside, by snapshot file
    bool wasFrozen = false;

    // The worker's own.
    uint8_t sequence = 0;
    std::array<PlanWalker, 2> walkers;
    int32_t tickCount = 0;
    Arrival listFrames, arincWords, rollSteeringWords;

    std::mutex mutex; // for all below
    PfdLinkInputs inputs;
    PfdDisplayValues received;
    int ticksToKeepRestored = 0; // for so long the display still sends its old values
    bool fastErectRequested = false;
    decltype(PfdLinkBlock::serialOutput) serialOutput {};
    int32_t serialOutputLength = 0;
};
