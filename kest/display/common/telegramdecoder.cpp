#include "kest/display/common/telegramdecoder.h"

#include <algorithm>

struct Kind {
    uint8_t unitClass;
    TelegramId id;
    int length; // the header and all that Store keeps; the header's own length byte is not looked at
};

constexpr Kind kinds[] = {
    { displayUnit, TelegramAttitude, 20 },
    { displayUnit, TelegramRates, 24 },
    { 0, TelegramEngineering, 110 },
    { displayUnit, TelegramAirData, 20 },
    { displayUnit, TelegramCountdown, 18 },
    { displayUnit, TelegramAck, 14 },
    { displayUnit, TelegramIdent, 122 },
    { displayUnit, TelegramAduStatus, 13 },
    { displayUnit, TelegramConfigBlock, 80 },
    { displayUnit, TelegramMagCalId, 12 },
    { displayUnit, TelegramAhrsEngineering, 38 },
    { displayUnit, TelegramAdcEngineering, 47 },
};

constexpr int headerSize = sizeof(TelegramHeader);
constexpr int unfinished = 0, falseStart = 1; // results of Parse, as bytes used up

TelegramDecoder& TelegramDecoder::Instance()
{
    static TelegramDecoder decoder;
    return decoder;
}

void TelegramDecoder::Decode(int count)
{
    count = std::clamp(count, 0, inputSize);
    std::copy_n(input, count, working + carried);
    int position = 0, limit = carried + count;
    while (position < limit) {
        int used = Parse(working + position, limit - position);
        if (used == unfinished)
            break;
        position += used;
    }
    carried = limit - position;
    std::memmove(working, working + position, carried);
}

constexpr int senderAt = 2, blockTypeAt = 11, matrixBlock = 1;

// Of the configuration blocks only one is of interest: the inertial unit's matrix.
static bool IsMatrixBlock(const uint8_t* telegram)
{
    return telegram[senderAt] == InertialUnit && telegram[blockTypeAt] == matrixBlock;
}

static bool IsIntact(const uint8_t* telegram, int length)
{
    const auto& header = *reinterpret_cast<const TelegramHeader*>(telegram);
    return header.check == header.ComputeChecksum()
        && header.payloadChecksum == TelegramPayloadChecksum(telegram + headerSize, length - headerSize);
}

// Returns how many bytes it has used up.
int TelegramDecoder::Parse(const uint8_t* bytes, int count)
{
    if (bytes[0] != '$')
        return falseStart;
    if (count < headerSize)
        return unfinished;
    const auto& header = *reinterpret_cast<const TelegramHeader*>(bytes);
    const Kind* kind = std::ranges::find(kinds, header.id, &Kind::id);
    if (kind == std::end(kinds) || kind->unitClass != header.unitClass)
        return falseStart;
    if (kind->id == TelegramConfigBlock && count > blockTypeAt && !IsMatrixBlock(bytes))
        return falseStart;
    if (count < kind->length)
        return unfinished;
    if (!IsIntact(bytes, kind->length))
        return falseStart;
    Store(kind->id, bytes);
    return kind->length;
}

template <typename Record> static const Record& Keep(Record& record, const uint8_t* bytes)
{
    std::memcpy(&record, bytes, sizeof record);
    return record;
}

void TelegramDecoder::Store(TelegramId id, const uint8_t* telegram)
{
    std::lock_guard lock(recordLock);
    arrivals[id]++;
    switch (id) {
    case TelegramAttitude:
        attitude = ConvertAttitude(Keep(ahrsTelegram, telegram + headerSize));
        break;
    case TelegramAirData:
        airData = ConvertAirData(Keep(adcTelegram, telegram + headerSize));
        break;
    case TelegramRates:
        rates = ConvertRates(Keep(ratesRecord, telegram));
        break;
    case TelegramCountdown:
        countdown = ConvertCountdown(Keep(countdownRecord, telegram), countdown.sequence + 1);
        break;
    case TelegramEngineering:
        engineering = ConvertEngineering(Keep(engineeringRecord, telegram));
        break;
    case TelegramAhrsEngineering:
        Keep(id5Record, telegram);
        break;
    case TelegramAdcEngineering:
        Keep(id7Record, telegram);
        break;
    case TelegramAck:
        Keep(ackRecord, telegram);
        break;
    case TelegramIdent:
        Keep(identRecord, telegram);
        break;
    case TelegramAduStatus:
        Keep(aduStatusRecord, telegram);
        break;
    case TelegramConfigBlock:
        Keep(configBlockRecord, telegram);
        break;
    case TelegramMagCalId:
        Keep(magCalIdRecord, telegram);
        break;
    }
}
