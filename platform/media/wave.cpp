#include "platform/media/wave.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace Layer {

constexpr uint16_t integers = 1, floats = 3, extensible = 0xFFFE;
constexpr size_t fileHead = 12, chunkHead = 8; // bytes: "RIFF", a length, "WAVE"; a name, a length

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
    for (size_t at = fileHead; at + chunkHead <= file.size();) {
        size_t size = NumberAt<uint32_t>(file, at + 4);
        if (file.substr(at, 4) == name)
            return file.substr(at + chunkHead, size);
        at += chunkHead + size + size % 2;
    }
    return {};
}

static int16_t Sample(std::string_view bytes, bool isFloat)
{
    if (isFloat)
        return int16_t(std::fmin(std::fmax(NumberAt<float>(bytes, 0), -1.0f), 1.0f) * INT16_MAX);
    if (bytes.size() == 1)
        return int16_t((uint8_t(bytes[0]) - 128) * 256); // 8 bits have no sign
    return NumberAt<int16_t>(bytes, bytes.size() - 2);
}

bool IsWave(std::string_view file)
{
    return file.size() >= fileHead && file.starts_with("RIFF") && file.substr(8, 4) == "WAVE";
}

std::shared_ptr<const Sound> DecodeWave(std::string name, std::string_view file)
{
    if (!IsWave(file))
        return nullptr;
    constexpr size_t codingAt = 0, channelsAt = 2, rateAt = 4, bitsAt = 14, extendedCodingAt = 24;
    std::string_view format = Chunk(file, "fmt "), data = Chunk(file, "data");
    uint16_t coding = NumberAt<uint16_t>(format, codingAt);
    if (coding == extensible)
        coding = NumberAt<uint16_t>(format, extendedCodingAt);
    size_t channels = NumberAt<uint16_t>(format, channelsAt), width = NumberAt<uint16_t>(format, bitsAt) / 8;
    uint32_t rate = NumberAt<uint32_t>(format, rateAt);
    bool isKnown = (coding == integers && width >= 1 && width <= 4) || (coding == floats && width == 4);
    if (!isKnown || channels == 0 || rate == 0 || rate > uint32_t(highestRate))
        return nullptr;

    auto sound = std::make_shared<Sound>(Sound { std::move(name), int(rate) });
    size_t frameSize = channels * width;
    sound->frames.reserve(data.size() / frameSize);
    for (; data.size() >= frameSize; data.remove_prefix(frameSize)) {
        auto sample
            = [&](size_t channel) { return Sample(data.substr(channel * width, width), coding == floats); };
        if (channels <= 2) {
            sound->frames.push_back({ sample(0), sample(channels - 1) });
            continue;
        }
        int64_t sum = 0; // speech may have a channel of its own
        for (size_t channel = 0; channel < channels; channel++)
            sum += sample(channel);
        const auto middle = int16_t(std::clamp<int64_t>(2 * sum / int64_t(channels), INT16_MIN, INT16_MAX));
        sound->frames.push_back({ middle, middle });
    }
    return sound;
}

}
