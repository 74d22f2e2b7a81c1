#include "kest/blocks/app.h"
#include "kest/lessons/events/show/text.h"
#include "kest/lessons/events/trainer/monitor.h"
#include "kest/lessons/player/clpn.h"
#include "kest/main/core/shareddata.h"
#include "tools/bench/bench.h"

#include <layertest.h>

// A trigger or monitor of so many conditions, none of which is ever true.
static YLPE_Event Watching(const EventKind& kind, size_t components)
{
    YLPE_Trigger trigger;
    for (size_t index = 0; index < components; index++) {
        trigger.components.push_back({ .variable = 0, .value = "200", .relation = YLPE_TrigComp::greater });
        trigger.expression += (index > 0 ? " | " : "") + YLPE_TrigCompLabel(index);
    }
    return { .kind = &kind, .data = trigger };
}

// The player alone, with lessons that come as the editor's tests do.
static Bench::Area lessonFrames("Lesson player", [] {
    const SharedDataTable tableBefore = SharedData;
    AppInterface app;
    app.instance = GetModuleHandleA(nullptr);
    app.mainWindow = CreateWindowExA(0, "STATIC", "", WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, 0, 0, 1280,
        960, nullptr, nullptr, nullptr, nullptr);
    SharedData.GAPP = &app;
    CRtx executive;
    CLPN player("CLPN@bench");
    player.Run(RtxMode::Initialise, 0.1);
    double speed = 100;
    const SimulationVariable offered[] = { Variable("speed", speed) };
    ReadTriggerCatalogue("speed, Speed, 0", offered);

    auto hundredFrames = [&] {
        for (int frame = 0; frame < 100; frame++) {
            player.PreRun();
            player.Run(RtxMode::Step, 0.1);
        }
    };
    auto measure = [&](const char* name, EventList events) {
        Mailbox()->test = YLPE_Lesson { .segments = { { .events = std::move(events) } } };
        hundredFrames();
        Layer::WaitUntilIdle();
        if (player.published.running)
            Bench::Measure(name, hundredFrames);
    };
    Bench::Measure("100 frames without a lesson", hundredFrames);

    EventList events;
    for (int32_t index = 0; index < 10; index++)
        events.push_back(
            { .kind = &textKind, .data = YLPE_TextEvData { .text = "Text", .rect = { 0, 60 * index } } });
    events.push_back(Watching(triggerKind, 50));
    measure("100 frames: trigger of 50, 10 windows", events);

    events.assign(20, Watching(monitorKind, 5));
    events.push_back(Watching(triggerKind, 1));
    measure("100 frames: 20 monitors of 5 components", events);

    player.Run(RtxMode::Shutdown, 0.1);
    DestroyWindow(app.mainWindow);
    SharedData = tableBefore;
});
