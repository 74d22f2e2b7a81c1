// The station's part of a snapshot, without requests for a reposition, another snapshot or the exit.
#include "kest/ios/core/cios.h"

void SnapRecord(SnapFields& fields, IOSControl& control)
{
    constexpr int lastFace = 19;
    bool enabled = control.enabled, visible = control.visible; // copies: a restore changes neither
    fields(enabled, control.toggle, visible, control.state, control.value);
    if (!fields.Reading())
        return;
    control.state = control.state > 0;
    if (control.value < 0 || control.value > lastFace)
        control.value = 0;
}

static void SnapFlags(SnapFields& fields, IOSInterface& b)
{
    auto& reset = b.resetSystemFlags;
    fields(reset[5], b.aircraftOnJacks, reset[8], reset[2], b.fuelChanged, b.accelerating);
    fields(b.quickEngineStart, b.engineStartLatch, b.toga, b.readyForTakeoff, b.doorOpen, b.allDoorsOpen);
    fields(b.externalAir, b.externalPower, b.externalPowerAc, b.externalPowerDc);
    fields.Unused(1);
    fields(reset[7], b.flightControlsOption, b.altitudeFreeze, b.flightFreeze, b.fuelFreeze);
    fields.Unused(1);
    fields(b.positionFreeze, b.totalFreeze, reset[3], reset[1], b.pageFlag, reset[6], reset[4]);
    fields(b.systemResetDone, b.irsAlign, b.apuStart, b.ilsAutoTune, b.autoFlightControls, b.metricUnits);
    fields(b.takeoffStarted, reset[0], b.tooltips);
}

static void SnapRecord(SnapFields& fields, IOSInterface& b)
{
    SnapFlags(fields, b);
    fields(b.runwayElevation);
    fields.Unused(8);
    fields(b.runwayLatitude, b.runwayLongitude);
    fields(b.oatAltitude, b.referenceTemperature, b.oatTemperature);
    fields(b.pressurePa, b.pressureInHg, b.pressureMb, b.oatDeviation, b.tankValues);
    fields.Unused(56);
    fields(b.hydraulics, b.clock, b.fuelWeight, b.grossWeight, b.zeroFuelWeight);
    fields.Unused(8);
    fields(b.fuelTanks, b.accelerationFactor, b.approachDistance, b.oatDeviationRounded);
    fields(b.windAltitude, b.windDirection, b.windSpeed);
    int32_t counts[] = { b.doorCount, b.systemResetCount }; // the options decide these, not the file
    fields(counts);
    fields.Unused(16);
    fields.Text(b.airportIdent, 10);
    fields.Text(b.runwayIdent, 10);

    if (b.accelerationFactor != 3 && b.accelerationFactor != 10)
        b.accelerationFactor = 0;
}

void CIOS::Snap(SnapFields& fields)
{
    fields(switches.malfunctionFreeze, quickSetup.onRunway, quickSetup.pushedBack, quickSetup.takingOff,
        inputs.engineRunning, switches.malfunctionFlightControls, runways.approachFieldsFilled,
        switches.ilsAutoTune, switches.autoFlightControls, switches.externalPowerAc, switches.externalPower,
        switches.externalAir, switches.externalPowerDc);

    IOSControls& c = controls;
    const IOSControl ownChoice = c.snapRestoreSimulation;
    fields(c.timesTen, c.onJacks, c.doorMenu, c.doors, c.engineStart);
    fields(c.externalAir, c.externalPowerAc, c.externalPower, c.externalPowerDc);
    fields(c.flightControlsAuto, c.flightControlsManual);
    fields(c.altitudeFreeze, c.flightFreeze, c.fuelFreeze, c.positionFreeze, c.totalFreeze);
    fields(c.ilsAutoOff, c.ilsAutoOn, c.mcp);
    fields(c.arm.altitude, c.arm.feet, c.arm.altitudeAtLeast, c.arm.altitudeAtMost, c.arm.metres);
    fields(c.arm.speed, c.arm.speedAtLeast, c.arm.speedAtMost);
    fields(c.arm.time, c.arm.timeAtLeast, c.arm.minutes, c.arm.seconds);
    fields(c.nextWaypoint, c.previousWaypoint);
    fields(published);
    fields(c.snapshot, c.snapRestoreSimulation, c.systemReset, c.resetSystems, c.tooltips, c.keyboard);
    fields(c.timesThree);

    fields(malfunctionPage.selection.topRow, quickSetup.stage);
    malfunctions.active.Snap(fields);
    fields.Text(malfunctionPage.selection.name, 100);

    if (!fields.Reading())
        return;
    c.snapRestoreSimulation = ownChoice; // the user chooses it, not the file
    switches.manualFlightControls = !switches.autoFlightControls;
    if (quickSetup.stage < stageStartEngine || quickSetup.stage > stageInFlight)
        quickSetup.stage = stageStartEngine;
}
