// The display's twelve ARINC 429 inputs: two rows of six, each row on a channel of its own.
#pragma once

#include "kest/display/common/linkprotocol.h"

class ArincPortTable {
public:
    static constexpr int rows = 2, inputs = 6;

    static constexpr int GetChannel(int row) { return row == 0 ? 3 : 7; }
    static constexpr uint16_t GetPort(int row, int input) { return BusCode::arincInput + 8 * input + row; }

    static void SetDevice(int row, int input, int32_t device);
    static int32_t FindDevice(uint16_t port); // InputDevice::none for any other code

private:
    static inline int32_t devices[rows][inputs] = {};
};
