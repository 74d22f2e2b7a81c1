// What a test sees and decides of the simulation that it loads.
#pragma once

#include <atomic>
#include <string>
#include <windows.h>

struct TestSimulation {
    std::atomic<double> progress = 0;
    std::atomic<bool> ready = false;
    std::atomic<bool> isUnsaved = false; // its window stays when it is closed
    std::atomic<HWND> window = nullptr;
    std::atomic<int> stops = 0, keys = 0;
    std::string commandLine, moduleName;
    SIZE size {};
};

// Exported as Control.
using GetTestSimulation = TestSimulation*();
