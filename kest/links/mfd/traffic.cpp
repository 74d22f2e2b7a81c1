#include "kest/links/mfd/traffic.h"

#include <algorithm>

static uint32_t Hundreds(const StatusInt& feet, uint32_t mask) { return uint32_t(feet.value / 100) & mask; }

static void AddIntruder(const TrafficInputs::Intruder& intruder, uint32_t number, WordBatch& words)
{
    auto add = [&](uint8_t label, double value, BnrScale scale, uint32_t flags) {
        words.AddBnr(label, 0, { value, statusNormal }, scale, flags | number << 10);
    };
    add(0130, intruder.range, { 0.0625, 10 }, (intruder.rangeFlags & 7) << 15);
    add(0131, intruder.altitude, { 100, 7 }, (intruder.altitudeFlags & 3) << 19);
    add(0132, intruder.bearing, { 0.17578125, 10 }, (intruder.bearingFlags & 7) << 15);
}

void TrafficInputs::AddWords(WordBatch& words) const
{
    auto add = [&](uint8_t label, SignalStatus status, uint32_t data) {
        if (status != statusNoData)
            words.Add(LinkWords::EncodeDiscrete(label, status, 0, data));
    };
    const auto &a = word013.fields, &c = word016.fields, &e = word270.fields, &f = word274.fields;
    add(0013, word013.value.status,
        uint32_t(word013.value.value) << 20 | a[2] << 13 | a[1] << 11 | (a[0] != 0) << 10);
    add(0015, word015.status, Hundreds(word015, 0x7F) << 10 | Hundreds(word015Second, 0x7F) << 17);
    add(0016, word016.value.status,
        (word016.value.value & 0xFFF) << 17 | c[3] << 14 | c[2] << 12 | c[1] << 11 | c[0] << 10);
    words.AddBnr(0203, 0, word203, { 1, 17 });
    add(0270, word270.value.status,
        uint32_t(e[3]) << 26 | e[2] << 23 | e[1] << 20 | e[0] << 17 | Hundreds(word270.value, 0x3F) << 10);
    add(0274, word274.value.status, uint32_t(f[1]) << 25 | f[0] << 22);
    words.AddBnr(0320, 0, word320, { 0.0055, 15 });
    add(0350, word350.status, LinkWords::DataBits(word350));
    if (count < 0)
        return;

    const uint32_t listed = std::min<uint32_t>(count, intruders.size());
    constexpr uint32_t listBegins = 0x12000000, listEnds = 0x3000000;
    const uint32_t frame = uint32_t(trafficWord) << 19 | (3 * listed + 2) << 8;
    add(0357, statusNormal, listBegins | frame);
    for (uint32_t i = 0; i < listed; i++)
        AddIntruder(intruders[i], i, words);
    add(0357, statusNormal, listEnds | frame);
}
