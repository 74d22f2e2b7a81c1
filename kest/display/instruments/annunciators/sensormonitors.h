// The monitors of the sensor units, and of the other display that brings the second unit.
#pragma once

#include "kest/display/blocks/adahrs.h"
#include "kest/display/blocks/companion.h"
#include "kest/display/instruments/annunciators/crosscheckmonitor.h"

// Warns while the unit whose data are shown doubts its own attitude.
class AttitudeCrosscheckMonitor : public CrosscheckMonitor {
public:
    bool Open() override;
    void Input() override;
    void Update() override;
    void Draw() override;

private:
    CompanionPfdClient companion;
    AdahrsClient adahrs;
    ComparisonMonitor first { 1, alarmCycles }, second { 1, alarmCycles }, third { 1, alarmCycles };
    int32_t lastUnit = OwnUnit;
};

// These do nothing in an aircraft with one display.
class TwoDisplayMonitor : public CrosscheckMonitor {
public:
    bool Open() override;
    void Input() override;

protected:
    void Compare(ComparisonMonitor& monitor, CompanionAlarmWord::Bit bit) const;
    bool KnowsHiddenUnit() const; // the one whose data are not shown
    const char* HiddenUnitName() const { return adahrs.GetSourceStatus() == 1 ? "ADAHRS 1" : "ADAHRS 2"; }

    CompanionPfdClient companion;
    AdahrsClient adahrs;
};

class AttitudeMiscompareMonitor : public TwoDisplayMonitor {
public:
    void Update() override;
    void Draw() override;

private:
    ComparisonMonitor roll { 1, alarmCycles }, pitch { 1, alarmCycles }, heading { 1, alarmCycles };
};

class AirDataMiscompareMonitor : public TwoDisplayMonitor {
public:
    void Update() override;
    void Draw() override;

private:
    void DrawAbove(float tapeX, const char* what);

    ComparisonMonitor airspeed { 1, alarmCycles }, altitude { 1, alarmCycles };
};

// Names the unit that is shown, while the selector switch has chosen the other side's.
class AdahrsSourceMonitor : public CrosscheckMonitor {
public:
    bool Open() override;
    void Input() override;
    void Draw() override;

private:
    AdahrsClient adahrs;
};

// These two tell of the unit that is not shown: the instruments themselves tell of the other.
class AdahrsFailMonitor : public TwoDisplayMonitor {
public:
    void Draw() override;
};

class AdahrsAlignMonitor : public TwoDisplayMonitor {
public:
    void Draw() override;
};

class CompanionLinkMonitor : public CrosscheckMonitor {
public:
    bool Open() override;
    void Input() override;
    void Update() override;
    void Draw() override;

private:
    CompanionPfdClient companion;
    ComparisonMonitor lost { 1, 100 };
};

class ChassisIdMonitor : public CrosscheckMonitor {
public:
    void Draw() override;
};
