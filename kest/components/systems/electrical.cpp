#include "kest/components/systems/electrical.h"

// For LFIinit4D: at three temperatures (Celsius) and three currents, depths of discharge with their volts.
// clang-format off
constexpr float standardBattery[] = { 3,
    -30, 3,
          8, 5,  0, 26.0,  0.1,  24.8,  0.75, 24.0,  0.9125, 22.0,  0.975,  12.0,
         40, 5,  0, 25.5,  0.2,  22.8,  0.75, 22.0,  0.8625, 20.0,  0.9125, 12.0,
        200, 5,  0, 21.0,  0.1,  19.0,  0.65, 17.5,  0.7,    16.0,  0.7825, 12.0,
    0, 3,
          8, 5,  0, 27.0,  0.15, 24.8,  0.8,  24.0,  0.925,  22.0,  1.0,    14.0,
         40, 5,  0, 25.8,  0.15, 23.5,  0.75, 22.8,  0.925,  20.0,  0.9625, 12.0,
        200, 5,  0, 24.5,  0.1,  20.5,  0.7,  18.5,  0.8,    16.0,  0.9125, 12.0,
    30, 3,
          8, 5,  0, 27.0,  0.1,  25.5,  0.85, 24.8,  1.025,  22.0,  1.1,    14.0,
         40, 5,  0, 26.0,  0.1,  24.5,  0.8,  24.0,  0.95,   22.0,  1.0625, 12.0,
        200, 5,  0, 24.0,  0.1,  22.5,  0.7,  21.0,  0.9,    17.8,  0.975,  12.0,
};
// clang-format on

BatteryModel::BatteryModel()
    : table(LFIinit4D(standardBattery))
{
}

void BatteryModel::SetCapacity(int32_t ampereHours, std::span<const float> voltages)
{
    std::unique_ptr<LFI4D> next = ampereHours > 0 ? LFIinit4D(voltages) : nullptr;
    if (!next)
        return;
    table = std::move(next);
    capacity = charge = ampereHours;
}

void BatteryModel::Update(double current, double temperature, double dt)
{
    charge = std::max(std::min(charge + current * dt / 3600, capacity), 0.0);
    const double depth = (capacity - charge) / capacity;
    voltage = std::max(LFI4Dgety(table.get(), float(depth), float(-current), float(temperature)), 0.0f);
    lastTemperature = temperature;
}

int32_t AcGenerator::Run(int32_t command)
{
    if (command == systemInit)
        Init();
    if (command == systemStep)
        Update();
    return 1;
}

void AcGenerator::Init()
{
    excitationLatch = true;
    speedRatio = frequency = gatedFrequency = voltage = loadOutput = reserved = 0;
}

void AcGenerator::Update()
{
    constexpr double nominalSpeed = 12000, nominalVoltage = 115, weakestField = 20;
    speedRatio = speed / 400;
    frequency = speed / (poleSelector ? 20 : 30); // 600 or 400 Hz at the nominal speed
    const double field = speed / nominalSpeed * excitation;
    voltage = speed * field / 3130; // nominal with an excitation of 30
    gatedFrequency = field > weakestField || excitationLatch ? frequency : 0;
    loadOutput = load * voltage / nominalVoltage;
}

void CircuitBreaker::Feed(const PowerState* bus)
{
    voltagePassed = tripped ? 0 : bus->voltage;
    powered = !tripped && bus->on;
}

void CircuitBreaker::SetLoad(double current)
{
    load = current;
    if (load > rating)
        Trip();
    tripEvent = tripping(tripped);
}

void CircuitBreaker::Update(PowerState* bus, double current)
{
    Feed(bus);
    if (current < 0)
        Reset();
    SetLoad(current);
    if (!tripped && current > 0)
        (kind == loadsSecondValue ? bus->secondValue : bus->thirdValue) += load;
}

void DcConverter::Init(double newRatio, double scale, double lowestVoltage, double lowestFrequency)
{
    SetRatio(newRatio);
    outputScale = scale;
    voltageThreshold = lowestVoltage;
    frequencyThreshold = lowestFrequency;
}

PowerState DcConverter::UpdateFromState(const PowerState& input)
{
    on = output.on = input.on;
    enabledAndOn = enabled && on;
    output.voltage = ratio * input.voltage;
    scaledOutput = output;
    scaledOutput.voltage *= outputScale;
    return output;
}

PowerState DcConverter::UpdateFromBreaker(const CircuitBreaker& input)
{
    return UpdateFromState({ input.IsPowered(), input.GetVoltage() });
}

PowerState DcConverter::UpdateFromGenerator(const AcGenerator& input)
{
    return UpdateFromState(
        { input.voltage > voltageThreshold && input.gatedFrequency > frequencyThreshold, input.voltage });
}

void Inverter::Init(double inputNominal, double outputNominal, double hertz)
{
    ratio = outputNominal / inputNominal;
    frequency = hertz;
}

PowerState Inverter::UpdateFromState(const PowerState& input)
{
    output.voltage = input.voltage * ratio;
    output.on = output.voltage > 100;
    output.secondValue = output.on ? frequency : 0;
    return output;
}

PowerState Inverter::UpdateFromBreaker(const CircuitBreaker& input)
{
    return UpdateFromState({ input.IsPowered(), input.GetVoltage() });
}
