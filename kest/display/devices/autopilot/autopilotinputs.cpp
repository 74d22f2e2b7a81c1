#include "kest/display/devices/autopilot/autopilotinputs.h"

#include "kest/display/setup/systemsetup.h"

// Ten bits of a converter, low byte first and aligned to the top; 2 V is no command.
static StatusValue9 Command(const uint8_t* bytes, float degreesPerVolt, double previous)
{
    int raw = bytes[0] | bytes[1] << 8;
    if (raw == 0xFFFF)
        return { previous, StatusFailed };
    float volts = float(raw >> 6) * 0.0040039103f;
    return { double(volts - 2) * degreesPerVolt, StatusValid };
}

bool ParseAnalogInputs(FlightDirectorData& director, const uint8_t* payload, int32_t autopilotType)
{
    bool is1500 = autopilotType == AutopilotType::stec1500;
    StatusValue9 pitch = Command(payload + 2, is1500 ? 10 : 40.f / 17, director.pitchCommand);
    StatusValue9 roll = Command(payload + 4, is1500 ? 40 : 200.f / 23, director.rollCommand);
    director.pitchCommand = pitch.value;
    director.pitchCommandStatus = pitch.status;
    director.rollCommand = roll.value;
    director.rollCommandStatus = roll.status;
    return true;
}

static constexpr uint32_t Bit(int number) { return 1u << number; }

// In this order: VS hides GS, FAULT hides OK, NAV hides BC, APPR hides MAN and GPS, MAN hides GPS.
constexpr struct {
    int lit, hidden;
} exclusions[] = { { 9, 4 }, { 5, 1 }, { 7, 13 }, { 3, 0 }, { 3, 16 }, { 0, 16 } };

static void TakeAnnunciators(FlightDirectorData& director, uint32_t word)
{
    constexpr uint32_t verticalSpeed = Bit(9), directorOnly = Bit(10), trim = Bit(12), engaged = Bit(20);

    if (systemSetup.GetAutopilotType() == AutopilotType::stec55sr)
        word &= ~verticalSpeed;
    if (systemSetup.GetTrimAnnunciation() == optionOff)
        word &= ~trim;
    if (director.displayFlag) {
        director.commandActive = !(word & directorOnly);
        word |= director.commandActive ? engaged : 0;
    } else {
        word &= ~directorOnly;
    }
    for (auto [lit, hidden] : exclusions) {
        if (word & Bit(lit))
            word &= ~Bit(hidden);
    }
    director.annunciators = word;
}

bool ParseModeDiscretes(FlightDirectorData& director, const uint8_t* payload)
{
    int32_t type = systemSetup.GetAutopilotType();
    bool hasDirector = type == AutopilotType::stec55x || type == AutopilotType::stec1500;
    director.rawDiscretes = uint32_t(payload[2]) << 24 | payload[3] << 16 | payload[4] << 8 | payload[5];
    director.discretesStatus = StatusValid;
    director.displayFlag = hasDirector && payload[3] & Bit(3);

    bool noAnnunciators = payload[0] & Bit(0), damaged = payload[0] & (Bit(1) | Bit(2));
    if (noAnnunciators && type != AutopilotType::stec1500)
        return false;

    director.sequence++;
    director.annunciatorStatus = damaged && !noAnnunciators ? StatusFailed : StatusValid;
    if (noAnnunciators)
        director.commandActive = 1;
    else if (!damaged)
        TakeAnnunciators(director, payload[6] << 16 | payload[7] << 8 | payload[8]);
    return true;
}
