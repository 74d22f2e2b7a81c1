#include "kest/links/mfd/cshwmfd.h"

#include "kest/blocks/app.h"
#include "kest/blocks/ios.h"
#include "kest/blocks/shwpfd.h"
#include "kest/blocks/sxmradio.h"
#include "kest/links/mfd/reaperlibrary.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/core/snaprecords.h"

#include <utility>

constexpr const char* portNames[] = { "ARINC429RX1", "ARINC429RX2", "ARINC429RX3", "ARINC429Tx4",
    "ARINC453I2", "ARCTTL1", "COM1", "COM2", "COM3", "COM4" }; // as the display calls them

// The display's programs, which a trainer that was killed may have left running.
constexpr char companions[]
    = "kr7300.exe;kr7300map.exe;kr7300wx.exe;kr7300eng.exe;kr7300tfc.exe;kr7300nav.exe;"
      "kr7300io.exe;kr7300log.exe;kr7300db.exe;kr7300cfg.exe";

void MfdLinkInputs::Bytes::Take(std::span<const uint8_t> source, int32_t count)
{
    length = std::clamp<int32_t>(count, 0, std::min(source.size(), data.size()));
    std::copy_n(source.begin(), length, data.begin());
}

CSHWMFD::CSHWMFD(const char* name, CIO_MFD& channel)
    : CSnapModule(name)
    , channel(channel)
{
    ports.fill(-1);
}

void CSHWMFD::PreRun()
{
    std::lock_guard guard(mutex);
    if (*SharedData.GRTX)
        ReadOptions();
    inputs.reposition = SharedData.GIOS->reposition;
    inputs.viewScale = 1;
    // Both stand for one frame only, so every byte goes out once.
    inputs.serialOutput.Take(SharedData.GSHWPFD->serialOutput, SharedData.GSHWPFD->serialOutputLength);
    inputs.weather.Take(SharedData.GSXMRADIO->data, SharedData.GSXMRADIO->count);
    inputs.engine[0] = 8; // the aircraft's type, as the display expects it; no sensors give the rest
    for (GpsFeed& gps : inputs.gps)
        gps.Fill();
}

// The display software finds its own parts on the search path.
static void AddToSearchPath(const std::string& folder)
{
    std::string path(32768, '\0');
    const size_t length = GetEnvironmentVariableA("PATH", path.data(), DWORD(path.size()));
    if (length + 1 + folder.size() >= path.size() || path.find(folder) != path.npos)
        return;
    SetEnvironmentVariableA("PATH", (path.substr(0, length) + ";" + folder).c_str());
}

void CSHWMFD::ReadOptions()
{
    const std::string& folder = SharedData.GAPP->appFolder;
    int disabled = 0;
    OptionsDat.GetIntDef("KR7300", "DISABLE", &disabled, 0);
    inputs.disabled = disabled != 0;
    GetOptionPath(OptionsDat, folder, "KR7300", "SYSTEM_PATH", &inputs.systemFolder);
    GetOptionPath(OptionsDat, folder, "KR7300", "DATA_PATH", &inputs.dataFolder);
    GetOptionPath(OptionsDat, folder, "KR7300", "PERSIST_PATH", &inputs.persistFolder);
    AddToSearchPath(folder);
}

bool CSHWMFD::Run(RtxMode mode, double dt)
{
    if (mode == RtxMode::Initialise)
        Start(dt);
    if (mode == RtxMode::Step)
        Step();
    if (mode == RtxMode::Shutdown)
        Stop();
    CopyOutputs();
    return true;
}

bool CSHWMFD::Start(double dt)
{
    if (ReaperLibrary reaper; reaper.Load("reaper.dll"))
        reaper.Reaper(companions);
    if (inputs.disabled || std::exchange(started, true))
        return true;
    for (int port = 0; port < portCount; port++)
        ports[port] = display.PortOpen(portNames[port]);
    display.Init(inputs.systemFolder.c_str(), inputs.dataFolder.c_str(), inputs.persistFolder.c_str());
    worker.Start(dt, [this] { SendTrafficWords(); });

    constexpr int startingTime = 5000, look = 50; // ms
    auto isUp = [&] { return std::ranges::all_of(ports, [&](int port) { return CheckPort(port); }); };
    for (int waited = 0; waited < startingTime && !isUp(); waited += look)
        Sleep(look);
    return true;
}

bool CSHWMFD::Step()
{
    if (!started)
        return true;
    // A window handle from a snapshot may belong to any window of this run. The bezel writes the true one
    // later in the frame.
    if (!std::exchange(isRestored, false))
        window = channel.displayWindow;
    display.ModifyView(window);
    channel.displayScale = inputs.viewScale;
    PostKeys();

    SendEngineLines();
    SendSerialOutput();
    SendGpsWords(0);
    SendGpsWords(1);
    ReadControlDiscretes();
    ReadTransmitWords();
    SendRadarPackets();
    ExchangeWeatherFrames();
    ReceiveCom3();
    CountDownReposition();
    return true;
}

bool CSHWMFD::Stop()
{
    if (std::exchange(started, false)) {
        worker.Stop();
        display.Close();
    }
    for (Port port : { rx1, rx2, rx3, ttl1, com1, com2, com3, com4, radar, tx4 })
        display.PortClose(std::exchange(ports[port], -1));
    return true;
}

bool CSHWMFD::CheckPort(int port)
{
    constexpr int connected = 1, broken = -1;
    const int status = display.PortStatus(port);
    if (status != broken)
        return status == connected;
    display.PortDisconnect(port);
    return display.PortStatus(port) == connected;
}

void CSHWMFD::PostKeys()
{
    auto press = [&](bool now, bool before, WPARAM key) {
        if (now != before)
            display.PostMessageA(now ? WM_KEYDOWN : WM_KEYUP, key, 0);
    };
    auto turn = [&](int32_t now, int32_t before, WPARAM left, WPARAM right) {
        if (now == before || now == 0)
            return;
        for (UINT message : { WM_KEYDOWN, WM_KEYUP })
            display.PostMessageA(message, now < 0 ? left : right, 0);
    };
    constexpr WPARAM brightKey = 219, dimKey = 221;
    for (size_t i = 0; i < channel.keys.size(); i++)
        press(channel.keys[i], previous.keys[i], '1' + i);
    turn(channel.leftKnob, previous.leftKnob, 'X', 'D');
    press(channel.leftKnobPushed, previous.leftKnobPushed, 'C');
    turn(channel.rightKnob, previous.rightKnob, VK_DOWN, VK_UP);
    press(channel.rightKnobPushed, previous.rightKnobPushed, VK_RIGHT);
    press(channel.bright, previous.bright, brightKey);
    press(channel.dim, previous.dim, dimKey);
    previous = channel;
}

void CSHWMFD::CountDownReposition()
{
    if (inputs.reposition)
        repositionCountdown = 50; // frames
    if (repositionCountdown > 0 && --repositionCountdown == 0)
        display.Reposition();
}

void CSHWMFD::CopyOutputs()
{
    published.keys = channel.keys;
    published.leftKnob = channel.leftKnob;
    published.leftKnobPushed = channel.leftKnobPushed;
    published.rightKnob = channel.rightKnob;
    published.rightKnobPushed = channel.rightKnobPushed;
    published.bright = channel.bright;
    published.dim = channel.dim;
}

int KR7300::Snap(SnapFields& fields)
{
    fields(state);
    return 1;
}

void CSHWMFD::Snap(SnapFields& fields)
{
    MfdLinkBlock& p = published;
    fields(p.bright, p.dim);
    for (size_t row = 0; row < 5; row++)
        fields(p.keys[row], p.keys[row + 5]);
    fields(p.leftKnobPushed, p.rightKnobPushed, p.discreteA, p.discreteB, p.leftKnob, p.rightKnob);
    fields(p.com3Length, p.weatherCommandsLength, p.arincValue, p.arincSecond, p.arincFirst);
    fields(p.com3Data, p.weatherCommands);
    display.Snap(fields);
    p.com3Length = std::clamp<int32_t>(p.com3Length, 0, p.com3Data.size());
    p.weatherCommandsLength = std::clamp<int32_t>(p.weatherCommandsLength, 0, p.weatherCommands.size());
    isRestored |= fields.Reading();
}
