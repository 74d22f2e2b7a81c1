// The parts of an aircraft's electrical system. Volts, amperes, hertz; dt in seconds.
#pragma once

#include "kest/components/elements/pulses.h"
#include "kest/components/systems/timers.h"
#include "kest/components/tables/lfi.h"

// What one part hands to the next.
struct PowerState {
    bool on = false;
    double voltage = 0;
    double secondValue = 0; // on a bus, its loadsSecondValue breakers' amperes; behind an inverter, hertz
    double thirdValue = 0; // on a bus, its loadsThirdValue breakers' amperes
};

struct BatteryModel {
    double capacity = 40, charge = 40; // ampere hours
    double voltage = 0;
    double lastTemperature = 0;
    std::unique_ptr<LFI4D> table; // volts by depth of discharge (x), current drawn (z) and temperature (w)

    BatteryModel();
    // Fits a full battery of another type. Invalid data leaves the old one in place.
    void SetCapacity(int32_t ampereHours, std::span<const float> voltages);
    void Update(double current, double temperature, double dt); // a positive current charges; Celsius
};

struct AcGenerator {
    bool excitationLatch = false;
    double speed = 0, excitation = 0;
    bool poleSelector = false;
    double load = 0;

    double speedRatio = 0, frequency = 0;
    double gatedFrequency = 0; // 0 without a field
    double voltage = 0, loadOutput = 0, reserved = 0;

    int32_t Run(int32_t command); // a SystemCommand
    void Init();
    void Update();
};

struct CircuitBreaker {
    enum Kind { loadsSecondValue, loadsThirdValue }; // to which value of its bus it adds its load

    Kind kind = loadsSecondValue;
    double reserved = 0;
    double voltagePassed = 0, load = 0, rating = 0;
    bool powered = false, tripped = false;
    bool tripEvent = false; // in the update in which it trips
    EdgeDetector tripping;

    void Feed(const PowerState* bus);
    void SetLoad(double current);
    void Update(PowerState* bus, double current); // a negative current resets it
    void Reset() { tripped = false; }
    void Trip() { tripped = true; }
    bool IsTripped() const { return tripped; }
    bool IsPowered() const { return powered; }
    double GetVoltage() const { return voltagePassed; }
    double GetLoad() const { return load; }
};

// A transformer with its rectifier. It gives its output whether it is enabled or not.
struct DcConverter {
    double outputScale = 1;
    double frequencyThreshold = 380, voltageThreshold = 105; // a generator counts above both
    double ratio = 1;
    PowerState output = { .thirdValue = 24 };
    bool enabledAndOn = false, on = false;
    PowerState scaledOutput = { .thirdValue = 24 };
    bool enabled = false;

    void Init(double newRatio, double scale, double lowestVoltage, double lowestFrequency);
    void SetRatio(double newRatio) { ratio = newRatio > 0.0001 ? newRatio : 1; }
    void SetEnabled(bool isEnabled) { enabled = isEnabled; }
    void SetSecondValue(double value) { output.secondValue = scaledOutput.secondValue = value; }
    PowerState UpdateFromState(const PowerState& input);
    PowerState UpdateFromBreaker(const CircuitBreaker& input);
    PowerState UpdateFromGenerator(const AcGenerator& input);
};

struct Inverter {
    double ratio = 115.0 / 28, frequency = 400;
    PowerState output;

    void Init(double inputNominal, double outputNominal, double hertz);
    PowerState UpdateFromState(const PowerState& input);
    PowerState UpdateFromBreaker(const CircuitBreaker& input);
};
