// In the H90 alone: sends air data, attitude, and what the course pointer's source gives, to its autopilot.
#pragma once

#include "kest/display/blocks/altimeter.h"
#include "kest/display/blocks/dme.h"
#include "kest/display/blocks/gpsnav.h"
#include "kest/display/blocks/ra.h"
#include "kest/display/blocks/tacan.h"
#include "kest/display/blocks/vhfnav.h"
#include "kest/display/devices/arinc/arincoutputtask.h"

class AirDataOutputTask : public ArincOutputTask {
public:
    AirDataOutputTask()
        : ArincOutputTask({ .number = 0, .timeout = 256, .awaitsReply = false })
    {
    }

    bool Init() override;
    void Run() override;
    void Input() override;

private:
    void TakeAirData();
    void TakeAttitudeAndAltimeter();
    void TakeNavigation();
    void TakeVhf(const DmeClient& dme);
    int32_t ModeWord() const;
    int32_t SourceWord() const;

    bool IsVhf() const { return source == SourceVhf1 || source == SourceVhf2; }
    const VHFNavClient& Vhf() const { return source == SourceVhf1 ? vhf1 : vhf2; }
    bool IsLocalizer() const { return IsVhf() && Vhf().GetFlags().localizer == 1; }

    bool active = false;
    int32_t source = SourceNone;
    AirDataLabelTable airDataTable;
    NavLabelTable navTable;

    Adc1Client adc;
    Ahrs1Client ahrs;
    HsiClient hsi;
    GPSNavClient gps { "PFD_GPS1NavigationData" };
    VHFNavClient vhf1 { "PFD_VHF1NavData" }, vhf2 { "PFD_VHF2NavData" };
    DmeClient leftDme { "PFD_DME_DATA L$" }, rightDme { "PFD_DME_DATA R$" };
    AltimeterClient altimeter;
    RaClient radarAltimeter;
    TacanClient tacan;
    AhrsApClient rates;
};

extern AirDataOutputTask airDataOutputTask;
