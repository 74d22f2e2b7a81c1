#include "kest/display/devices/arinc/labeltables.h"

std::span<const uint32_t> ArincLabelTable::Collect(int group)
{
    size_t count = 0;
    for (const auto& field : fields) {
        if (field->GetGroup() == group)
            words.at(count++) = field->Encode();
    }
    return std::span(words).first(count);
}

void NavLabelTable::Setup(ArincOutputRecord& record)
{
    fields = {};
    fields.Discrete(0121, record.rollSteering, OddCycles);
    fields.Discrete(0377, record.word377, SlowGroup);
    fields.Discrete(0173, record.localizer, EveryCycle);
    fields.Discrete(0174, record.glideslope, EveryCycle);
    fields.UnsignedBnr(0300, { 11, 29 }, record.navMode, SlowGroup);
    fields.UnsignedBnr(0301, { 11, 29 }, record.navSource, SlowGroup);
    fields.Bcd(0235, { 11, 29 }, 0.001, record.baroSetting, EvenCycles);
    fields.Bnr(0164, { 18, 29 }, 4, record.radioHeight, EvenCycles);
    fields.Bnr(0202, { 13, 29 }, 1.0 / 128, record.distance, SlowGroup);
    fields.Bnr(0324, { 19, 29 }, 180.0 / 1024, record.pitch, EveryCycle);
    fields.Bnr(0325, { 19, 29 }, 180.0 / 1024, record.roll, EveryCycle);
    fields.Bnr(0330, { 16, 29 }, 1.0 / 64, record.yawRate, EveryCycle);
    fields.Bnr(0203, { 12, 29 }, 1, record.pressureAltitude, OddCycles);
}

void AirDataLabelTable::Setup(ArincOutputRecord& record)
{
    fields = {};
    fields.Discrete(0270, record.word270, EvenCycles);
    fields.Discrete(0371, record.word371, OddCycles);
    fields.sdi = 1;
    fields.Bnr(0102, { 13, 29 }, 1, record.selectedAltitude, EvenCycles);
    fields.Bnr(0203, { 12, 29 }, 1, record.pressureAltitude, OddCycles);
    fields.Bnr(0204, { 12, 29 }, 1, record.baroCorrectedAltitude, EvenCycles);
    fields.Bnr(0205, { 13, 29 }, 0.0625, record.mach, OddCycles);
    fields.Bnr(0206, { 15, 29 }, 0.0625, record.computedAirspeed, EvenCycles);
    fields.Bnr(0210, { 14, 29 }, 0.0625, record.trueAirspeed, OddCycles);
    fields.Bnr(0211, { 18, 29 }, 0.25, record.label211, EvenCycles);
    fields.Bnr(0212, { 18, 29 }, 16, record.altitudeRate, OddCycles);
    fields.Bnr(0213, { 18, 29 }, 0.25, record.airTemp, EvenCycles);
    fields.Bnr(0320, { 14, 29 }, 180.0 / 32768, record.heading, OddCycles);
    fields.Bnr(0324, { 19, 29 }, 180.0 / 1024, record.pitch, EvenCycles);
    fields.Bnr(0325, { 19, 29 }, 180.0 / 1024, record.roll, OddCycles);
    fields.Bnr(0333, { 17, 29 }, 1.0 / 1024, record.label333, EvenCycles);
}

void GpsLabelTable::Setup(ArincOutputRecord& record)
{
    fields = {};
    fields.Bnr(0204, { 12, 29 }, 1, record.baroCorrectedAltitude, SlowGroup);
    fields.Bnr(0312, { 14, 29 }, 0.125, record.groundSpeed, OddCycles);
    fields.Discrete(0125, record.utc, SlowGroup);
    fields.Discrete(0260, record.date, SlowestGroup);
    fields.Discrete(0100, record.selectedCourse, SlowerGroup);
    fields.Discrete(0121, record.rollSteering, SlowGroup);
}

void AttitudeLabelTable::Setup(ArincOutputRecord& record)
{
    fields = {};
    fields.Bnr(0203, { 12, 29 }, 1, record.pressureAltitude, EvenCycles);
    fields.Bnr(0320, { 14, 29 }, 180.0 / 32768, record.heading, SlowGroup);
    fields.Bnr(0324, { 15, 29 }, 180.0 / 16384, record.pitch, EveryCycle);
    fields.Bnr(0325, { 15, 29 }, 180.0 / 16384, record.roll, EveryCycle);
}
