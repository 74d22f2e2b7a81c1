// Writes the flight display's setup file from a readable text: displaysetup SETUP.txt PfdSystemSetup.bin
#include "kest/display/setup/systemsetup.h"
#include "tools/tables/settings.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <openfile.h>

// A display as delivered: its setup file names only the aircraft's model, from which the make follows.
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
try {
    if (count != 3)
        return Fail("needs", "SETUP.txt PfdSystemSetup.bin");
    double model, trim, horizonMarks, vSpeeds, autopilotLamps;
    constexpr Range models { Model::sr20Plus, Model::sai160 }, offOrOn { optionOff, optionOn };
    const Setting settings[] = {
        { "AIRCRAFT", "MODEL", models, model },
        { "SHOWN", "TRIM", offOrOn, trim },
        { "SHOWN", "HORIZON_MARKS", offOrOn, horizonMarks },
        { "SHOWN", "V_SPEEDS", offOrOn, vSpeeds },
        { "SHOWN", "AUTOPILOT_LAMPS", offOrOn, autopilotLamps },
    };
    ReadSettings(arguments[1], settings);
    for (const Setting& setting : settings) {
        if (setting.value != int(setting.value))
            throw WrongLine(std::string(arguments[1]) + ": " + setting.key + " has no decimals");
    }

    NewDisplay display;
    display.options[SystemSetup::modelWord] = int(model);
    systemSetup.SetPlatform(display);
    systemSetup.Load();
    systemSetup.SetModel(int(model)); // first, because it resets the others
    systemSetup.SetTrimAnnunciation(int(trim));
    systemSetup.SetHorizonMarks(int(horizonMarks));
    systemSetup.SetVSpeedsShown(int(vSpeeds));
    systemSetup.SetApAnnunciation(int(autopilotLamps));

    OptionBlock block = systemSetup.GetOptionBlock();
    if (!ReplaceWholeFile(arguments[2], { reinterpret_cast<const char*>(block.data()), sizeof block }))
        return Fail("cannot write", arguments[2]);
    return 0;
} catch (const WrongLine& wrong) {
    fprintf(stderr, "%s\n", wrong.what());
    return 1;
}
