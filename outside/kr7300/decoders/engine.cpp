#include "outside/kr7300/decoders/engine.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <utility>

namespace Mfd {

void AirData::Take(std::string_view bytes)
{
    constexpr char escape = 0x1B;
    for (char byte : bytes) {
        const bool isData = std::exchange(isEscaped, false);
        if (!isData && byte == escape) {
            isEscaped = true;
        } else if (!isData && byte == '$') {
            if (std::exchange(count, 0) == 4)
                TakeWord({ bits });
        } else {
            bits = bits << 8 | uint8_t(byte);
            count = std::min(count + 1, 5);
        }
    }
}

void AirData::TakeWord(Word word)
{
    if (!word.HasOddParity())
        return;
    switch (word.Label()) {
    case 0203:
        return pressureAltitude.Set(word.Number(12, 1));
    case 0161:
        return densityAltitude.Set(word.Number(12, 1));
    case 0211:
        return temperature.Set(word.Number(18, 0.25));
    case 0337:
        return percentPower.Set(word.Number(17, 0.0625));
    }
}

void EngineMonitor::Take(std::string_view bytes)
{
    constexpr size_t longestLine = 1024;
    for (char byte : bytes) {
        if (byte == '\n')
            TakeLine(line);
        if (byte == '\n' || line.size() == longestLine)
            line.clear();
        else if (byte != '\r')
            line += byte;
    }
}

// Takes the text up to the next comma, and drops that comma.
static std::string_view TakeField(std::string_view& text)
{
    const std::string_view field = text.substr(0, text.find(','));
    text.remove_prefix(std::min(field.size() + 1, text.size()));
    return field;
}

void EngineMonitor::TakeLine(std::string_view text)
{
    const size_t end = text.rfind(',') + 1;
    uint32_t stated = 0;
    uint16_t sum = 0;
    if (end == 0 || text.size() < end + 4
        || std::from_chars(text.begin() + end, text.end(), stated, 16).ptr != text.end())
        return;
    text = text.substr(0, end);
    for (char character : text)
        sum += character;
    if (sum != uint16_t(stated))
        return;
    if (text.starts_with('"')) {
        header = text;
        return;
    }
    for (values.clear(); !text.empty();) {
        const std::string_view field = TakeField(text);
        std::from_chars(field.begin(), field.end(), values.emplace_back(NAN));
    }
    received.Note();
}

Value EngineMonitor::Get(std::string_view name) const
{
    std::string_view names = received.IsWithin(patience) ? header : std::string_view();
    for (size_t i = 0; i < values.size() && !names.empty(); i++) {
        const std::string_view quoted = TakeField(names);
        if (quoted.size() == name.size() + 2 && quoted.substr(1, name.size()) == name
            && std::abs(values[i]) < 1e5)
            return values[i];
    }
    return {};
}

bool EngineMonitor::HasSensors() const
{
    const size_t aircraftType = Get("AC").value_or(0) != 0; // a value, but of no sensor
    return received.IsWithin(patience) && values.size() > std::ranges::count(values, 0.0) + aircraftType;
}

}
