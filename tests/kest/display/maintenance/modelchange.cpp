// Another aircraft, chosen on the maintenance pages.
#include "tests/kest/display/devices/enginelines.h"
#include "tests/kest/display/maintenance/technician.h"

#include <gtest/gtest.h>

namespace {

// At 120 kt, with the data units that this model expects on its engines.
struct InFlight : Technician {
    explicit InFlight(const Installation& installation)
        : Technician(installation)
    {
        airData = { .indicated = 120, .trueSpeed = 125, .altitude = 400, .celsius = 12 };
        eachTick = [this] {
            std::string code = systemSetup.GetModel() == Model::warrior ? "11" : "14";
            std::string line
                = EngineLine((lines++ % 2 ? code + ",25,12,2400,60,9,28,28," : simulationHeader));
            for (int channel : { 7, 1 })
                rig.SendSerial(channel, Bytes(line.begin(), line.end()));
        };
        rig.OpenGlass();
        Wait(4000);
    }

    void Choose(int32_t model)
    {
        Open(SystemTab);
        while (systemSetup.GetModel() != model)
            Press('A');
        Leave();
        Wait(4000);
    }

    std::vector<COLORREF> Picture() const
    {
        std::vector<COLORREF> pixels;
        for (int at = 0; at < 800 * 600; at += 3)
            pixels.push_back(Layer::PixelAt(at % 800, at / 800));
        return pixels;
    }

    int lines = 0;
};

struct Change {
    IdentityText make;
    int32_t from, to;
};

void PrintTo(const Change& change, std::ostream* out) { *out << change.from << "to" << change.to; }

struct ModelChange : testing::TestWithParam<Change> { };

}

TEST_P(ModelChange, ShowsAtOnceWhatADisplayShowsThatStartsWithTheModel)
{
    auto [make, from, to] = GetParam();
    Installation saved { make, { { Technician::modelWord, from } } };
    std::vector<COLORREF> changed, back;
    {
        InFlight pfd(saved);
        pfd.Choose(to);
        changed = pfd.Picture();
        OptionBlock options = pfd.SavedOptions();
        for (int word = 0; word < int(options.size()); word++)
            saved.words[word] = options[word];
        pfd.Choose(from);
        back = pfd.Picture();
    }
    InFlight pfd(saved);
    EXPECT_TRUE(pfd.Picture() == changed);
    pfd.Choose(from);
    EXPECT_TRUE(pfd.Picture() == back);
    EXPECT_FALSE(changed == back);
}

INSTANTIATE_TEST_SUITE_P(Aircraft, ModelChange,
    testing::Values(Change { { "Cirrus" }, Model::sr22, Model::sr20Plus },
        Change { { "Piper" }, Model::warrior, Model::seneca },
        Change { { "Piper PA46" }, Model::mirage, Model::meridian }));
