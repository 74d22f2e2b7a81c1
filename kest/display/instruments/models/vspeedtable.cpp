#include "kest/display/instruments/models/vspeedtable.h"

#include "kest/display/setup/systemsetup.h"

#include <algorithm>
#include <array>
#include <atomic>

namespace {

using namespace Model;
using V = VSpeedTable;

constexpr V::Index columns[] = { V::stallLanding, V::stallClean, V::flapsExtended, V::normalOperating,
    V::neverExceed, V::bestAngle, V::bestRate, V::bestGlide };

struct Aircraft {
    struct Entry {
        int index;
        float value;
    };

    int32_t make;
    std::array<int32_t, 2> models;
    float speeds[std::size(columns)];
    std::array<Entry, 4> further;
};

constexpr int32_t any = -1;

constexpr Aircraft fleet[] = {
    { Make::cirrus, { sr20Plus, sr20 }, { 56, 65, 100, 165, 200, 81, 96, 96 },
        { { { V::slowestGlide, 87 }, { V::bestAngleGain, 0.0004f }, { V::bestRateLoss, 0.0005f } } } },
    { Make::cirrus, { sr22Plus, sr22 }, { 59, 70, 104, 178, 201, 78, 101, 88 },
        { { { V::slowestGlide, 87 }, { V::bestAngleGain, 0.0004f }, { V::bestRateLoss, 0.0006f } } } },
    { Make::cirrusSrv, { srv, srvPlus }, { 56, 65, 100, 165, 200, 81, 96, 96 },
        { { { V::slowestGlide, 87 }, { V::bestAngleGain, 0.0004f }, { V::bestRateLoss, 0.0005f } } } },
    { Make::lancairKit, { legacy }, { 58, 67, 120, 220, 274, 0, 0, 0 } },
    { Make::lancairKit, { superEs }, { 61, 74, 122, 174, 220, 0, 0, 0 } },
    { Make::lancairKit, { lancairIv, propJet }, { 61, 75, 132, 220, 274, 0, 0, 0 } },
    { Make::adam, { a500 }, { 76, 89, 147, 197, 225, 0, 0, 0 } },
    { Make::raytheon, { any }, { 78, 88, 140, 226, 226, 0, 0, 0 },
        { { { V::minimumControl, 86 }, { V::bestRateOneEngine, 110 }, { V::triangle, 174 },
            { V::maximumOperating, 226 } } } },
    { Make::piper, { saratogaHp }, { 63, 67, 110, 160, 191, 0, 93, 83 } },
    { Make::piper, { saratogaTc }, { 63, 67, 110, 167, 191, 0, 95, 83 } },
    { Make::piper, { piper6x, piper6xt }, { 59, 65, 113, 150, 189, 80, 90, 80 } },
    { Make::piper, { warrior }, { 44, 50, 103, 126, 160, 63, 79, 73 } },
    { Make::piper, { archer }, { 45, 50, 102, 125, 154, 64, 76, 76 } },
    { Make::piper, { arrow }, { 55, 60, 103, 146, 183, 78, 90, 79 } },
    { Make::piper, { seneca }, { 61, 67, 113, 164, 204, 83, 88, 0 },
        { { { V::minimumControl, 66 }, { V::bestAngleOneEngine, 83 }, { V::bestRateOneEngine, 88 } } } },
    { Make::piper, { seminole }, { 55, 57, 111, 169, 202, 82, 88, 0 },
        { { { V::minimumControl, 56 }, { V::bestAngleOneEngine, 82 }, { V::bestRateOneEngine, 88 } } } },
    { Make::piperPa46, { mirage }, { 58, 69, 116, 168, 198, 81, 110, 90 } },
    { Make::piperPa46, { meridian }, { 69, 79, 118, 188, 188, 95, 125, 108 },
        { { { V::maximumOperating, 188 } } } },
    { Make::symphony, { sai160 }, { 51, 60, 90, 130, 162, 70, 80, 74 } },
};

std::array<std::atomic<float>, V::count> table {}; // other rate groups read it

bool IsFor(const Aircraft& aircraft, int32_t make, int32_t model)
{
    bool named = model >= Model::none && std::ranges::count(aircraft.models, model) > 0;
    return aircraft.make == make && (named || aircraft.models[0] == any);
}

}

void VSpeedTable::Fill()
{
    std::array<float, count> speeds {};
    for (const Aircraft& aircraft : fleet) {
        if (!IsFor(aircraft, systemSetup.GetMake(), systemSetup.GetModel()))
            continue;
        for (size_t column = 0; column < std::size(columns); column++)
            speeds[columns[column]] = aircraft.speeds[column];
        for (const Aircraft::Entry& entry : aircraft.further)
            speeds[entry.index] = entry.value; // unused places put a 0 into entry 0, which is never set
    }
    std::ranges::copy(speeds, table.begin());
}

double VSpeedTable::Get(int index) { return index >= 0 && index < count ? table[index].load() : 0; }
