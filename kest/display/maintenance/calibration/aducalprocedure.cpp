#include "kest/display/maintenance/calibration/aducalprocedure.h"

#include "kest/display/maintenance/calibration/acknowledgement.h"
#include "kest/display/maintenance/calibration/aducalpage.h"
#include "kest/display/maintenance/setupports.h"
#include "kest/display/maintenance/setuptask.h"

#include <utility>

AduCalProcedure aduCalProcedure;

namespace {

constexpr double ackTime = 15, statusTime = 60; // seconds
constexpr uint8_t enterCalibration = 2, storeCalibration = 1, abortCalibration = 2; // arguments

// What the unit last said about its calibration.
struct AduStatus {
    static AduStatus Last() { return TelegramDecoder::Instance().GetAduStatusRecord().At<AduStatus>(8); }
    bool IsInCalibration() const { return mode == 2 && key == 174; }
    bool IsReady() const { return IsInCalibration() && busy == 0; }
    bool HasStored() const { return mode == 1; }

    uint8_t mode, key, spare[2], busy;
};

}

int32_t AduCalProcedure::GetAltitudePoint(int point)
{
    if (point <= 0)
        return 50000;
    return point >= altitudePointCount - 1 ? -3000 : 36000 - 1000 * point;
}

int32_t AduCalProcedure::GetPitotPoint(int point)
{
    constexpr int32_t pressures[pitotPointCount]
        = { 0, 50, 100, 300, 500, 2000, 6000, 10000, 15000, 20000, 25000, 30000 };
    return pressures[std::clamp(point, 0, pitotPointCount - 1)];
}

AduCalProcedure::Result AduCalProcedure::GetAltitudeResult(int point) const
{
    return point >= 0 && point < altitudePointCount ? altitudeResults[point] : noSuchPoint;
}

AduCalProcedure::Result AduCalProcedure::GetPitotResult(int point) const
{
    return point >= 0 && point < pitotPointCount ? pitotResults[point] : noSuchPoint;
}

void AduCalProcedure::ResetResults()
{
    altitudeResults.fill(pointDone);
    pitotResults.fill(pointDone);
}

void AduCalProcedure::Start()
{
    if (!IsComplete())
        Send(finishCommand, abortCalibration);
    startPending = true;
    pointRequested = redo = false; // a Redo that came too late must not cancel the first point of this run
    index = completed = 0;
    state = idle;
    pass = altitudePass;
    ResetResults();
}

void AduCalProcedure::Calibrate()
{
    if (state == idle && AduStatus::Last().IsInCalibration()) {
        state = ready;
    } else if (state == idle) {
        Send(initCommand, enterCalibration);
        state = initialising;
    }
    if (!IsPending() && !IsFinishing())
        pointRequested = true;
}

void AduCalProcedure::StepBack()
{
    ackTimer = 0;
    if (index > 0) {
        index--;
        redo = pointRequested = true;
    }
    completed = index;
}

void AduCalProcedure::NextCal()
{
    if (!IsComplete() || IsPending())
        return;
    pass = pitotPass;
    state = ready;
    index = completed = 0;
}

void AduCalProcedure::StepAndDraw()
{
    Step();
    if (IsPitotPass())
        aduPitotView.Draw();
    else
        aduAltitudeView.Draw();
}

void AduCalProcedure::Step()
{
    if (std::exchange(startPending, false))
        setupPorts.AnnounceCalibration();

    if (IsIniting())
        AwaitUnit(initCommand, AduStatus::Last().IsReady(), ready, initFailed);
    else if (IsFinishing())
        AwaitUnit(finishCommand, AduStatus::Last().HasStored(), complete, finishFailed);
    else if (pointRequested && !IsPending() && state == ready)
        SendPoint();
    else if (IsPending() && AwaitAcknowledgement(pointCommand, ackFailed))
        completed++;

    if (state != ready || !AllPointsSent() || IsPending())
        return;
    state = IsPitotPass() ? finishing : complete;
    if (IsFinishing())
        Send(finishCommand, storeCalibration);
}

bool AduCalProcedure::AwaitAcknowledgement(Command command, Result otherwise)
{
    constexpr uint8_t accepted = 1;
    auto answer = Acknowledgement::Last();
    if (ackTimer > 0 && answer.id == command && answer.sequence == sequence && answer.result == accepted) {
        ackTimer = 0;
        return true;
    }
    if ((ackTimer -= setupTask.GetTick()) <= 0)
        Fail(otherwise);
    return false;
}

// The unit first acknowledges the command, and reports later that it has carried it out.
void AduCalProcedure::AwaitUnit(Command command, bool isReported, State next, Result otherwise)
{
    if (ackTimer > 0) {
        if (AwaitAcknowledgement(command, otherwise))
            statusTimer = statusTime;
    } else if (statusTimer > 0 && isReported) {
        statusTimer = 0;
        state = next;
    } else if ((statusTimer -= setupTask.GetTick()) <= 0) {
        Fail(otherwise);
    }
}

void AduCalProcedure::Send(Command command, uint8_t argument)
{
    const uint8_t payload[] = { argument, ++sequence };
    setupPorts.SendTelegram(AirDataUnit, command, payload, sizeof payload);
    ackTimer = ackTime;
}

// A point to be redone goes out with its pass negated: the unit drops its measurement. No answer is awaited.
void AduCalProcedure::SendPoint()
{
    const struct [[gnu::packed]] {
        int32_t value;
        int8_t pass;
        uint8_t sequence;
    } point { IsPitotPass() ? GetPitotPoint(index) : GetAltitudePoint(index), int8_t(redo ? -pass : pass),
        ++sequence };
    setupPorts.SendTelegram(AirDataUnit, pointCommand, &point, sizeof point);
    ackTimer = ackTime;
    if (!redo)
        index++;
    pointRequested = redo = false;
}

void AduCalProcedure::Fail(Result result)
{
    if (completed < GetPointCount())
        (IsPitotPass() ? pitotResults[completed] : altitudeResults[completed]) = result;
    state = failed;
    pointRequested = false;
    completed++;
    ackTimer = statusTimer = 0;
}
