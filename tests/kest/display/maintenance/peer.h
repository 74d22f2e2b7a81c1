// Plays the equipment that the trainer doesn't have: a sensor unit that answers, and the display's boards.
#pragma once

#include "kest/display/common/telegramdecoder.h"
#include "kest/display/maintenance/boardmessages.h"
#include "kest/display/maintenance/setupports.h"
#include "tests/kest/display/rig.h"

#include <set>

template <typename Number> Number NumberIn(const Bytes& bytes, size_t offset)
{
    Number number;
    std::memcpy(&number, &bytes.at(offset + sizeof number - 1) + 1 - sizeof number, sizeof number);
    return number;
}

inline Bytes operator+(Bytes first, const Bytes& second)
{
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

class Peer {
public:
    using Matrix = std::array<float, 9>;
    static constexpr Matrix mounting = { 0.989f, 0, -0.148f, 0, 1, 0.002f, 0.148f, -0.002f, 0.989f };
    static constexpr int32_t magCalId = 0x5EED;

    explicit Peer(DisplayRig& rig)
        : rig(rig)
    {
    }

    void Tick()
    {
        TakeCommands();
        if (!answers)
            return;
        rig.SendTelegram(
            TelegramRates, Bytes(6) + BytesOf(acceleration) + Bytes { modeFlags, 0, 0, ++sequence });
        if (sequence % 4 == 0)
            SpeakForBoards();
    }

    void SendFromBoard(int channel, uint16_t code, const Bytes& data)
    {
        rig.SendData(code, data, BusOfChannel(channel));
    }

    std::vector<Bytes> CommandsOf(uint8_t id) const
    {
        std::vector<Bytes> found;
        std::ranges::copy_if(
            commands, std::back_inserter(found), [&](const Bytes& one) { return one[3] == id; });
        return found;
    }

    bool answers = false; // else it only listens
    std::set<uint8_t> ignored; // the ids of commands
    uint16_t iruVersion = 0x1234;
    std::array<int16_t, 3> acceleration = { 16, -8, -640 }; // in 64ths
    uint8_t modeFlags = 0;
    Matrix matrix = mounting; // that the inertial unit holds
    Bytes label = Bytes(26); // its name and date
    std::vector<Bytes> commands; // all that came with both checksums right

private:
    void TakeCommands()
    {
        Bytes& line = rig.serial[0];
        while (line.size() >= sizeof(TelegramHeader) && line.size() >= line[4]) {
            Bytes command(line.begin(), line.begin() + std::max<int>(line[4], sizeof(TelegramHeader)));
            line.erase(line.begin(), line.begin() + command.size());
            Bytes payload(command.begin() + sizeof(TelegramHeader), command.end());
            if (command != MakeTelegram(command[3], payload, command[1], displayUnit))
                continue;
            commands.push_back(command);
            if (answers && !ignored.contains(command[3]))
                Answer(command);
        }
    }

    void Answer(const Bytes& command)
    {
        uint8_t part = command[1], id = command[3];
        auto send = [&](uint8_t answer, const Bytes& payload) {
            rig.SendSerial(0, MakeTelegram(answer, payload, displayUnit, part));
        };
        auto acknowledge = [&](uint8_t number, uint8_t result) {
            send(TelegramAck, { part, command[4], id, 0, number, result });
        };
        using Words = std::vector<int16_t>;
        auto bytesOf = [](const Words& words) {
            return Bytes(reinterpret_cast<const uint8_t*>(words.data()),
                reinterpret_cast<const uint8_t*>(words.data() + words.size()));
        };

        switch (id) {
        case 4:
            return send(TelegramAhrsEngineering,
                bytesOf({ 12, -3, 5, -9, 2, 40, 11, -25, 1500, 800, 2, 19850, -4310, 30120 })
                    + Bytes { 77, ++sequence });
        case 6:
            return send(TelegramAdcEngineering,
                bytesOf({ 0x21, 0, 8120, 0, 30510, 12, 96, 16212, 2011, 2032, 1440, 1456, 310, 305, 1876,
                    1702, 38, 2048, 3277 })
                    + Bytes { ++sequence });
        case TelegramConfigBlock:
            if (command[11] == 1)
                std::tie(label, matrix)
                    = std::tuple(Bytes(&command[18], &command[44]), NumberIn<Matrix>(command, 44));
            return acknowledge(0, 3);
        case 42:
            return send(TelegramConfigBlock,
                Bytes { 0, 255, 0, 1, 0, 0, 64, 0 } + Bytes(2) + label + BytesOf(matrix));
        case 49:
            if (command[9] == 3)
                send(TelegramMagCalId, BytesOf(magCalId));
            return acknowledge(command[8], 1);
        case 53:
            return send(TelegramIdent,
                BytesOf(part == InertialUnit ? iruVersion : uint16_t(0xA100 + part)) + Bytes(111)
                    + Bytes { command[8] });
        case 55:
            send(TelegramAduStatus, { 2, 174, 0, 0, 0 });
            return acknowledge(command.back(), 1);
        case 57:
            send(TelegramAduStatus, { uint8_t(command[8] == 1), 0, 0, 0, 0 });
            [[fallthrough]];
        case 56:
            return acknowledge(command.back(), 1);
        }
    }

    // Requests to the boards never reach the socket, so they say everything unasked.
    void SpeakForBoards()
    {
        const struct {
            int channel;
            uint32_t version;
            std::vector<uint16_t> sensed;
        } boards[] = {
            { Board::hxbChannel, 0x20040611, { 40000, 40000, 39360, 40000, 39840, 24000 } },
            { Board::bnrwChannel, 0x20040302, { 33948, 23593, 33423, 32768, 32244, 32637, 19661, 7 } },
            { Board::dlntChannel, 0x20031120, { 23800, 12, 25486, 0x1F } },
        };
        for (const auto& board : boards) {
            SendFromBoard(board.channel, Board::version, Bytes(4) + BytesOf(board.version));
            for (uint8_t index = 0; index < board.sensed.size(); index++)
                SendFromBoard(
                    board.channel, Board::sensedValue, Bytes { index, 0 } + BytesOf(board.sensed[index]));
        }
        SendFromBoard(Board::bnrwChannel, Board::secondVersion, { 0, 0, 0, 0, 0x17, 0x03 });
        SendFromBoard(Board::bnrwChannel, BusCode::discreteInput, { 1, 0, 0x80, 0, 0, 0x01 });
        SendFromBoard(
            Board::hxbChannel, Board::linkStatus, { 0x41, 0, 0, 0, 0x10, 0x27, 0x0F, 0x27, 0xE8, 0x03 });
    }

    DisplayRig& rig;
    uint8_t sequence = 0;
};
