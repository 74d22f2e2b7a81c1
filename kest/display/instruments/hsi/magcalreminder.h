#pragma once

#include <cstdint>

// Asks for a calibration when the magnetometer has none, or not the one that the setup remembers.
class MagCalReminder {
public:
    void Update(int port); // draws too; its questions to the sensor leave by that transmit port

private:
    uint8_t sequence = 0;
    bool headingWasInvalid = false;
};
