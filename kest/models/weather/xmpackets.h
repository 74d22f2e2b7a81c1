// What the weather receiver sends: records, some of which carry a weather product, chunk by chunk.
#pragma once

#include "kest/blocks/sxmradio.h"

#include <initializer_list>
#include <span>
#include <string>
#include <string_view>

// A record that has no room is left out.
void AppendRecord(
    XmRadioBlock& output, uint8_t type, std::initializer_list<std::span<const uint8_t>> parts = {});

// One product on its way.
class XmTransmission {
public:
    XmTransmission() { productStream.reserve(longest); }

    // Whether the file's product fits the 16 bits that announce its length. Ends one that is on its way.
    bool Fits(std::string_view file, int id);

    void Begin(std::string_view file, int id);
    void SendProductChunk(XmRadioBlock& output, int id, int subId, double latitude, double longitude);
    void End();
    bool IsRunning() const { return transmitting; }

private:
    static constexpr size_t longest = 0xFFFF;

    void SendPrefix(XmRadioBlock& output, int id, int subId, double latitude, double longitude) const;

    std::string productStream;
    bool transmitting = false, prefixSent = false;
    size_t sentCount = 0;
};
