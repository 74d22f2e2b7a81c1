#include "kest/display/devices/receivers/vhftasks.h"

#include "kest/display/devices/arinc/word.h"
#include "kest/display/devices/directions.h"
#include "kest/display/setup/systemsetup.h"

#include <algorithm>

VHF1Task vhf1Task;
VHF2Task vhf2Task;

bool VHFDataTask::OpenBlocks()
{
    return block.Open(source == SourceVhf1 ? "PFD_VHF1NavData" : "PFD_VHF2NavData") && hsi.Open();
}

void VHFDataTask::ReadCourse()
{
    hsi.Read();
    const HsiData& selections = hsi.GetData();
    if (int32_t(selections.sequence) > lastHsiSequence) {
        lastHsiSequence = int32_t(selections.sequence);
        hsiHold = 1000 / std::max<int>(GetPeriod(), 1);
    } else if (hsiHold >= 0) {
        hsiHold--;
    }

    bool first = source == SourceVhf1;
    uint8_t status = first ? selections.vhf1CourseStatus : selections.vhf2CourseStatus;
    courseValid = hsiHold >= 0 && status == StatusValid;
    if (courseValid)
        course = first ? selections.vhf1Course : selections.vhf2Course;
}

bool VHFReceiverTask::Init()
{
    ConfigurePorts(source == SourceVhf1 ? InputDevice::vhf1 : InputDevice::vhf2);
    bool portsOpen = OpenPorts();
    return OpenBlocks() && portsOpen;
}

void VHFReceiverTask::Input()
{
    ports.Input();
    ReadCourse();
}

void VHFReceiverTask::Run()
{
    input.Clear();
    for (DatabusMessage message; ports.Read(message);)
        input.Take(message);
    if (input.Words().empty())
        return;

    DecodeWords();
    block.record.sequence++;
    Finish();
    hasReceived = true;
}

void VHFReceiverTask::Output()
{
    ports.Output();
    if (!hasReceived)
        return;
    CheckRanges();
    Publish();
}

void VHFReceiverTask::DecodeWords()
{
    for (uint32_t word : input.Words()) {
        switch (uint8_t(word)) {
        case 0034:
            DecodeFrequency(word);
            break;
        case 0035: // the DME's frequency is of no use here
            block.record.label035 = 0;
            block.record.label035Status = StatusNoData;
            break;
        case 0173:
            DecodeLocalizer(word);
            break;
        case 0174:
            DecodeGlideslope(word);
            break;
        case 0222:
            DecodeBearing(word);
            break;
        }
    }
}

void VHFReceiverTask::DecodeFrequency(uint32_t word)
{
    VHFNavData& nav = block.record;
    nav.frequencyStatus = DecodeSsmBcd(word);
    nav.flagsStatus = nav.frequencyStatus == StatusValid ? StatusValid : StatusFailed;
    if (nav.frequencyStatus != StatusValid)
        return;

    nav.flags = { .localizer = IsBitSet(word, 14) };
    uint32_t megahertz = 100 + 10 * WordBits(word, 27, 29) + WordDigit(word, 23);
    nav.frequency = megahertz + (10 * WordDigit(word, 19) + WordDigit(word, 15)) / 100.0;
}

// The words carry the difference in depth of modulation (DDM); wordRange and fullScale are given in it too.
static double IlsDeviation(uint32_t word, float wordRange, float fullScale)
{
    return SignedWordBits(word, 17, 29) * double(wordRange) / 4096 / fullScale;
}

void VHFReceiverTask::DecodeLocalizer(uint32_t word)
{
    VHFNavData& nav = block.record;
    if (!nav.flags.localizer)
        return;
    nav.label173Word = word;
    nav.horizontalDeviationStatus = DecodeSsmBnr(word);
    if (nav.horizontalDeviationStatus == StatusValid)
        nav.horizontalDeviation = IlsDeviation(word, 0.4f, 0.155f);
}

void VHFReceiverTask::DecodeGlideslope(uint32_t word)
{
    VHFNavData& nav = block.record;
    if (!nav.flags.localizer) {
        nav.verticalDeviationStatus = StatusFailed;
        return;
    }
    nav.label174Word = word;
    nav.verticalDeviationStatus = DecodeSsmBnr(word);
    if (nav.verticalDeviationStatus == StatusValid)
        nav.verticalDeviation = -IlsDeviation(word, 0.8f, 0.175f);
}

void VHFReceiverTask::DecodeBearing(uint32_t word)
{
    VHFNavData& nav = block.record;
    nav.markerBits = uint8_t(WordBits(word, 11, 13));
    nav.markerStatus = DecodeSsmBnr(word);
    if (nav.flags.localizer)
        return;

    nav.bearingStatus = nav.markerStatus;
    bool sendsRadial = systemSetup.IsH90();
    if (nav.bearingStatus == StatusValid)
        nav.bearing = WrapNorthAs360(WordAngle(word, 17) + (sendsRadial ? 180 : 0));
}

void VHFReceiverTask::Finish()
{
    VHFNavData& nav = block.record;
    nav.identStatus = StatusNoData;

    if (nav.flags.localizer) {
        nav.horizontalDeviation = FilterLocalizer(nav.horizontalDeviation);
        nav.verticalDeviation = FilterGlideslope(nav.verticalDeviation);
    } else if (courseValid && nav.bearingStatus == StatusValid) {
        ComputeVorDeviation();
    } else {
        nav.horizontalDeviationStatus = StatusFailed;
    }
    nav.course = course;
    nav.courseStatus = courseValid ? StatusValid : StatusFailed;
    LimitDeviations();
}

void VHFReceiverTask::ComputeVorDeviation()
{
    VHFNavData& nav = block.record;
    auto [deviation, toFrom] = DeviationFromStation(course, nav.bearing);
    nav.flags.toFrom = toFrom;
    nav.horizontalDeviation = deviation;
    nav.horizontalDeviationStatus = StatusValid;
}

double VHFReceiverTask::Filter(AlphaBetaFilter& filter, double deviation)
{
    if (GetPeriod() != 0)
        return filter.Step(deviation, GetPeriod() * 0.001);
    filter.Reset();
    return 0;
}

void VHFReceiverTask::LimitDeviations()
{
    auto limited = [](double deviation) { return std::clamp<double>(deviation, -1.2f, 1.2f); };
    block.record.horizontalDeviation = limited(block.record.horizontalDeviation);
    block.record.verticalDeviation = limited(block.record.verticalDeviation);
}

static void CheckRange(double value, uint8_t& status, double low, double high)
{
    constexpr double tolerance = 0.0001;
    if (status == StatusValid && !(value - low > -tolerance && high - value > -tolerance))
        status = StatusFailed;
}

void VHFReceiverTask::CheckRanges()
{
    constexpr double smallestAngle = 180.0 / 4096;
    VHFNavData& nav = block.record;
    CheckRange(nav.frequency, nav.frequencyStatus, 108, 117.95f);
    CheckRange(nav.bearing, nav.bearingStatus, smallestAngle, 360);
    CheckRange(nav.course, nav.courseStatus, smallestAngle, 360);
}
