#include "kest/models/weather/csxmradio.h"

#include "kest/blocks/app.h"
#include "kest/blocks/ios.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/shwmfd.h"
#include "kest/components/nav/airdata.h"
#include "kest/components/print.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/shareddata.h"
#include "kest/models/weather/xmproducts.h"

#include <openfile.h>
#include <programtext.h>
#include <utility>

enum Command { identify, power, service = 16, note, askStatus = 64, tune = 74 };
enum Reply : uint8_t {
    channelSet = 64,
    identity = 128,
    switchedOff,
    serviceSet = 144,
    noted,
    status = 192,
    tuned = 202
};

// Steps of the cycle that send no product, or begin a group of products.
enum CycleStep {
    radarStep = 8, // this and the next two have a file for storms
    refreshStep = 14,
    refreshWindsStep,
    restampMetarsStep,
    restampTafsStep,
    windsStep,
    lastStep = 32
};

// Seconds. A product gets this old only where the machine has slept, which the timers don't notice.
constexpr uint32_t oldest = 1800;

struct ProductKey {
    int step, id, subId;
    const char *key, *stormKey = nullptr;
};

constexpr ProductKey productKeys[] = {
    { 1, xmMetar, 1, "METARFILE" },
    { 2, xmMetar, 1, "METARFILE2" },
    { 3, xmTaf, 1, "TAFFILE" },
    { 4, xmTaf, 1, "TAFFILE2" },
    { 5, xmSigmet, 1, "SIGMETFILE" },
    { 6, xmAirmet, 1, "AIRMETFILE" },
    { 7, xmRestriction, 1, "TFRFILE" },
    { radarStep, xmRadar, 1, "RADARFILE", "RADARSTORMSFILE" },
    { 9, xmCoverage, 0, "COVERAGEFILE", "COVERAGESTORMSFILE" },
    { 10, xmPrecipitationType, 1, "PRECIPTYPEFILE", "PRECIPTYPESTORMSFILE" },
    { 11, xmStormTracking, 1, "STORMTRACKINGFILE" },
    { 12, xmStrikes, 1, "STRIKESFILE" },
    { 13, xmFreezingLevel, 1, "FREEZELEVELFILE" },
};

static std::string PathOf(const char* key)
{
    std::string path;
    if (key)
        GetOptionPath(OptionsDat, SharedData.GAPP->dataFolder, "XMRADIO", key, &path);
    return path;
}

void CSXMRADIO::ReadOptions()
{
    products.clear();
    for (const ProductKey& row : productKeys)
        products.push_back({ row.id, row.subId, row.step, PathOf(row.key), PathOf(row.stormKey) });
    for (int step = windsStep; step < lastStep; step++)
        products.push_back(
            { xmWinds, 1, step, PathOf(Printed("WINDSFILE%d", step - windsStep + 1).c_str()) });
}

void CSXMRADIO::PreRun()
{
    if (initRunning) {
        ReadOptions();
        for (FlightPlanList& plan : texts.plans)
            plan.Clear();
    }
    const IOSInterface& ios = *SharedData.GIOS;
    if (degraded < 0) {
        degraded = ios.GetMalfunctionIndex("DEGRADED_XM_SIGNAL");
        severelyDegraded = ios.GetMalfunctionIndex("SEVERELY_DEGRADED_XM_SIGNAL");
    }
    in.signalDegraded = ios.IsMalfunction(degraded);
    in.signalSeverelyDegraded = ios.IsMalfunction(severelyDegraded);

    const EnvOutput& env = *SharedData.GSENV;
    in.latitude = env.latitude;
    in.longitude = env.longitude;
    texts.altimeterInHg = env.seaLevelPressure * inchesPerPascal;
    texts.windSpeedKt = env.windSpeed;
    texts.windDirectionDeg = env.windDirection;
    texts.temperatureC = env.seaLevelTemperature;

    MfdLinkBlock& display = *SharedData.GSHWMFD;
    in.commandLength
        = std::clamp<int32_t>(std::exchange(display.weatherCommandsLength, 0), 0, in.commandBytes.size());
    std::copy_n(display.weatherCommands.begin(), in.commandLength, in.commandBytes.begin());
}

bool CSXMRADIO::Run(RtxMode mode, double dt)
{
    if (mode == RtxMode::Initialise)
        Init(float(dt));
    else if (mode == RtxMode::Step)
        Step();
    else
        products.clear();
    return true;
}

void CSXMRADIO::Init(float dt)
{
    chunkPulse.Init(dt, 0.3f, dt);
    statusTimer.Init(2, 0, dt); // seconds until it is due
    refreshTimer.Init(1500, 0, dt);
    restampTimer.Init(300, 0, dt);
    channelTimer.Init(5, 0, dt);
    offTimer.Init(5, 0, dt);
    for (Product& product : products) {
        product.file = Load(product.path, product.id);
        product.stormFile = Load(product.stormPath, product.id);
    }
    refreshedAt = XmTime::Now().seconds;
    powered = serviceEnabled = stormMode = false;
    cycleStep = 0;
}

std::string CSXMRADIO::Load(const std::string& path, int id)
{
    std::string file = ReadWholeFile(path).value_or("");
    if (IsTextProduct(id))
        file = ProgramText(file);
    if (!transmission.Fits(file, id)) {
        OutputDebugStringA(Printed("The weather product %s is too long to be sent\n", path.c_str()).c_str());
        return "";
    }
    RefreshProduct(file, id);
    return file;
}

void CSXMRADIO::Step()
{
    published.count = 0;
    statusTimer.Update(powered);
    refreshTimer.Update(serviceEnabled && powered);
    restampTimer.Update(serviceEnabled && powered);
    channelTimer.Update(IsTuned());
    if (offTimer.Update(!powered)) {
        SwitchOff();
        offTimer.Set(false);
    }

    if (in.commandLength > 0) {
        Obey();
    } else if (IsTuned() && channelTimer.atEnd) {
        RunCycle();
    } else if (powered && statusTimer.atEnd) {
        SendStatus();
        statusTimer.Set(false);
    }
}

void CSXMRADIO::Obey()
{
    static constexpr uint8_t versions[] = { 0, 0, 0, 12, 1, 2, 20, 6, 0, 0, 0, 0, 16, 3, 4, 20, 6, 7 };
    static constexpr uint8_t name[] = { 'T', 'O', 'R', 'V', 'A', 'N', 'E' }, zeros[4] = {};
    const int code = in.commandBytes[0];
    if (!powered && code != identify && code != power)
        return;
    switch (code) {
    case identify:
        powered = true;
        return AppendRecord(published, identity, { versions, name });
    case power:
        if (Payload(0) == 0)
            SwitchOff();
        return;
    case service:
        return SetService();
    case note:
        return AppendRecord(published, noted, { zeros });
    case askStatus:
        return SendStatus();
    case tune:
        return SetChannel();
    }
    printf("UNHANDLED XM COMMAND %d\n", code);
}

void CSXMRADIO::SwitchOff()
{
    const uint8_t reply[3] = {};
    AppendRecord(published, switchedOff, { reply });
    powered = false;
}

void CSXMRADIO::SendStatus()
{
    const uint8_t quality = in.signalSeverelyDegraded ? 1 : in.signalDegraded ? 2 : 3;
    const uint8_t reply[23] = { 1, 0, quality, 3, 1 };
    AppendRecord(published, status, { reply });
}

void CSXMRADIO::SetService()
{
    serviceEnabled = Payload(2) == 1;
    if (serviceEnabled)
        channelTimer.Set(false);
    statusTimer.Set(true);
    const uint8_t reply[] = { 1, 11, Payload(1), Payload(1), Payload(2) };
    AppendRecord(published, serviceSet, { reply });
}

void CSXMRADIO::SetChannel()
{
    AppendRecord(published, tuned);
    if (Payload(0) != 16)
        return;
    channel = Payload(1);
    const uint8_t reply[] = { channel < 233 || channel > 237, channel, channel };
    AppendRecord(published, channelSet, { reply }); // as displays expect it, though IsTuned takes more
}

void CSXMRADIO::RunCycle()
{
    if (stormMode != texts.HasStorms()) {
        stormMode = !stormMode;
        cycleStep = radarStep;
    }
    if (transmission.IsRunning()) {
        if (chunkPulse.Update(true)) {
            transmission.SendProductChunk(
                published, currentProductId, currentSubId, in.latitude, in.longitude);
            statusTimer.Set(false);
        }
        return;
    }

    const int step = cycleStep++;
    if (step == refreshStep && XmTime::Now().seconds - refreshedAt > oldest) {
        refreshTimer.Set(true);
        restampTimer.Set(true);
    }
    if (step == refreshStep && refreshTimer.atEnd) {
        Refresh({ xmSigmet, xmAirmet, xmRestriction, xmRadar, xmCoverage, xmPrecipitationType,
            xmStormTracking, xmStrikes, xmFreezingLevel });
    } else if (step == refreshWindsStep && refreshTimer.atEnd) {
        Refresh({ xmWinds });
        refreshTimer.Set(false);
        refreshedAt = XmTime::Now().seconds;
    } else if (step == restampMetarsStep && restampTimer.atEnd) {
        Refresh({ xmMetar });
    } else if (step == restampTafsStep && restampTimer.atEnd) {
        Refresh({ xmTaf });
        restampTimer.Set(false);
    } else if (step == lastStep) {
        cycleStep = 0;
    }

    const auto product = std::ranges::find(products, step, &Product::step);
    if (product == products.end())
        return;
    const bool hasVariant = step >= radarStep && step < radarStep + 3;
    const std::string& file = stormMode && hasVariant ? product->stormFile : product->file;
    if (file.empty())
        return;
    transmission.Begin(file, product->id);
    currentProductId = product->id;
    currentSubId = product->subId;
}

void CSXMRADIO::Refresh(std::initializer_list<int> ids)
{
    for (Product& product : products) {
        if (std::ranges::count(ids, product.id)) {
            RefreshProduct(product.file, product.id);
            RefreshProduct(product.stormFile, product.id);
        }
    }
}

void CSXMRADIO::Snap(SnapFields& fields)
{
    fields(published.count, published.data, powered, channel);
    published.count = std::clamp<int32_t>(published.count, 0, published.data.size());
}
