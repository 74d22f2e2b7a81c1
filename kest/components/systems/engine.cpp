#include "kest/components/systems/engine.h"

constexpr double seaLevelPressure = 14.695949400392212, seaLevelTemperature = 518.688;
constexpr double flameTemperature = 1700, lightingTemperature = 1255;

static double Bell(double distance) { return exp(-distance * distance); }

void EngineCoreModel::Init(const Design& design)
{
    SetTimeStep(design.dt);
    deliveryFactor = 5.0 / 6;
    pressureScale = (design.deliveredPressure - seaLevelPressure) / deliveryFactor;
    speedCoupling = 1.111;
    secondDrags.speed = 4.61 / design.runDownTime; // down to 1 %
    firstDrags.speed = -log(speedCoupling / 100) / design.runDownTime;
    speedCouplingGain = driveGain = 1;
    flowGain = 3 * firstDrags.speed;
    pressureGain = flowGain * speedCoupling;

    const double flow = seaLevelPressure * pressureScale;
    bellHeight = (100 / speedCoupling * firstDrags.speed - flow * flowGain) / 0.8;
    bellOffset = 1 - flow / seaLevelTemperature;
    const double air = flow / seaLevelTemperature + bellOffset;
    bellCentre = 1.2 * design.bestDemand / air;
    bellWidth = sqrt(1.115 / design.bestDemand * air);

    supplyTarget = design.supplySpeed / speedCoupling;
    supplyCoupling = supplyTarget * firstDrags.speed - supplyTarget * speedCoupling / 100 * flow * flowGain;
    supplyOutputGain = design.supplyOutput / supplyTarget;
    supplyGain = -log(0.05); // 95 % within a second

    referencePressure = design.gaugePressure + seaLevelPressure;
    speedCentre = design.speedCentre;
}

void EngineCoreModel::SetTimeStep(double step)
{
    dt = step;
    for (Integrator* state : { &supply, &slowTemperature, &fastTemperature, &firstSpeed, &secondSpeed })
        state->SetTimeStep(float(dt));
    ramp.SetTimes(rampUpTime, dt, rampDownTime);
}

// Each step takes what those before it have just worked out.
void EngineCoreModel::Update(const Input& in)
{
    UpdateSupply(in.supplySwitch);
    UpdateFastTemperature(in);
    UpdateSpeeds(in);
    UpdateOutputs(in);
}

void EngineCoreModel::UpdateSupply(bool isOn)
{
    const double level = supply.Update(float(((isOn ? supplyTarget : 0) - supply.output) * supplyGain));
    const double margin = 0.05 * supplyTarget;
    supplyOutput = isOn ? std::max((level - firstSpeed.output) * supplyOutputGain, 0.0) : 0;
    supplyFlag = isOn && level > margin && level + margin >= firstSpeed.output;
}

void EngineCoreModel::UpdateFastTemperature(const Input& in)
{
    const double now = fastTemperature.output;
    const double heat = in.run && (in.ignition || lit) ? (flameTemperature - now) * heatingGain : 0;
    const double cooling
        = firstSpeed.output * coolingByFirstSpeed + secondSpeed.output * coolingBySecondSpeed + coolingAtRest;
    if (fastTemperature.Update(float(heat + (in.ambientTemperature - now) * cooling)) > lightingTemperature)
        lit = true;
}

void EngineCoreModel::UpdateSpeeds(const Input& in)
{
    const double offPressure = 1 - Bell(pressureLevel - referencePressure);
    const double offTemperature = 1 - Bell(slowTemperature.output - speedCentre);
    auto dragOf = [&](const Drags& drags, double speed) {
        return offPressure * drags.pressure + offTemperature * drags.temperature + speed * drags.speed;
    };
    const double ram = in.pressureA - in.pressureB, first = firstSpeed.output;

    const double drive = (first * speedCoupling - secondSpeed.output) * driveGain + ram * pressureGain;
    const double second = secondSpeed.Update(float(drive - dragOf(secondDrags, secondSpeed.output)));

    const double flow = second * in.pressureA / 100 * ramp.level * pressureScale + ram;
    const double mixture = in.demand / (flow / in.ambientTemperature + bellOffset);
    const double burning = lit && in.run ? Bell((mixture - bellCentre) * bellWidth) * bellHeight : 0;
    const double starting = supplyFlag ? (supply.output - first) * supplyCoupling : 0;
    const double coupled = (second / speedCoupling - first) * speedCouplingGain;
    firstSpeed.Update(float(flow * flowGain + starting + coupled + burning - dragOf(firstDrags, first)));
}

void EngineCoreModel::UpdateOutputs(const Input& in)
{
    const double first = firstSpeed.output, second = secondSpeed.output;
    const double fast = fastTemperature.output, slow = slowTemperature.output,
                 ambient = in.ambientTemperature;
    measuredTemperature
        = ambient + (fast - ambient) * measuredTemperatureGain / (1 + 0.01 * second + 0.01 * first);

    const double curve = (exp((first - curveCentre1) * curveSlope1) * curveGain1 + 1)
        / (exp((curveCentre2 - first) * curveSlope2) * curveGain2 + 1);
    pressureLevel = in.pressureB + (referencePressure - in.pressureB) * curve;

    slowTemperature.Update(float((fast - slow) * slowGainToFast + (ambient - slow) * slowGainToAmbient));
    derivedRatio = ratioBase - slowTemperature.output / pressureLevel * ratioGain;
    deliveredPressure
        = in.pressureB + second * (in.pressureA - in.pressureB) * 0.01 * pressureScale * deliveryFactor;
}
