// The D/A converters and discrete lines by which the display steers the autopilot. Each must be set up,
// when the I/O board asks for it, before the board takes its values.
#pragma once

#include "kest/display/devices/busports.h"

enum class DacKind { // each with the volts of its lowest and highest code; recordsin.cpp turns them back
    deviation, // 1 down to -1
    verticalSpeed, // 0 to 10
    error, // 13.85 down to -13.85
};

uint16_t ToDacCode(DacKind kind, float value); // of 10 bits

class OutputChannel {
public:
    void TakeReply(const uint8_t* payload); // if it is this channel's

protected:
    explicit OutputChannel(uint8_t number)
        : number(number)
    {
    }

    // What the board puts out until a value comes, and when none has come for half a second.
    using RestingState = std::array<uint8_t, 5>;
    void SetUp(BusPorts& ports, const RestingState& resting);

    uint8_t valueByte = 0; // given by the board; it goes with every value
    bool configured = false;

private:
    uint8_t number;
    bool requestPending = false;
};

class AnalogOutputChannel : public OutputChannel {
public:
    AnalogOutputChannel(uint8_t index, uint8_t statusMask, DacKind kind, float neutral);

    void TakePortStatus(BusPorts& ports, const uint8_t* payload);
    void Send(BusPorts& ports, double value) const;

private:
    uint8_t index, statusMask;
    DacKind kind;
    float neutral;
};

class DiscreteOutputChannel : public OutputChannel {
public:
    enum Bit : uint16_t { // the first six as in AutopilotDiscrete
        lateralInvalid = 1 << 0,
        verticalInvalid = 1 << 1,
        localizer = 1 << 2,
        noCapture = 1 << 3, // low for a second when the selected altitude is reached
        sensorsValid = 1 << 4, // on the H90, the minimums alert
        displayAlive = 1 << 5,
        fuelLow = 1 << 8,
        fuelImbalance = 1 << 9,
        engineCondition = 1 << 10,
        overspeed = 1 << 11,
        leftHeavy = 1 << 12,
        rightHeavy = 1 << 13,
    };

    DiscreteOutputChannel();

    void Set(Bit bit, bool on) { word = uint16_t(on ? word | bit : word & ~bit); }
    void TakePortStatus(BusPorts& ports, const uint8_t* payload);
    void Send(BusPorts& ports) const;

private:
    static constexpr uint16_t initialWord = lateralInvalid | verticalInvalid | noCapture;

    uint16_t word = initialWord;
};
