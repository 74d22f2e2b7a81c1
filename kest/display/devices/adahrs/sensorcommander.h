// Commands to the parts of the sensor unit. They go by the caller's transmit port to the ADAHRS task, which
// puts them on the serial line.
#pragma once

#include <cstdint>

// The codes of the loopback messages that the ADAHRS task takes. On the same channel 6 to 9 are other tasks'.
namespace SensorCommand {
constexpr uint16_t requestAdcEngineering = 0, requestAhrsEngineering = 2;
constexpr uint16_t telegram = 4; // complete, and sent as it stands
}

class SensorCommander {
public:
    static void SendVersionRequest(uint8_t& sequence, uint8_t unit, int port); // raises the sequence first
    static void SendBareCommand(uint8_t unit, int port); // asks for the magnetometer's calibration identifier

    // Any other command: a telegram with this id and payload.
    static void Send(uint8_t unit, uint8_t id, const void* payload, int length, int port);
};

// Puts a header before the payload, and answers the telegram's length.
int BuildTelegram(uint8_t* telegram, uint8_t unit, uint8_t id, const void* payload, int length);
