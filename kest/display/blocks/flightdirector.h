// What the autopilot commands and annunciates.
#pragma once

#include "kest/display/blocks/blockclient.h"

struct [[gnu::packed]] FlightDirectorData {
    uint8_t sequence = 0;
    uint8_t displayFlag = 0; // the command bars are shown
    uint8_t commandActive = 1; // the autopilot follows them
    double pitchCommand = 0, rollCommand = 0; // degrees
    uint32_t rawDiscretes = 0;
    uint32_t annunciators = 0;
    uint8_t annunciatorStatus = StatusNoData;
    uint8_t discretesStatus = StatusNoData;
    uint8_t pitchCommandStatus = StatusNoData;
    uint8_t rollCommandStatus = StatusNoData;
};
static_assert(sizeof(FlightDirectorData) == 31);

class FlightDirectorClient : public TypedClient<FlightDirectorData> {
public:
    explicit FlightDirectorClient(const char* name = "PFD_FlightDirectorData")
        : TypedClient(name, 1.0f)
    {
    }

    double GetPitchCommand() const
    {
        return Checked<Bel::Client::BadPitchCommand>(record.pitchCommand, record.pitchCommandStatus);
    }
    double GetRollCommand() const
    {
        return Checked<Bel::Client::BadRollCommand>(record.rollCommand, record.rollCommandStatus);
    }
    bool GetDisplayFlag() const
    {
        return Checked<Bel::Client::BadDisplayFlightDirector>(record.displayFlag, record.discretesStatus);
    }
    bool IsAutopilotEngaged() const { return record.commandActive; }

    uint32_t GetAnnunciatorWord() const
    {
        return Checked<Bel::Client::BadFDAnnuciator>(record.annunciators, record.annunciatorStatus);
    }
    bool IsHeadingCoupled() const { return GetAnnunciatorWord() & 1 << 14; }
    bool TestAnnBit8() const { return GetAnnunciatorWord() & 1 << 8; }

    // Bits 9 and 6 together say in which vertical mode the autopilot is.
    bool TestAnnNone() const { return VerticalCode() == 0; }
    bool TestAnnBit6Only() const { return VerticalCode() == bit6; }
    bool TestAnnBit9Only() const { return VerticalCode() == bit9; }
    bool TestAnnBits9And6() const { return VerticalCode() == (bit9 | bit6); }

private:
    static constexpr uint32_t bit6 = 1 << 6, bit9 = 1 << 9;

    uint32_t VerticalCode() const { return GetAnnunciatorWord() & (bit9 | bit6); }
};
