#pragma once

#include "kest/display/common/telegramdecoder.h"

// The sensor unit's last answer to a command, as it lies in the telegram; zeros until one has come.
struct Acknowledgement {
    static Acknowledgement Last()
    {
        return TelegramDecoder::Instance().GetAckRecord().At<Acknowledgement>(8);
    }

    uint8_t part; // which part of the unit answers
    uint8_t length, id; // of the telegram that it answers
    uint8_t spare;
    uint8_t sequence;
    uint8_t result;
};
