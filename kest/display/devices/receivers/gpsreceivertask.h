// What the tasks of both GPS navigators do: decode a navigator's words into its three blocks, and tell it the
// selected course and the heading.
#pragma once

#include "kest/display/blocks/blockserver.h"
#include "kest/display/blocks/gpsnav.h"
#include "kest/display/blocks/gpsposition.h"
#include "kest/display/blocks/hsi.h"
#include "kest/display/devices/receivers/flightplanassembler.h"
#include "kest/display/devices/receivers/receiverinput.h"
#include "kest/display/host/task.h"

#include <optional>

// What tells the two navigators apart.
struct NavigatorWiring {
    int32_t device;
    NavSourceIndex gps, vhf; // the unit's two receivers
    uint32_t sdi;
    const char *positionBlock, *navigationBlock, *routeBlock;
    const char *courseContext, *headingContext;
};

// Writes the navigator's three blocks.
class GPSDataTask : public DeviceTask {
protected:
    bool OpenBlocks(const NavigatorWiring& wiring);
    void WriteBlocks();
    void UpdateWaypointAndEte();

    BlockWriter<GPSPositionData> position;
    BlockWriter<GPSNavData> navigation;
    BlockWriter<GPSRouteData> route;
    bool positionChanged = false, navigationChanged = false; // in the last pass
};

class GPSReceiverTask : public GPSDataTask {
public:
    // Whole words in wire order. The mode is 1 while the HSI shows the unit's GPS, 2 while it shows its VHF.
    static uint32_t EncodeCourse(float course, uint32_t mode, uint32_t sdi);
    static uint32_t EncodeHeading(float heading, uint32_t sdi);

protected:
    explicit GPSReceiverTask(const NavigatorWiring& wiring)
        : wiring(wiring)
    {
    }

    bool ConfigurePorts(int32_t device) { return input.Find(device); }
    bool OpenReceivePort();
    void ReadMessages(bool transmits);
    virtual void OnPortStatus() = 0; // the transmitter has asked to be set up
    void RequestPortStatus();
    void EnablePort();

    void TransmitNavigation();
    void SendWords(uint32_t first, std::optional<uint32_t> second = {});

    void DecodeWords();

    const NavigatorWiring& wiring;
    BusPorts ports;
    ReceiverInput input;
    bool portReady = false, requestPending = false;
    Ahrs1Client ahrs;
    HsiClient hsi;

private:
    uint16_t StatusCode() const { return BusCode::portStatus + input.row; }
    void TransmitSelCrs();
    void TransmitMagHdg();
    void RetransmitLabel121();
    void RetransmitGroundSpeed();

    bool DecodePosition(uint32_t word);
    bool DecodeNavigation(uint32_t word);
    void DecodeActiveLeg(uint32_t word);
    void DecodeCrossTrack(uint32_t word);
    void DecodeStatusWord(uint32_t word);
    void DecodeScaleWord(uint32_t word);
    void TakeRoute();
    void BuildObsRoute();

    uint8_t portStatus = 0;
    std::optional<uint32_t> rollSteeringWord, groundSpeedWord; // of the last pass

    FlightPlanAssembler assembler;
    int activeNumber = 0;
    int lastRouteSequence = 0;
    int cyclesWithoutRoute = 0;
};
