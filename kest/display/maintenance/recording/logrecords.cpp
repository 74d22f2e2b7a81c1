#include "kest/display/maintenance/recording/logrecords.h"

// With valid annunciators all flags are set.
FlightDirectorSummary FlightDirectorSummary::Of(const FlightDirectorData& director)
{
    int flags = (director.commandActive != 0) | (director.discretesStatus == StatusValid) << 1
        | (director.pitchCommandStatus == StatusValid) << 2
        | (director.rollCommandStatus == StatusValid) << 3;
    return { .annunciators = director.annunciators,
        .pitchCommand = Low16(director.pitchCommand * 100),
        .rollCommand = Low16(director.rollCommand * 100),
        .flags = uint8_t(director.annunciatorStatus == StatusValid ? 0xF : flags),
        .sequence = director.sequence };
}
