// Writes the flight display's setup file from a readable text: displaysetup SETUP.txt PfdSystemSetup.bin
#include "kest/display/maintenance/setup/systemsetup.h"
#include "kest/main/core/coptions.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <openfile.h>

// The model comes first, because choosing it resets the others.
constexpr struct {
    const char *section, *key;
    void (SystemSetup::*set)(int32_t);
} keys[] = {
    { "AIRCRAFT", "MODEL", &SystemSetup::SetModel },
    { "SHOWN", "TRIM", &SystemSetup::SetTrimAnnunciation },
    { "SHOWN", "HORIZON_MARKS", &SystemSetup::SetHorizonMarks },
    { "SHOWN", "V_SPEEDS", &SystemSetup::SetVSpeedsShown },
    { "SHOWN", "AUTOPILOT_LAMPS", &SystemSetup::SetApAnnunciation },
};

// It knows nothing but its model, from which the make follows.
struct NewDisplay final : Win32PlatformApi {
    bool ReadSetupFile(void* buffer, size_t length) override
    {
        memcpy(buffer, options.data(), std::min(length, sizeof options));
        return true;
    }
    OptionBlock options {};
};

static int Fail(const char* what, const char* name)
{
    fprintf(stderr, "displaysetup: %s %s\n", what, name);
    return 1;
}

int main(int count, char** arguments)
{
    if (count != 3)
        return Fail("needs", "SETUP.txt PfdSystemSetup.bin");
    COptionFile text("");
    if (text.LoadPath(arguments[1]) != 0)
        return Fail("cannot read", arguments[1]);

    NewDisplay display;
    text.GetInt("AIRCRAFT", "MODEL", &display.options[SystemSetup::modelWord]);
    systemSetup.SetPlatform(display);
    systemSetup.Load();
    for (const auto& key : keys) {
        int value = 0;
        if (text.GetInt(key.section, key.key, &value) != 0)
            return Fail("misses the key", key.key);
        (systemSetup.*key.set)(value);
    }

    OptionBlock block = systemSetup.GetOptionBlock();
    if (!ReplaceWholeFile(arguments[2], { reinterpret_cast<const char*>(block.data()), sizeof block }))
        return Fail("cannot write", arguments[2]);
    return 0;
}
