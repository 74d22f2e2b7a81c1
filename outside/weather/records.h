// Reads what the weather receiver sends the display: answers, and the packets that carry products.
#pragma once

#include "outside/weather/products.h"

#include <functional>

namespace Weather {

enum RecordType : uint8_t {
    channelSet = 64,
    identity = 128,
    switchedOff = 129,
    serviceSet = 144,
    noted = 145,
    status = 192,
    channelAsked = 202, // announces channelSet
    packet = 208,
    packetFollows = 234, // announces a packet
};

class RecordReader {
public:
    std::function<void(RecordType, std::string_view payload)> onRecord;
    std::function<void(Product)> onProduct; // complete ones only

    // What the receiver has sent at one time. An unknown or cut record ends the reading.
    void Take(std::string_view bytes);

private:
    void TakePacket(std::string_view payload);

    std::string product; // as far as it has come
    size_t announced = 0; // the whole product's length; 0 between products
};

}
