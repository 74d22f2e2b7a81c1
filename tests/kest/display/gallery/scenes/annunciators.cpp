#include "kest/display/blocks/kfc.h"
#include "kest/display/blocks/ra.h"
#include "kest/display/devices/navigation/navselection.h"
#include "kest/display/instruments/models/minimums.h"
#include "tests/kest/display/gallery/flight.h"
#include "tests/kest/display/gallery/gallery.h"
#include "tests/kest/display/gallery/twodisplays.h"

static auto Lamps(std::vector<int> bits)
{
    return [=](Instruments& pfd) {
        Flight flight(pfd);
        for (int bit : bits)
            pfd.autopilot.annunciators |= 1 << bit;
    };
}

static auto Modes(int32_t roll, int32_t pitch, double radioAltitude, uint8_t marker, int32_t fms)
{
    return [=](Instruments& pfd) {
        KfcData& kfc = pfd.Block<KfcData>("PFD_KFC_DATA$");
        kfc.rollDiscretes = { 512 | 256, StatusValid };
        pfd.Run();
        kfc.rollDiscretes.value = roll;
        kfc.pitchDiscretes = { pitch, StatusValid };
        pfd.Block<RaData>("PFD_RA_DATA$").height = { radioAltitude, StatusValid };
        minimums.SetValue(200);

        Flight flight(pfd);
        flight.receiver.markerBits = marker;
        flight.leg.label275 = fms;
        flight.leg.label261 = 2 << 14;
        flight.receiver.markerStatus = flight.leg.label275Status = flight.leg.label261Status = StatusValid;
    };
}

static auto Warning(void (*arrange)(TwoDisplays&))
{
    return [=](Instruments& pfd) {
        Flight flight(pfd);
        TwoDisplays both(pfd);
        arrange(both);
    };
}

static auto ReceiversApart(bool localizer)
{
    return [=](Instruments& pfd) {
        Flight first(pfd), second(pfd, "2");
        second.receiver.bearing += 10;
        second.receiver.horizontalDeviation = second.receiver.verticalDeviation = 0.7;
        for (Flight* flight : { &first, &second }) {
            flight->receiver.flags.localizer = localizer;
            flight->receiver.verticalDeviationStatus = StatusValid;
        }
        cdiNavSelection.SelectByIndex(SourceVhf1);
        pfd.Run(250);
    };
}

static const Aircraft h90 { "Raytheon", Model::h90 };

static const Scenes scenes {
    { "lamps-first", Lamps({ 1, 14, 7, 3, 15, 2, 12, 6, 9, 11, 10 }) },
    { "lamps-second", Lamps({ 5, 13, 16, 4, 20 }) },
    { "lamps-third", Lamps({ 0 }) },
    { "lamps-lost", [](Instruments& pfd) { pfd.autopilot.annunciatorStatus = StatusFailed; } },

    { "modes-intercepting", Modes(512 | 256 | 32 | 16 | 4096 | 64, 64 | 4 | 0x4000, 1237, 1, 0x10023), h90 },
    { "modes-below-minimums", Modes(8, 8, 180, 2, 0x4000), h90 },
    { "modes-climbing", Modes(512 | 2, 0x40000 | 1, 2600, 4, 0x40), h90 },

    { "warning-crosscheck", Warning([](TwoDisplays& both) { both.units.ownAttitude.validityBit7 = 1; }) },
    { "warning-miscompares", Warning([](TwoDisplays& both) { both.companion.linkStatus = 31; }),
        withTwoDisplays },
    { "warning-other-unit-shown", Warning([](TwoDisplays& both) { both.units.modeWord = 2; }),
        withTwoDisplays },
    { "warning-unit-failed", Warning([](TwoDisplays& both) {
         both.units.otherAttitude.validity = both.units.otherAirData.validity = 7;
     }),
        withTwoDisplays },
    { "warning-fast-erect", Warning([](TwoDisplays& both) { both.units.otherAttitude.fastErect = 1; }),
        withTwoDisplays },
    { "warning-aligning", Warning([](TwoDisplays& both) {
         both.units.otherCountdown.stateStatus = both.units.otherCountdown.countdownStatus = StatusValid;
     }),
        withTwoDisplays },
    { "warning-link-lost", Warning([](TwoDisplays& both) { both.companion.linkLost = true; }),
        withTwoDisplays },
    { "warning-chassis", Warning([](TwoDisplays&) { DatabusDriver::Instance().SetChassisId(1); }) },
    { "warning-vor", ReceiversApart(false) },
    { "warning-ils", ReceiversApart(true) },
};
