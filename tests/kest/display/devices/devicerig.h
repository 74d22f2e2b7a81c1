// Some of the display's tasks in an aircraft of a given model, and the test as the units wired to them.
#pragma once

#include "kest/display/blocks/altimeter.h"
#include "kest/display/setup/systemsetup.h"
#include "tests/kest/display/devices/arincwords.h"
#include "tests/kest/display/rig.h"

#include <gtest/gtest.h>

// The first or the second word of a record that the display has sent, in natural label order.
inline uint32_t WordOf(const DualPortStruct& record, int place = 0)
{
    return ReadWord(record.Bytes() + 2 + 4 * place);
}

class DeviceRig : SomeTasks, public DisplayRig {
public:
    DeviceRig(std::initializer_list<Entry> tasks, int32_t model = Model::sr22,
        const std::function<void()>& options = {})
        : SomeTasks(tasks)
        , DisplayRig(*this, [&](const std::string& folder) {
            DeleteFileA((folder + "/PfdSystemSetup.bin").c_str());
            systemSetup.Load();
            systemSetup.SetModel(model);
            if (options)
                options();
        })
    {
        eachTick = [this] {
            SendData(1000, {}); // keeps the bus moving
            for (const auto& feed : feeds)
                feed();
        };
    }

    using SomeTasks::SelectSchedule;

    // In the place of the block's own task: the record is written every 100 ms, as long as it lives.
    template <typename Record> void Feed(const char* name, Record& record)
    {
        feeds.push_back([name, &record] {
            record.sequence++;
            WriteBlock(name, record);
        });
    }

    void SendWords(uint16_t code, const Words& words)
    {
        InMessages(words, [&](const auto& data) { SendData(code, BytesOf(data)); });
    }

    // Long enough for what was sent to reach the blocks.
    void Settle() { Advance(300); }

    std::vector<std::function<void()>> feeds;
};
