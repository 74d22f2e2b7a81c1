#include "outside/weather/records.h"

#include <algorithm>

namespace Weather {

struct RecordSize {
    RecordType type;
    size_t payload; // of a packet, without its chunk
};

constexpr size_t packetHeader = 10;
constexpr RecordSize sizes[] = { { channelSet, 3 }, { identity, 25 }, { switchedOff, 3 }, { serviceSet, 5 },
    { noted, 4 }, { status, 23 }, { channelAsked, 0 }, { packet, packetHeader }, { packetFollows, 0 } };

static uint32_t HighByteFirst(std::string_view bytes)
{
    uint32_t number = 0;
    for (uint8_t byte : bytes)
        number = number << 8 | byte;
    return number;
}

void RecordReader::Take(std::string_view bytes)
{
    while (!bytes.empty()) {
        const RecordSize* known = std::ranges::find(sizes, uint8_t(bytes[0]), &RecordSize::type);
        bytes.remove_prefix(1);
        if (known == std::end(sizes) || bytes.size() < known->payload)
            return;
        const size_t size = known->payload + (known->type == packet ? HighByteFirst(bytes.substr(2, 4)) : 0);
        if (bytes.size() < size)
            return;
        if (onRecord)
            onRecord(known->type, bytes.substr(0, size));
        if (known->type == packet)
            TakePacket(bytes.substr(0, size));
        bytes.remove_prefix(size);
    }
}

// A product begins with a chunk of its own: a mark, its length, and for texts their header. If a chunk was
// lost, the product is still unfinished when the next begins, and is dropped.
void RecordReader::TakePacket(std::string_view payload)
{
    const std::string_view chunk = payload.substr(packetHeader);
    if (HighByteFirst(payload.substr(8, 2)) != CheckOf(chunk)) {
        announced = 0;
        return;
    }
    if ((chunk.size() == 4 || chunk.size() == 26) && HighByteFirst(chunk.substr(0, 2)) == 0xABCD) {
        announced = uint8_t(chunk[2]) | uint8_t(chunk[3]) << 8;
        product = chunk.substr(4);
        return;
    }
    if (!announced)
        return;
    product += chunk;
    if (product.size() < announced)
        return;
    std::optional<Product> whole = product.size() == announced ? ReadProduct(product) : std::nullopt;
    announced = 0;
    if (whole && onProduct)
        onProduct(std::move(*whole));
}

}
