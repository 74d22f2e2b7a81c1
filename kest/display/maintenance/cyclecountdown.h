#pragma once

#include <cstdint>

// A timer that counts its task's cycles. Once it has run out, Tick is true until it is restarted.
class CycleCountdown {
public:
    void Set(uint32_t cycles) { reload = remaining = cycles; }
    void Expire() { remaining = 0; }
    void Stop() { running = false; }

    void Restart()
    {
        remaining = reload;
        running = true;
    }

    bool Tick()
    {
        if (running && remaining > 0)
            remaining--;
        return running && remaining == 0;
    }

    // For what is done at regular times.
    bool TickAndRestart()
    {
        bool due = Tick();
        if (due)
            Restart();
        return due;
    }

private:
    uint32_t reload = 0, remaining = 0;
    bool running = true;
};
