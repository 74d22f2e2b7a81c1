#include "kest/display/maintenance/recording/fdrtask.h"

#include <cstring>
#include <utility>

FdrTask fdrTask;

bool FdrTask::Init()
{
    bool hasLog = log.Open();
    return in.Open() && OpenAll(gps1Nav, gps2Nav, altimeter, pilot, hsi)
        && flashRequest.Open(recorderFlashRequestBlock) && hasLog;
}

void FdrTask::Input()
{
    in.Refresh();
    RefreshAll(gps1Nav, gps2Nav, altimeter, pilot, hsi);
}

void FdrTask::Append(FdrRecord::Type type, const auto&... parts)
{
    FdrRecord record { type };
    static_assert((0 + ... + sizeof parts) <= sizeof record.payload);
    [[maybe_unused]] uint8_t* next = record.payload;
    ((std::memcpy(next, &parts, sizeof parts), next += sizeof parts), ...);
    log.Append(&record, 1);
}

static float SelectedCourse(const HsiData& hsi)
{
    const float courses[] = { hsi.gps1Course, hsi.gps2Course, hsi.vhf1Course, hsi.vhf2Course };
    return hsi.cdiSource >= SourceGps1 && hsi.cdiSource <= SourceVhf2 ? courses[hsi.cdiSource] : 0;
}

static FdrHsiState HsiState(const HsiData& hsi)
{
    auto valid = [](auto... statuses) { return ((statuses == StatusValid) && ...); };
    int32_t gpsReserved = hsi.cdiSource == SourceGps1 ? hsi.gps1Reserved
        : hsi.cdiSource == SourceGps2                 ? hsi.gps2Reserved
                                                      : 0;
    return { .activeCourse = Low16(hsi.activeCourse * 100.0),
        .activeBearing = Low16(hsi.activeBearing * 100.0),
        .lateralDeviation = Low16(hsi.lateralDeviation * 1000),
        .verticalDeviation = Low16(hsi.verticalDeviation * 1000),
        .selectedCourse = Low16(SelectedCourse(hsi) * 100.0),
        .lateralKind = uint8_t(hsi.lateralKind),
        .verticalKind = uint8_t(hsi.verticalKind),
        .source = uint8_t(hsi.cdiSource),
        .gpsReserved = uint8_t(gpsReserved),
        .flags = uint8_t(valid(hsi.activeCourseStatus) | valid(hsi.activeBearingStatus) << 1
            | valid(hsi.lateralKindStatus, hsi.lateralDeviationStatus) << 2
            | valid(hsi.verticalKindStatus, hsi.verticalDeviationStatus) << 3 | (hsi.backCourse != 0) << 4) };
}

void FdrTask::Run()
{
    if (std::exchange(firstCycle, false))
        BeginRecording();
    if (PresentSettings() != lastSettings)
        RecordSettings();
    WatchDirector();

    const AdahrsData& sensors = in.adahrs.record;
    if (attitudeTimer.TickAndRestart())
        Append(FdrRecord::attitude, sensors.ahrsTelegram, sensors.ownRates);
    if (airDataTimer.TickAndRestart())
        Append(FdrRecord::airData, sensors.adcTelegram);
    if (navigationTimer.TickAndRestart()) {
        Append(FdrRecord::hsi, HsiState(hsi.record));
        Append(FdrRecord::navigation, Navigation());
        Append(FdrRecord::position, Position());
    }
    WriteWhenDue();
    flashRequest.record.sequence++;
}

void FdrTask::BeginRecording()
{
    uint32_t second = 1000 / GetPeriod();
    attitudeTimer.Set(second / 5); // download/sources.cpp counts on these rates
    airDataTimer.Set(second);
    navigationTimer.Set(4 * second);
    directorTimer.Set(second);
    writeTimer.Set(second);

    Append(FdrRecord::start);
    Append(FdrRecord::hobbs, int32_t { in.time.record.hobbsMinutes });
    RecordSettings();
    RecordDirector();
}

PilotSettings FdrTask::PresentSettings() const
{
    PilotSettings settings = pilot.record.settings;
    settings.reserved = 0;
    return settings;
}

void FdrTask::RecordSettings()
{
    const PilotSettings& set = lastSettings = PresentSettings();
    Append(FdrRecord::pilotSettings,
        FdrPilotSettings { set.baroSetting, Low16(set.altitudeBug + 2000.0), Low16(set.headingBug),
            Low16(set.vsiBug), Low16(set.minimums), uint8_t(set.viewMode), uint8_t(set.mapRangeIndex) });
}

void FdrTask::RecordDirector()
{
    lastDirector = FlightDirectorSummary::Of(in.flightDirector.record);
    Append(FdrRecord::flightDirector, lastDirector);
    directorTimer.Restart();
}

static bool IsShown(const FlightDirectorClient& director)
{
    try {
        return director.GetDisplayFlag();
    } catch (const Bel::Client::Exception&) {
        return false;
    }
}

// Every change of its modes, and its commands once a second while they are shown.
void FdrTask::WatchDirector()
{
    auto present = FlightDirectorSummary::Of(in.flightDirector.record);
    bool isDue = directorTimer.Tick() && IsShown(in.flightDirector);
    if (isDue || present.annunciators != lastDirector.annunciators || present.flags != lastDirector.flags)
        RecordDirector();
}

static int16_t Rounded(double degrees) { return Low16(std::floor(degrees + 0.5)); }

static FdrNavigation NavigationBy(const GPSNavClient& gps)
{
    constexpr int32_t fliesDesiredTrack = 1 << 1;
    bool onCourse = gps.TestFmsAnnunciation(fliesDesiredTrack);
    FdrNavigation navigation { .distance = Low16(gps.GetDistance() * 10),
        .degrees = Rounded(onCourse ? gps.GetDesiredTrack() : gps.GetBearing()),
        .ete = Low16(gps.GetEte()),
        .direction = onCourse ? FdrNavigation::isCourse : FdrNavigation::isBearing };
    std::memcpy(navigation.waypoint, gps.GetNextWaypointId(), sizeof gps.record.waypoint);
    return navigation;
}

static FdrNavigation NavigationBy(const VHFNavClient& vhf)
{
    bool onCourse = vhf.GetFlags().localizer == 1;
    return { .degrees = Rounded(onCourse ? vhf.GetCourse() : vhf.GetBearing()),
        .frequency = Low16(vhf.GetFrequency() * 100),
        .direction = onCourse ? FdrNavigation::isCourse : FdrNavigation::isBearing };
}

FdrNavigation FdrTask::Navigation() const
{
    try {
        switch (hsi.GetActiveSource()) {
        case SourceGps1:
            return NavigationBy(gps1Nav);
        case SourceGps2:
            return NavigationBy(gps2Nav);
        case SourceVhf1:
            return NavigationBy(in.vhf1);
        case SourceVhf2:
            return NavigationBy(in.vhf2);
        }
    } catch (const Bel::Client::Exception&) {
    }
    return {};
}

FdrPosition FdrTask::Position() const
{
    for (const GPSPositionClient* gps : { &in.gps1, &in.gps2 }) {
        try {
            return { GetCycle() * GetPeriod(), float(gps->GetLongitude()), float(gps->GetLatitude()),
                gps->GetDate(), gps->GetTime(), Low16(gps->GetGroundSpeed()) };
        } catch (const Bel::Client::Exception&) {
            continue;
        }
    }
    return {};
}

// A log that can't be written must not keep the flash from other tasks: it is tried again in a second.
void FdrTask::WriteWhenDue()
{
    if (!writeTimer.Tick())
        return;
    bool isOver = log.IsEmpty() || (in.flashManager.IsOwner(FlashRecorder) && log.Flush() == 0);
    flashRequest.record.writeRequest = !isOver;
    if (isOver)
        writeTimer.Restart();
}
