#include "kest/display/maintenance/calibration/accelcalcontroller.h"

#include "kest/display/maintenance/calibration/acknowledgement.h"
#include "kest/display/maintenance/setuptask.h"

#include <cmath>
#include <utility>

AccelCalController accelCalController;

constexpr uint8_t readBlockCommand = 42, restartCommand = 51;
constexpr uint8_t matrixBlock = 1, offsetBlock = 2;
constexpr int matrixValues = 9, offsetValues = 3;
constexpr uint8_t matrixBlockSize = 64; // with its checksum, name and date
constexpr float answerTime = 5, matrixTime = 10, restartTime = 20; // seconds
constexpr float warmUpTime = 600; // seconds since the display was switched on

constexpr std::string_view identityName = "DefaultfromPFD ";

static TelegramDecoder& decoder = TelegramDecoder::Instance();

void AccelCalController::WriteBlock(uint8_t type, std::string_view name, std::span<const float> values)
{
    earlierAnswers = decoder.CountArrivals(TelegramAck);
    setupPorts.SendConfigBlock(InertialUnit, { type, name, "\\??", values }); // the odd date is intended
}

void AccelCalController::SendRestart(SensorPart part)
{
    setupPorts.SendTelegram(part, restartCommand, nullptr, 0);
}

bool AccelCalController::IsNotOnBench()
{
    const AdahrsClient& sensors = setupTask.adahrsClient;
    return !sensors.IsStale() && sensors.GetSectionA(OwnUnit).headingStatus == StatusValid;
}

void AccelCalController::Reset()
{
    Enter(idle);
    countdown = minimumCountdown;
    startPending = true;
}

void AccelCalController::Start()
{
    bool isRefused = IsNotOnBench();
    countdown = isRefused ? 0 : std::max(warmUpTime - setupTask.timeClient.GetSeconds(), minimumCountdown);
    Enter(isRefused ? refused : warmingUp);
}

void AccelCalController::Enter(State next, float seconds)
{
    state = next;
    timer = seconds;
}

void AccelCalController::Step()
{
    if (std::exchange(startPending, false))
        setupPorts.AnnounceCalibration();

    switch (state) {
    case warmingUp:
        if ((countdown -= setupTask.GetTick()) <= 0)
            Enter(askingForMatrix);
        break;
    case askingForMatrix: {
        constexpr uint8_t request[] = { matrixBlock, matrixBlockSize, 0, 0 };
        earlierAnswers = decoder.CountArrivals(TelegramConfigBlock);
        setupPorts.SendTelegram(InertialUnit, readBlockCommand, request, sizeof request);
        Enter(awaitingMatrix, matrixTime);
        break;
    }
    case awaitingMatrix:
        if (HasWaited())
            ReplaceMatrix();
        break;
    case writingIdentity:
        if (IsAcknowledged(matrixValues)) {
            WriteBlock(offsetBlock, "Accel PFD Nulld", std::array<float, offsetValues> {});
            Enter(nullingOffsets, answerTime);
        }
        break;
    case nullingOffsets:
        if (IsAcknowledged(offsetValues)) {
            SendRestart(AttitudeProcessor);
            Enter(restartingToMeasure, restartTime);
        }
        break;
    case restartingToMeasure:
        if (HasWaited())
            WriteMeasuredOffsets();
        break;
    case writingOffsets:
        if (IsAcknowledged(offsetValues)) {
            WriteBlock(matrixBlock, "RestoredfromPFD", savedMatrix);
            Enter(restoringMatrix, answerTime);
        }
        break;
    case restoringMatrix:
        if (IsAcknowledged(matrixValues)) {
            owesMatrix = false;
            SendRestart(AttitudeProcessor);
            Enter(restartingAtEnd, restartTime);
        }
        break;
    case restartingAtEnd:
        if (HasWaited())
            Enter(done);
        break;
    case idle:
    case done:
    case refused:
    case failed:
        break;
    }
}

bool AccelCalController::HasWaited() { return (timer -= setupTask.GetTick()) <= 0; }

// Blocks carry no sequence number: the next answer with their length counts. Without one the procedure fails.
bool AccelCalController::IsAcknowledged(int valueCount)
{
    constexpr uint8_t stored = 3;
    auto answer = Acknowledgement::Last();
    bool isNew = decoder.CountArrivals(TelegramAck) != earlierAnswers;
    if (isNew && answer.part == InertialUnit && answer.id == TelegramConfigBlock && answer.result == stored
        && answer.length == ConfigBlock::TelegramLength(valueCount))
        return true;
    if ((timer -= setupTask.GetTick()) < 0)
        Enter(failed);
    return false;
}

// Only with a copy of the unit's own matrix. After an aborted run the unit reports our identity matrix: then
// the copy from that run is needed.
void AccelCalController::ReplaceMatrix()
{
    constexpr Matrix identity = { 1, 0, 0, 0, 1, 0, 0, 0, 1 };
    constexpr int nameAt = 18;
    auto block = decoder.GetConfigBlockRecord();
    auto name = block.At<std::array<char, identityName.size()>>(nameAt);
    bool isNew = decoder.CountArrivals(TelegramConfigBlock) != earlierAnswers;
    if (isNew && !std::ranges::equal(name, identityName)) {
        savedMatrix = block.At<Matrix>(block.size() - sizeof(Matrix));
        owesMatrix = true;
    }
    if (!owesMatrix)
        return Enter(failed);
    WriteBlock(matrixBlock, identityName, identity);
    Enter(writingIdentity, answerTime);
}

void AccelCalController::WriteMeasuredOffsets()
{
    constexpr uint8_t notReady = 0xCC;
    constexpr double levelZ = -9.8, largestOffset = 1.5; // metres a second squared
    const AhrsApClient& unit = setupTask.autopilotClient;
    const float offsets[]
        = { float(unit.GetAccelX()), float(unit.GetAccelY()), float(unit.GetAccelZ() - levelZ) };
    bool arePlausible
        = std::ranges::all_of(offsets, [](float offset) { return std::abs(offset) <= largestOffset; });
    if (unit.IsStale() || unit.GetModeFlags() & notReady || !arePlausible)
        return Enter(failed);
    WriteBlock(offsetBlock, "Accel Rebias   ", offsets);
    Enter(writingOffsets, answerTime);
}
