#pragma once

#include <cstdint>

// Asks the pilot to calibrate when the magnetometer has no calibration, or not the one that the setup knows.
class MagCalReminder {
public:
    void Update(int port); // draws too; asks the sensor through this transmit port, NavDisplayTask's

private:
    uint8_t sequence = 0;
    bool headingWasInvalid = false;
};
