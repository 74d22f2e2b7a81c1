// The frames of a tank's fuel probe, nine bytes: 0xAA 0x55, two that are only passed on, the flags, and two
// factors of 16 bits whose product gives the quantity.
#pragma once

#include "kest/display/blocks/engine.h"
#include "kest/display/devices/engine/assembly.h"

class FuelFrameReceiver {
public:
    static constexpr int flagsAt = 4; // in a whole frame

    FuelFrameReceiver();

    void TakeInput(EngineByteFifo& fifo) { assembly.TakeInput(fifo); }
    void Run();
    const FuelData& GetRecord() const { return fuel; }

private:
    bool FindSync(int from, int& index);
    void Decode(const uint8_t* body);

    EngineAssembly assembly;
    bool afterFirstSync = false; // the last byte may have begun a pair
    FuelData fuel;
};
