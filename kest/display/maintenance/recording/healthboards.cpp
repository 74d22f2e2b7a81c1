// The health server's traffic on the data bus: with the display's three boards, and with the other tasks.
#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/serialchannelsetup.h"
#include "kest/display/maintenance/boardmessages.h"
#include "kest/display/maintenance/recording/eventcodes.h"
#include "kest/display/maintenance/recording/healthserver.h"

#include <cstdio>
#include <utility>

namespace {

// The bit of a board's status word for each of its events, in the order of the codes that follow its silence.
constexpr uint8_t hxbBits[] = { 25, 24, 17, 16, 27, 26, 29, 28, 31, 30, 18, 19, 20 };
constexpr uint8_t bnrwBits[] = { 25, 24, 19, 18, 31, 30, 17, 16, 27, 26, 29, 28, 20, 21, 22 };
constexpr uint8_t dlntBits[] = { 24, 25, 26, 28 };

struct BoardKind {
    int channel;
    UnitContacts::Processor processor;
    int silent;
    std::span<const uint8_t> statusBits;
    int valueCount;
    SysInfoRecord::Type valuesSnapshot;
};

constexpr BoardKind boardKinds[] = {
    { Board::hxbChannel, UnitContacts::Processor::hxb912, EventCode::hxbSilent, hxbBits, Board::hxbValues,
        SysInfoRecord::hxbValues },
    { Board::bnrwChannel, UnitContacts::Processor::bnrw912, EventCode::bnrwSilent, bnrwBits,
        Board::bnrwValues, SysInfoRecord::bnrwValues },
    { Board::dlntChannel, UnitContacts::Processor::dlnt912, EventCode::dlntSilent, dlntBits,
        Board::dlntValues, SysInfoRecord::dlntValues },
};

}

IdentityText HealthServer::VersionOf(Processor processor) const
{
    IdentityText text { "----------" };
    int64_t version = versions[int(processor)];
    if (version != noVersion)
        snprintf(text.data(), text.size(), processor == Processor::bnrw386 ? "0x%04X" : "0x%08X",
            uint32_t(version));
    return text;
}

// The serial channels can't be set before the DLNT board is up, so that one is asked in every cycle.
void HealthServer::RequestVersions()
{
    auto isKnown = [&](Processor processor) { return versions[int(processor)] != noVersion; };
    auto ask = [&](Processor processor, uint16_t request, int channel) {
        if (!isKnown(processor))
            ports.Send(request, DatabusMessage::Request, channel, {});
    };
    if (runCount % CyclesPerSecond() == 0) {
        ask(Processor::bnrw912, Board::versionRequest, Board::bnrwChannel);
        ask(Processor::bnrw386, Board::secondVersionRequest, Board::bnrwChannel);
        ask(Processor::hxb912, Board::versionRequest, Board::hxbChannel);
    }
    ask(Processor::dlnt912, Board::versionRequest, Board::dlntChannel);
    if (isKnown(Processor::dlnt912) && !std::exchange(serialChannelsSet, true)) {
        int port = ports.GetTransmitPort();
        SerialChannelSetup(DatabusDriver::Instance(), port).Send();
    }
}

void HealthServer::TakeMessages()
{
    for (DatabusMessage message; ports.Read(message);) {
        const BoardKind* sender = std::ranges::find(boardKinds, message.channel, &BoardKind::channel);
        if (message.kind == DatabusMessage::Loopback)
            TakeCommand(message);
        else if (sender != std::end(boardKinds))
            TakeBoardMessage(int(sender - boardKinds), message);
    }
}

void HealthServer::TakeCommand(const DatabusMessage& message)
{
    switch (message.code) {
    case HealthCommand::stopEngineChecks:
        engineTimer.Stop();
        fuelTimer.Stop();
        break;
    case HealthCommand::stopSensorChecks:
        checkAdahrsBits = false;
        break;
    case HealthCommand::logEvent:
        LogEvent(NumberAt<int32_t>(message, 0));
        break;
    }
}

void HealthServer::TakeBoardMessage(int board, const DatabusMessage& message)
{
    const BoardKind& kind = boardKinds[board];
    BoardState& state = boards[board];
    auto word = NumberAt<uint32_t>(message, 4);
    switch (message.code) {
    case Board::version:
        versions[int(kind.processor)] = word;
        break;
    case Board::secondVersion:
        if (kind.channel == Board::bnrwChannel)
            versions[int(Processor::bnrw386)] = word;
        break;
    case Board::statusWord:
        SetEvent(kind.silent, false);
        state.silence.Restart();
        for (int code = kind.silent; uint8_t bit : kind.statusBits)
            SetEvent(++code, word >> bit & 1);
        break;
    case Board::linkStatus:
        TakeLinkStatus(message);
        break;
    case Board::sensedValue:
        auto table = std::span(state.sensedValues).first(kind.valueCount);
        if (TakeSensedValue(table, message)) {
            LogSysInfo(kind.valuesSnapshot, table.data(), table.size_bytes());
            state.snapshot = Snapshot::idle;
        }
        break;
    }
}

void HealthServer::TakeLinkStatus(const DatabusMessage& message)
{
    const uint8_t* bytes = message.data;
    const bool faults[] = { bool(bytes[0] & 1 << 3), bool(bytes[0] & 1 << 2), bool(bytes[1]), bool(bytes[2]),
        bool(bytes[3]) };
    bool logged = false;
    for (int code = EventCode::firstLinkStatus; bool fault : faults)
        logged |= SetEvent(code++, fault);
    if (logged)
        LogSysInfo(SysInfoRecord::linkStatus, bytes, 10);
}

void HealthServer::CheckSilentBoards()
{
    for (int board = 0; board < boardCount; board++) {
        if (boards[board].silence.Tick())
            SetEvent(boardKinds[board].silent, true);
    }
}

// Any power supply may be behind a fault, so all boards are asked for their sensed voltages. After the DLNT
// board's last event, only that board is.
void HealthServer::WantSensedValuesAfter(int code)
{
    constexpr int lastOfDlnt = EventCode::firstLinkStatus - 1;
    bool ofAll = (code >= EventCode::directorTimedOut && code <= EventCode::rightFuelStale)
        || (code >= EventCode::hxbSilent && code < lastOfDlnt);
    for (int board = 0; board < boardCount; board++) {
        if (ofAll || (code == lastOfDlnt && boardKinds[board].channel == Board::dlntChannel))
            boards[board].snapshot = Snapshot::wanted;
    }
}

void HealthServer::RequestSensedValues()
{
    for (int board = 0; board < boardCount; board++) {
        if (boards[board].snapshot != Snapshot::wanted)
            continue;
        for (uint8_t index = 0; index < boardKinds[board].valueCount; index++)
            ports.Send(
                Board::sensedValueRequest, DatabusMessage::Request, boardKinds[board].channel, { index });
        boards[board].snapshot = Snapshot::requested;
    }
}
