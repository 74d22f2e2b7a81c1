// What the flight display is told, as the link's worker finds it: taken from the published blocks in every
// frame. Degrees, kt, ft, ft/min, degrees C.
#pragma once

#include "kest/links/common/gpsfeed.h"

#include <string>
#include <windef.h>

struct VhfNavFeed {
    StatusDouble navFrequency, dmeFrequency; // MHz
    bool localizerTuned = false;
    StatusDouble distance; // nm; isn't sent
    StatusDouble localizerDeviation, glideslopeDeviation; // difference in depth of modulation
    bool localizerFlag = false, glideslopeFlag = false;
    StatusDouble omnibearing;

    void Fill();
};

struct PfdLinkInputs {
    // Read once, at start.
    std::string dataFolder, graphicsFolder;
    bool disabled = false;

    HWND displayWindow = nullptr;
    int displayScale = 100;
    bool blankScreen = false;

    struct FlightDirector {
        double verticalCommand = 0; // hundreds of ft/min to the wanted rate
        double rollCommand = 0;
        bool verticalValid = false, rollValid = false;
    } director;

    struct Autopilot {
        bool showsDirector = false;
        uint32_t modes = 0; // its annunciator word, 17 bits
    } autopilot;

    // A failed value holds its marker, which the display knows to be out of range.
    struct Attitude {
        uint8_t status = 0;
        double heading = 0, pitch = 0, roll = 0, turnRate = 0;
        double lateralAcceleration = 0; // metres a second squared
    } attitude;

    struct AirData {
        uint8_t invalidBits = 0;
        double indicatedAirspeed = 0, trueAirspeed = 0, pressureAltitude = 0, altitudeRate = 0;
        double totalAirTemperature = 0;
    } airData;

    struct Countdown {
        int32_t state = 0;
        double firstTime = 0, secondTime = 0, remaining = 0; // seconds
    } countdown;

    std::array<GpsFeed, 2> gps;
    std::array<VhfNavFeed, 2> vhf;

    // No engine is simulated.
    struct Engine {
        double manifoldPressure = 21, fuelFlow = 13.5, rpm = 2500, oilPressure = 50, aircraftCode = 8;
        double outsideAirTemperature = 0, firstBusVolts = 28, secondBusVolts = 28;
    } engine;

    void FillGuidance(double verticalSpeedReference); // the display's own
    void FillSensors(bool isCrosscheckFailed);
    void FillReceivers();
};
