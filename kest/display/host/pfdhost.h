// Runs the flight display's software inside the simulation: its clock, its window, and the simulation's end
// of the connection to it.
#pragma once

#include "kest/display/blocks/hsi.h"
#include "kest/display/host/application.h"
#include "kest/display/maintenance/bezel/knobuse.h"

#include <vector>

constexpr int32_t unitOfSetup = -1; // in baroUnits: the unit that was chosen on the maintenance pages

// What the pilot has set on the display, as snapshots keep it.
struct PilotSettingsRecord {
    int32_t valid = 0; // only a record with 1 is applied
    int32_t cdiSource = 0, bearing1Source = 0, bearing2Source = 0;
    float gps1Course = 0, gps2Course = 0, vhf1Course = 0, vhf2Course = 0;
    int32_t viewMode = 0, mapRange = 0;
    int32_t headingBug = 0;
    int32_t altitudeBug = 0; // feet
    int32_t vsiBug = 0; // feet a minute
    int32_t baroUnits = 0;
    float baroSetting = 0; // inches of mercury

    KnobUse knobs; // snapshots have no room for it
};

class PfdHost {
public:
    explicit PfdHost(TaskApplication& application = PfdApplication::Instance())
        : application(application)
    {
    }

    // These and the link's operations give 0 for success and 1 for failure.
    int Start(const char* dataFolder, const char* imageFolder);
    int Stop();
    int Reposition(HWND window); // the panel's window to draw in, or none; never waits
    bool IsRunning() const { return running; }
    static void Log(const char* text, int code);

    // From any thread. What is set is applied at one of the next ticks.
    PilotSettingsRecord GetPilotSettings() const;
    void SetPilotSettings(const PilotSettingsRecord& given);

    // The link. Until it is connected nothing is queued, sent or received. One thread queues, flushes and
    // receives; any thread may call SendListFrame with `now`, which sends past the queue.
    int OpenSocket();
    int Connect();
    int CloseSocket();
    bool IsConnected() const { return connected; }
    int QueueSerialFrame(int channel, const void* data, int length);
    int SendListFrame(int listType, int count, const void* data, int length, bool now);
    bool Flush(); // true when sending failed
    // One whole frame with its brackets, good until the next call; empty when none has come.
    std::span<const uint8_t> ReceiveFrame();

private:
    static DWORD ThreadEntry(void* host);
    DWORD ThreadMain();
    bool StartSoftware();
    void StopSoftware();
    void TickUntilStopped();
    int Tick(int count);

    bool CreateWindows();
    bool CreateDrawWindow();
    void FollowPanel();
    void DestroyWindows();

    void ExchangePilotSettings();
    void ReadPilotSettings(PilotSettingsRecord& settings);
    void ApplyPilotSettings(const PilotSettingsRecord& settings);
    static void ForgetPilotSettings();

    int ConnectFailed(const char* text);
    void QueueFrame(int type, int number, int headerSize, const void* data, int length);
    bool SendWhole(const uint8_t* bytes, int length);

    TaskApplication& application;
    std::string dataFolder, imageFolder;
    HANDLE stopEvent = nullptr, changeEvent = nullptr, thread = nullptr;
    DWORD startTime = 0;
    std::atomic<bool> running = false;

    struct Target {
        HWND window = nullptr;
        RECT area {};
    };
    HWND containerWindow = nullptr, drawWindow = nullptr;
    std::mutex targetLock;
    Target wanted; // under the lock
    Target target; // the host thread's own

    HsiClient hsi;
    mutable std::mutex settingsLock;
    PilotSettingsRecord settings; // under the lock, as the next
    bool isGiven = false; // the settings are still to be applied

    uintptr_t linkSocket = 0;
    bool socketReady = false;
    std::atomic<bool> connected = false;
    std::mutex sendLock;
    std::vector<uint8_t> sendQueue, received;
    std::span<const uint8_t> unread; // of what was received
    const char* lastFailure = nullptr;
    bool sendFailed = false;
};
