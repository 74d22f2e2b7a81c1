// The real drawing tasks of the flight display on blocks that a test or a scene writes. The tasks are static
// objects, so there is one set of them in a process.
#pragma once

#include "kest/display/blocks/engine.h"
#include "kest/display/blocks/flightdirector.h"
#include "kest/display/blocks/hsi.h"
#include "kest/display/blocks/shell.h"
#include "kest/display/draw/color.h"
#include "kest/display/draw/geometry.h"
#include "kest/display/setup/systemsetup.h"

#include <functional>
#include <map>
#include <memory>

class Glass;

struct Aircraft {
    const char* make = "Cirrus";
    int model = Model::sr22; // with its presets and everything shown; Model::none is a display without a file
    std::function<void()> options; // changes to systemSetup before the tasks start
};

class Instruments {
    struct Feed {
        std::shared_ptr<void> record;
        std::function<void()> write;
    };
    std::map<std::string, Feed> feeds;

public:
    // Level at 120 kt, 4,500 ft and heading 045, with the engine running and the autopilot off.
    explicit Instruments(const Aircraft& aircraft = {});

    // From its first mention on, the block is written before every frame, over what any task has written.
    template <typename Record> Record& Block(const std::string& name)
    {
        Feed& feed = feeds[name];
        if (!feed.record) {
            auto record = std::make_shared<Record>();
            DataBlockAccessor writer(sizeof(Record));
            writer.Open(name.c_str(), true);
            feed = { record, [=]() mutable {
                        if constexpr (requires { record->sequence; })
                            record->sequence++;
                        writer.Write(record.get());
                    } };
        }
        return *static_cast<Record*>(feed.record.get());
    }
    void Silence(const std::string& name); // for good: its readers find it stale after their time-out

    Ahrs1Data& ahrs = Block<Ahrs1Data>("PFD_AHRS1_DATA");
    Adc1Data& adc = Block<Adc1Data>("PFD_ADC1_DATA");
    FlightDirectorData& autopilot = Block<FlightDirectorData>("PFD_FlightDirectorData");
    EngineData& engine = Block<EngineData>("PFD_ENGINE_DATA");
    ShellData& shell = Block<ShellData>(shellBlock);

    // Cycles of 50 ms. Only Show puts one on the screen.
    void Run(int frames = 1);
    void Show(int width = 800, int height = 600);
    bool Save(const std::string& pngPath) const;

    // Each takes one frame.
    void Press(int code); // and releases
    void Hold(int code, bool down);
    void Turn(int knob, int steps);

    // Of the picture shown last, in the display's coordinates.
    Color At(float x, float y) const;
    int Count(Color colour, const Edges& area) const; // pixels close to that colour
    std::vector<uint32_t> Pixels(const Edges& area) const;

private:
    void Cycle();

    uint32_t cycle = 0;
    std::shared_ptr<Glass> glass;
    std::pair<int, int> glassSize;
};
