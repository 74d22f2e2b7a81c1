#include "kest/display/devices/engine/fuellinktask.h"

#include "kest/display/devices/engine/engineserialtask.h"
#include "kest/display/devices/engine/fuelframes.h"
#include "kest/display/setup/systemsetup.h"

FuelLinkTask fuelLinkTask;

constexpr uint8_t leftSide = 2, rightSide = 1; // in the low half of a forwarded frame's flags
constexpr uint8_t wordMark = '$', escape = 0x1B;

static void Forward(const FuelClient& tank, uint8_t side)
{
    if (tank.IsStale())
        return;
    auto frame = std::to_array(tank.record.frame);
    uint8_t& flags = frame[FuelFrameReceiver::flagsAt];
    flags = (flags & 0xF0) | side;
    int written;
    engineSerialTask.Write(frame.data(), frame.size(), written);
}

void FuelLinkTask::Run()
{
    if (systemSetup.GetEngineDau() != EngineDau::turbine)
        return monitor.Run();

    if (isRightsTurn)
        Forward(rightFuel, rightSide);
    else
        Forward(leftFuel, leftSide);
    isRightsTurn = !isRightsTurn;
}

void FuelLinkTask::Input()
{
    RefreshAll(leftFuel, rightFuel);
    monitor.Input();
}

bool EngineMonitorLink::Init()
{
    // Label, highest and lowest bit, SDI, resolution, group, value.
    fields[0].Define(0203, 29, 12, 0, 1, 0, &pressureAltitude);
    fields[1].Define(0211, 29, 18, 0, 0.25, 0, &totalTemp);
    fields[2].Define(0320, 29, 14, 1, 180.0 / 32768, 0, &heading);
    fields[3].Define(0337, 29, 17, 0, 0.0625, 0, &percentPower);
    fields[4].Define(0161, 29, 12, 0, 1, ArincWordField::unscheduled, &densityAltitude);
    return OpenAll(adc, engine, ahrs);
}

void EngineMonitorLink::Input() { RefreshAll(adc, engine, ahrs); }

void EngineMonitorLink::Run()
{
    try {
        totalTemp = { adc.GetTotalTemp(), StatusValid };
        pressureAltitude = { adc.GetAltitude(), StatusValid };
        heading = { ahrs.GetMagHeading(), StatusValid };
    } catch (const Bel::Client::Exception&) {
        totalTemp = pressureAltitude = heading = { 0, StatusNoData };
    }
    percentPower = engine.GetPercentPowerRecord();
    densityAltitude = adc.GetAltitudeRecord();
    Send();
}

void EngineMonitorLink::Send()
{
    length = 0;
    for (const ArincBnrField& field : fields)
        EncodeWord(field.Encode());
    int written;
    engineSerialTask.Write(buffer.data(), length, written);
}

void EngineMonitorLink::EncodeWord(uint32_t word)
{
    buffer[length++] = wordMark;
    for (int shift : { 24, 16, 8, 0 }) {
        uint8_t byte = uint8_t(word >> shift);
        if (byte == wordMark || byte == escape)
            buffer[length++] = escape;
        buffer[length++] = byte;
    }
    buffer[length++] = wordMark;
}
