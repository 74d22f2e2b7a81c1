// The setup task's two ports on the data bus, which its pages, keys and procedures share.
#pragma once

#include "kest/display/common/telegram.h"
#include "kest/display/devices/busports.h"

#include <string_view>

// A block of calibration data, which a part of the sensor unit stores.
struct ConfigBlock {
    static constexpr int TelegramLength(int valueCount) { return 44 + 4 * valueCount; } // bytes

    uint8_t type;
    std::string_view name, date; // up to 16 and 10 characters; a placeholder is sent as it is
    std::span<const float> values; // up to 12
};

// Any thread may send: a download asks for the sensors' versions from its own.
class SetupPorts : private BusPorts {
public:
    void Open();
    using BusPorts::Discard;
    using BusPorts::Input;
    using BusPorts::Output;
    using BusPorts::Read;

    void Request(uint16_t code, int channel, std::initializer_list<uint8_t> bytes); // to a board
    void Command(uint16_t code, std::initializer_list<uint8_t> bytes = {}); // to another task
    void AnnounceCalibration(); // so that the health server does not log what it does to the sensors

    void SendTelegram(SensorPart part, uint8_t id, const void* payload, int length);
    void SendConfigBlock(SensorPart part, const ConfigBlock& block);
    void SendVersionRequest(uint8_t& sequence, uint8_t part);

private:
    std::mutex sending;
};

extern SetupPorts setupPorts;
