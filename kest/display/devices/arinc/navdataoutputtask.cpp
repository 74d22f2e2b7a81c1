#include "kest/display/devices/arinc/navdataoutputtask.h"

#include "kest/display/setup/systemsetup.h"
#include "kest/generic/include/toint32.h"

#include <utility>

NavDataOutputTask navDataOutputTask;

constexpr uint16_t statusReportCode = 981;

static bool IsVhf(int32_t source) { return source == SourceVhf1 || source == SourceVhf2; }

bool NavDataOutputTask::Init()
{
    gpsTable.Setup(record);
    attitudeTable.Setup(record);
    table = &attitudeTable;
    if (systemSetup.GetMake() == Make::piperPa46)
        table = &gpsTable;
    return OpenPorts() && OpenAll(gps1, gps2, engine, gps1Nav, gps2Nav, hsi, adahrs);
}

void NavDataOutputTask::Input()
{
    ports.Input();
    RefreshAll(gps1, gps2, engine, gps1Nav, gps2Nav, hsi, adahrs);
}

void NavDataOutputTask::Run()
{
    BeginCycle();
    ReportStatus();
    TakeSensors();
    TakeGroundSpeedAndTime();
    TakeSteering();

    SendFastGroups();
    SendGroupEvery(5, SlowGroup);
    SendGroupEvery(10, SlowerGroup);
    SendGroupEvery(50, SlowestGroup);
}

// Always this display's own unit, whichever the instruments show.
void NavDataOutputTask::TakeSensors()
{
    constexpr StatusValue9 none { 0, StatusNoData };
    const Adc1Data& air = adahrs.GetSectionB(OwnUnit);
    record.baroCorrectedAltitude = { air.baroCorrectedAltitude, air.baroCorrectedAltitudeStatus };
    record.pressureAltitude = { air.pressureAltitude, air.pressureAltitudeStatus };
    if (adahrs.IsSectionBFailed())
        record.baroCorrectedAltitude = record.pressureAltitude = none;

    const Ahrs1Data& attitude = adahrs.GetSectionA(OwnUnit);
    record.pitch = { attitude.pitch, attitude.pitchStatus };
    record.roll = { attitude.roll, attitude.rollStatus };
    record.heading = { attitude.heading, attitude.headingStatus };
    if (adahrs.IsSectionAFailed())
        record.pitch = record.roll = record.heading = none;

    record.outsideAirTemp = engine.GetAirTempRecord();
}

void NavDataOutputTask::TakeGroundSpeedAndTime()
{
    try {
        record.groundSpeed = { gps1.GetGroundSpeed(), StatusValid };
    } catch (const Bel::Client::Exception&) {
        record.groundSpeed.status = StatusNoData;
    }
    record.utc = FromEitherGps(&GPSPositionClient::GetRawUtcWord);
    record.date = FromEitherGps(&GPSPositionClient::GetRawDateWord);
}

uint32_t NavDataOutputTask::FromEitherGps(uint32_t (GPSPositionClient::*get)() const) const
{
    for (const GPSPositionClient* gps : { &gps1, &gps2 }) {
        try {
            return (gps->*get)();
        } catch (const Bel::Client::Exception&) {
        }
    }
    return noComputedDataSsm;
}

void NavDataOutputTask::TakeSteering()
{
    int32_t source = hsi.GetActiveSource();
    const GPSNavClient& navigator = source == SourceGps1 ? gps1Nav : gps2Nav;
    uint32_t steering = navigator.record.label121Word;
    bool steers = !navigator.IsStale() && (steering & normalSsm) == normalSsm;
    record.rollSteering = IsVhf(source) ? 0 : steers ? steering : noComputedDataSsm;

    const HsiData& selections = hsi.GetData();
    record.selectedCourse
        = selections.activeCourseStatus == StatusValid ? EncodeCourse(selections.activeCourse, source) : 0;
}

// An angle in bits 17 to 29, the kind of its source in bits 12 and 13, and SDI 1.
uint32_t NavDataOutputTask::EncodeCourse(float course, int32_t source)
{
    if (course == 360)
        course = 0;
    uint32_t upperHalf = course >= 180;
    uint32_t steps = uint32_t(ToInt32((upperHalf ? course - 180 : course) * (4096.0 / 180)));
    uint32_t kind = IsVhf(source) ? 2 : source == SourceGps1 || source == SourceGps2 ? 1 : 0;
    return normalSsm | upperHalf << 28 | (steps & 0xFFF) << 16 | kind << 11 | 0x102;
}

// Once a second the input and output hardware learns whether the transmitter is ours.
void NavDataOutputTask::ReportStatus()
{
    if (!std::exchange(hasReported, true))
        SendReport();
    if (++sinceReport < 1000 / std::max<int>(GetPeriod(), 1))
        return;
    sinceReport = 0;
    SendReport();
}

void NavDataOutputTask::SendReport()
{
    constexpr int hardware = DatabusDriver::GetOwnReceiveChannel();
    if (configured)
        ports.Send(statusReportCode, DatabusMessage::Request, hardware, { 1, valueByte, transmitter.number });
    else
        ports.Send(statusReportCode, DatabusMessage::Request, hardware, { 0 });
}
