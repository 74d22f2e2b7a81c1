#include "kest/display/devices/companion/companionpfdtask.h"

#include "kest/display/setup/systemsetup.h"
#include "kest/generic/include/toint32.h"

#include <cstring>
#include <utility>

CompanionPfdTask companionPfdTask;

namespace {

using State = HsiStateData;

constexpr int channel = DatabusDriver::GetSideStatus(2);

// Milliseconds.
constexpr int linkTimeout = 1000, heartbeatPeriod = 500, shellQuiet = 380, discreteTimeout = 1000;
constexpr int syncPeriod = 5000;

// A run of the record's bytes that travels in one message, and the block whose task applies it.
enum Owner { Hsi, Altimeter, Vsi };
struct Piece {
    size_t first, end;
    size_t numberAt;
    Owner owner;
    bool (*differs)(const State&, const State&);
};

// In the order of their codes.
constexpr Piece pieces[] = {
    { offsetof(State, course), offsetof(State, minimums), offsetof(State, courseSequence), Hsi,
        [](const State& a, const State& b) {
            return a.course != b.course || a.cdiSource != b.cdiSource || a.courseValid != b.courseValid;
        } },
    { offsetof(State, headingBug), offsetof(State, altitudeBug), offsetof(State, headingBugSequence), Hsi,
        [](const State& a, const State& b) { return a.headingBug != b.headingBug; } },
    { offsetof(State, altitudeBug), offsetof(State, vsiBug), offsetof(State, altitudeBugSequence), Altimeter,
        [](const State& a, const State& b) { return a.altitudeBug != b.altitudeBug; } },
    { offsetof(State, vsiBug), offsetof(State, course), offsetof(State, vsiBugSequence), Vsi,
        [](const State& a, const State& b) { return a.vsiBug != b.vsiBug; } },
    { offsetof(State, minimums), offsetof(State, baroSetting), offsetof(State, minimumsSequence), Altimeter,
        [](const State& a, const State& b) { return a.minimums != b.minimums; } },
    { offsetof(State, baroSetting), offsetof(State, attitude), offsetof(State, baroSettingSequence),
        Altimeter, [](const State& a, const State& b) { return a.baroSetting != b.baroSetting; } },
};
constexpr uint32_t allPieces = BitMask::Bit(std::size(pieces)) - 1;
constexpr size_t linkStatusSize = 6; // the bits and their number

uint8_t* At(State& record, size_t offset) { return reinterpret_cast<uint8_t*>(&record) + offset; }
const uint8_t* At(const State& record, size_t offset)
{
    return reinterpret_cast<const uint8_t*>(&record) + offset;
}

void Store(State& record, const Piece& piece, const uint8_t* data)
{
    std::memcpy(At(record, piece.first), data, piece.end - piece.first);
}

bool IsInstalled() { return systemSetup.GetCopilotPfd() != optionOff; }

// True at 0; otherwise counts down by one.
bool HasRunOut(int& countdown)
{
    if (countdown == 0)
        return true;
    countdown--;
    return false;
}

}

bool CompanionPfdTask::Init()
{
    bool loaded = systemSetup.Load(); // some options follow from the chassis, which the bus has now told
    onCopilotChassis = DatabusDriver::Instance().IsCopilotChassis();
    isOpen = false;
    return !IsInstalled() || (Open() && loaded);
}

// The maintenance pages may have installed the other display.
void CompanionPfdTask::Restart()
{
    if (IsInstalled() && !isOpen)
        Open();
}

bool CompanionPfdTask::Open()
{
    isOpen = true;
    outgoing.destination = channel;
    constexpr int tripCount = 50, limit = 4; // updates
    monitors.fill(ComparisonMonitor(tripCount, limit));
    return OpenPorts() && OpenAll(hsi, altimeter, flightDirector, adahrs, vsi)
        && block.Open("PFD_COMPANIONPFD_DATA");
}

bool CompanionPfdTask::OpenPorts()
{
    using namespace CompanionCode;
    constexpr uint16_t codes[] = { resendRequest, course, headingBug, altitudeBug, vsiBug, minimums,
        baroSetting, heartbeat, linkStatus };
    if (!ports.OpenReceive(codes, { channel }) || !ports.OpenTransmit())
        return false;
    if (!onCopilotChassis)
        return true;
    ports.AlsoReceive(otherDisplayDiscrete, DatabusDriver::GetOwnArincChannel());
    return shellPort.OpenReceive(
        { BusCode::bezelKey, BusCode::bezelKnob }, { DatabusDriver::GetOwnReceiveChannel() });
}

int CompanionPfdTask::Cycles(int milliseconds) const { return milliseconds / std::max<int>(GetPeriod(), 1); }

void CompanionPfdTask::Input()
{
    if (!IsInstalled())
        return;
    ports.Input();
    shellPort.Input();
    RefreshAll(hsi, altimeter, adahrs, vsi);
    if (systemSetup.GetAutopilotType() != AutopilotType::none)
        flightDirector.Refresh();
}

void CompanionPfdTask::Output()
{
    if (!IsInstalled())
        return;
    ports.Output();
    shellPort.Output();
    received.sequence++;
    block.Write();
}

void CompanionPfdTask::Run()
{
    if (!IsInstalled() || !HasRunOut(startUpDelay))
        return;

    received.linkStatus = 0;
    TakeShellMessages();
    for (DatabusMessage message; ports.Read(message);)
        TakeMessage(message);
    if (piecesReceived == allPieces)
        waitingForSync = false;
    RunTimers();

    Gather();
    if (std::exchange(firstCycle, false))
        agreed = current;
    SendChangedPieces();

    CompareAirData();
    CompareAttitude();
    SendLinkStatus();
    SendHeartbeat();
    if (onCopilotChassis)
        RequestSync();
}

void CompanionPfdTask::TakeShellMessages()
{
    for (DatabusMessage message; shellPort.Read(message);) {
        countdowns.shell = Cycles(shellQuiet);
        shellActive |= waitingForSync;
    }
}

void CompanionPfdTask::TakeMessage(const DatabusMessage& message)
{
    switch (message.code) {
    case CompanionCode::resendRequest:
        resendPending = true;
        break;
    case CompanionCode::heartbeat:
        SendCode(CompanionCode::heartbeatAnswer);
        countdowns.link = Cycles(linkTimeout);
        break;
    case CompanionCode::linkStatus:
        std::memcpy(At(received, offsetof(State, otherLinkStatus)), message.data, linkStatusSize);
        break;
    case CompanionCode::otherDisplayDiscrete:
        received.otherDisplayDiscrete = !(message.data[4] & 1);
        countdowns.discrete = Cycles(discreteTimeout);
        break;
    default:
        TakePiece(message.code - CompanionCode::course, message.data);
    }
}

void CompanionPfdTask::TakePiece(int number, const uint8_t* data)
{
    if (shellActive || number < 0 || number >= pieceCount)
        return;
    Store(received, pieces[number], data);
    Store(agreed, pieces[number], data);
    piecesReceived |= BitMask::Bit(number);
}

void CompanionPfdTask::RunTimers()
{
    received.linkLost = HasRunOut(countdowns.link);
    if (received.linkLost) {
        received.linkStatus |= CompanionAlarmWord::LinkLost;
        for (ComparisonMonitor& monitor : monitors)
            monitor.Reset();
    }
    if (HasRunOut(countdowns.shell) && std::exchange(shellActive, false) && waitingForSync)
        syncRequested = true;
    if (HasRunOut(countdowns.discrete))
        received.otherDisplayDiscrete = 0;
}

// What can't be read stays as it was.
void CompanionPfdTask::Gather()
{
    current.altitudeBug = ToInt32(altimeter.record.altitudeBug);
    current.vsiBug = int16_t(ToInt32(vsi.record.vsiBug));
    current.minimums = altimeter.record.minimums;
    current.baroSettingStatus = altimeter.record.baroSettingStatus;
    GatherCourse();
    try {
        current.headingBug = uint16_t(hsi.GetHeadingBug());
    } catch (const Bel::Client::Exception&) {
    }
    try {
        current.baroSetting = float(altimeter.GetBaroSetting());
    } catch (const Bel::Client::Exception&) {
    }
}

void CompanionPfdTask::GatherCourse()
{
    current.cdiSource = uint8_t(hsi.GetActiveSource());
    current.courseValid = true;
    try {
        switch (hsi.GetActiveSource()) {
        case SourceGps1:
            current.course = hsi.GetGps1Course();
            break;
        case SourceGps2:
            current.course = hsi.GetGps2Course();
            break;
        case SourceVhf1:
            current.course = hsi.GetVhf1Course();
            break;
        case SourceVhf2:
            current.course = hsi.GetVhf2Course();
            break;
        case SourceTacan:
            current.course = hsi.GetData().activeCourse;
            current.courseValid = hsi.GetData().activeCourseStatus == StatusValid;
            break;
        }
    } catch (const Bel::Client::Exception&) {
        current.courseValid = false;
    }
}

void CompanionPfdTask::SendChangedPieces()
{
    for (int number = 0; number < pieceCount; number++) {
        const Piece& piece = pieces[number];
        if (!IsAcknowledged(number) || !(resendPending || piece.differs(agreed, current)))
            continue;
        std::memcpy(At(current, piece.numberAt), &nextNumbers[number], sizeof(uint16_t));
        nextNumbers[number]++;
        std::memcpy(outgoing.data, At(current, piece.first), outgoing.length);
        Store(agreed, piece, outgoing.data);
        SendCode(CompanionCode::course + number);
    }
    resendPending = false;
}

// Until the piece's owner has taken over what the other display sent, our old value would look like a change
// and undo the new one there.
bool CompanionPfdTask::IsAcknowledged(int number) const
{
    const Piece& piece = pieces[number];
    const State& echoed = piece.owner == Hsi ? hsi.record.companion
        : piece.owner == Altimeter           ? altimeter.record.companion
                                             : vsi.record.companion;
    return std::memcmp(At(echoed, piece.numberAt), At(received, piece.numberAt), sizeof(uint16_t)) == 0;
}

void CompanionPfdTask::CompareAttitude()
{
    comparison.CompareAttitude(
        adahrs.GetSectionA(OwnUnit), adahrs.GetSectionA(OtherUnit), GetCycle() * GetPeriod());
}

void CompanionPfdTask::CompareAirData()
{
    comparison.CompareAirData(
        adahrs.GetSectionB(OwnUnit), adahrs.GetSectionB(OtherUnit), GetCycle() * GetPeriod());
}

void CompanionPfdTask::SendLinkStatus()
{
    for (int number = 0; number < int(monitors.size()); number++) {
        monitors[number].Update(comparison.GetMiscompares() & BitMask::Bit(number));
        if (monitors[number].IsAlarm())
            received.linkStatus |= BitMask::Bit(number);
    }
    received.linkStatusSequence++;
    std::memcpy(outgoing.data, At(received, offsetof(State, linkStatus)), linkStatusSize);
    SendCode(CompanionCode::linkStatus);
}

void CompanionPfdTask::SendHeartbeat()
{
    if (!HasRunOut(countdowns.heartbeat))
        return;
    countdowns.heartbeat = Cycles(heartbeatPeriod);
    SendCode(CompanionCode::heartbeat);
}

void CompanionPfdTask::RequestSync()
{
    bool linkIsBack = std::exchange(linkWasLost, bool(received.linkLost)) && !received.linkLost;
    if (HasRunOut(countdowns.sync) || linkIsBack)
        syncRequested = true;
    if (!syncRequested || countdowns.shell != 0)
        return;

    SendCode(CompanionCode::resendRequest);
    syncRequested = false;
    countdowns.sync = Cycles(syncPeriod);
    waitingForSync = true;
    piecesReceived = 0;
}

void CompanionPfdTask::Send()
{
    if (!ports.IsTransmitFull())
        ports.Send(outgoing);
}

void CompanionPfdTask::SendCode(uint16_t code)
{
    outgoing.code = code;
    Send();
}
