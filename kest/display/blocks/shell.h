// The last 64 inputs of the bezel. Every reader keeps its own place in the ring.
#pragma once

#include "kest/display/blocks/blockclient.h"
#include "kest/display/common/bezelcodes.h"

constexpr char shellBlock[] = "PFD_SHELL_DATA";

struct [[gnu::packed]] ShellInput {
    int32_t cycles = 0; // for which the slot was the next to be written
    int32_t writes = 0;
    int32_t code = 70; // no control has it
    uint8_t pressed = 0; // of a key
    int32_t steps = 0; // of a knob
    uint8_t codeStatus = StatusValid;
    uint8_t pressedStatus = StatusNoData;
    uint8_t stepsStatus = StatusNoData;
    uint8_t spareStatus = StatusNoData;
};
static_assert(sizeof(ShellInput) == 21);

struct [[gnu::packed]] ShellData {
    static constexpr uint32_t slots = 64;

    ShellInput& NextSlot() { return inputs[(newest + 1) % slots]; }
    void Store(int code, bool pressed, int steps);

    ShellInput inputs[slots];
    uint32_t newest = 0;
};
static_assert(sizeof(ShellData) == 1348);

class ShellDataClient : public BlockClient {
public:
    ShellDataClient()
        : BlockClient(shellBlock)
    {
    }

    bool Open() override { return accessor.Open(GetName(), false); }
    float GetTimeout() const override { return 1000; }
    uint32_t GetSequence() override { return sequence++; } // a bezel that nobody touches is not stale
    bool Read() override { return accessor.Read(&ring); }

    void Refresh(); // unlike that of other clients: reads, and drops every input that has come so far
    bool PopInput(ShellInput& input);

private:
    ShellData ring;
    DataBlockAccessor accessor { sizeof(ShellData) };
    uint32_t lastTaken = 0;
    uint32_t sequence = 0;
};
