// A display of any make, whose options stay in memory.
#pragma once

#include "kest/display/setup/systemsetup.h"

#include <cstring>
#include <stdexcept>

struct AnyMake final : Win32PlatformApi {
    static void Install(const char* name)
    {
        static AnyMake platform;
        if (platform.make[0])
            throw std::logic_error(
                "there is one display in a process: run each test by itself, as ctest does");
        strncpy(platform.make.data(), name, platform.make.size() - 1);
        systemSetup.SetPlatform(platform);
        systemSetup.Load();
    }

    // As a DisplayRig's preparation, or a DeviceRig's options.
    static auto Aircraft(const char* name, int32_t model)
    {
        return [=](auto&&...) {
            Install(name);
            systemSetup.SetModel(model);
        };
    }

    bool GetDefaultMake(IdentityText& text) override
    {
        text = make;
        return true;
    }
    bool ReadSetupFile(void*, size_t) override { return true; }
    bool WriteSetupFile(const void*, size_t) override { return true; }

    IdentityText make {};
};
