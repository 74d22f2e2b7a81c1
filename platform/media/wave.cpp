#include "platform/media/wave.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>

namespace Layer {

constexpr uint16_t integers = 1, floats = 3, extensible = 0xFFFE;

// 0 beyond the end.
template <typename Number> static Number NumberAt(std::string_view bytes, size_t offset)
{
    Number number = 0;
    if (offset + sizeof number <= bytes.size())
        std::memcpy(&number, &bytes[offset], sizeof number);
    return number;
}

static std::string_view Chunk(std::string_view file, std::string_view name)
{
    for (size_t at = 12; at + 8 <= file.size();) {
        size_t size = NumberAt<uint32_t>(file, at + 4);
        if (file.substr(at, 4) == name)
            return file.substr(at + 8, size);
        at += 8 + size + size % 2;
    }
    return {};
}

static int16_t Sample(std::string_view bytes, bool isFloat)
{
    if (isFloat)
        return int16_t(std::fmin(std::fmax(NumberAt<float>(bytes, 0), -1.0f), 1.0f) * INT16_MAX);
    if (bytes.size() == 1)
        return int16_t((uint8_t(bytes[0]) - 128) * 256); // only these have no sign
    return NumberAt<int16_t>(bytes, bytes.size() - 2);
}

// How loud a channel is on either side.
struct Speaker {
    float left, right;
};

// In the order of the channels, whose bits stand in the format's mask. A low-frequency channel repeats the
// others.
static std::vector<Speaker> SpeakersOf(uint32_t mask, size_t channels)
{
    constexpr float aside = 0.7f;
    constexpr Speaker known[] = { { 1, 0 }, { 0, 1 }, { aside, aside }, { 0, 0 }, { aside, 0 }, { 0, aside },
        { 1, 0 }, { 0, 1 }, { aside, aside }, { aside, 0 }, { 0, aside } };
    constexpr uint32_t usual[] = { 0, 0x4, 0x3, 0x7, 0x33, 0x37, 0x3F, 0x70F, 0x63F };
    if (size_t(std::popcount(mask)) != channels || mask >> std::size(known))
        mask = channels < std::size(usual) ? usual[channels] : 0x3;
    if (channels == 1)
        return { { 1, 1 } };
    std::vector<Speaker> speakers;
    float left = 0, right = 0;
    for (size_t bit = 0; bit < std::size(known) && speakers.size() < channels; bit++) {
        if (!(mask >> bit & 1))
            continue;
        speakers.push_back(known[bit]);
        left += known[bit].left;
        right += known[bit].right;
    }
    for (Speaker& speaker : speakers) // together they are no louder than one may be
        speaker = { speaker.left / std::max(left, 1.0f), speaker.right / std::max(right, 1.0f) };
    return speakers;
}

bool IsWave(std::string_view file)
{
    return file.size() >= 12 && file.starts_with("RIFF") && file.substr(8, 4) == "WAVE";
}

std::shared_ptr<const Sound> DecodeWave(std::string name, std::string_view file)
{
    if (!IsWave(file))
        return nullptr;
    std::string_view format = Chunk(file, "fmt "), data = Chunk(file, "data");
    uint16_t coding = NumberAt<uint16_t>(format, 0);
    if (coding == extensible)
        coding = NumberAt<uint16_t>(format, 24);
    size_t channels = NumberAt<uint16_t>(format, 2), width = NumberAt<uint16_t>(format, 14) / 8;
    uint32_t rate = NumberAt<uint32_t>(format, 4);
    bool isKnown = (coding == integers && width >= 1 && width <= 4) || (coding == floats && width == 4);
    if (!isKnown || channels == 0 || rate == 0 || rate > uint32_t(highestRate))
        return nullptr;

    auto sound = std::make_shared<Sound>(Sound { std::move(name), int(rate) });
    const bool hasMask = NumberAt<uint16_t>(format, 0) == extensible;
    const std::vector<Speaker> speakers = SpeakersOf(hasMask ? NumberAt<uint32_t>(format, 20) : 0, channels);
    size_t frameSize = channels * width;
    sound->frames.reserve(data.size() / frameSize);
    for (; data.size() >= frameSize; data.remove_prefix(frameSize)) {
        float left = 0, right = 0;
        for (size_t channel = 0; channel < speakers.size(); channel++) {
            const int16_t sample = Sample(data.substr(channel * width, width), coding == floats);
            left += speakers[channel].left * sample;
            right += speakers[channel].right * sample;
        }
        sound->frames.push_back({ int16_t(left), int16_t(right) });
    }
    return sound;
}

}
