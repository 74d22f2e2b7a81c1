// The ARINC 429 input to which a navigator or a VHF receiver is wired, with the words of the present cycle.
#pragma once

#include "kest/display/devices/busports.h"

#include <array>

class ReceiverInput {
public:
    // Takes the first input that the setup gives to the device. False, and nothing changed, when it has none.
    bool Find(int32_t device);

    void Clear() { count = 0; }
    void Take(const DatabusMessage& message); // if it came from this input
    std::span<const uint32_t> Words() const { return { words.data(), count }; } // labels in natural order

    int row = 0;
    uint16_t portCode = 0;
    int channel = otherChannel;

private:
    std::array<uint32_t, 1000> words {};
    size_t count = 0;
};
