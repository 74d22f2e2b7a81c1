// What the display's tasks behind the instruments cost in flight, and the picture of a maintenance page.
#include "kest/display/maintenance/pages/statuspages.h"
#include "kest/display/maintenance/setuptask.h"
#include "tests/kest/display/draw/glass.h"
#include "tests/kest/display/maintenance/recordedflight.h"
#include "tools/bench/bench.h"

#include <ctime>

static double MillisecondsSince(std::clock_t start)
{
    return 1000.0 * (std::clock() - start) / CLOCKS_PER_SEC;
}

static void MeasureRecording(const char* name, FlightBlocks blocks)
{
    constexpr int seconds = 100;
    FlashManager flash;
    HealthServer health;
    FdrTask recorder;
    HobbsTimeTask hobbs;
    const std::pair<Task&, int> tasks[] = { { flash, 20 }, { health, 20 }, { recorder, 40 }, { hobbs, 100 } };
    for (auto [task, period] : tasks) {
        task.Init();
        task.SetPeriod(period);
    }

    double spent = 0;
    for (int second = 0; second < seconds; second++) {
        blocks.Write();
        std::clock_t start = std::clock();
        for (int millisecond = 0; millisecond < 1000; millisecond += 20) {
            for (auto [task, period] : tasks) {
                if (millisecond % period != 0)
                    continue;
                task.Output();
                task.Input();
                task.Run();
            }
        }
        spent += MillisecondsSince(start);
    }
    Bench::Report(name, spent / seconds, "ms of processor");
    DatabusDriver::Instance().Reset();
}

// The page changes in every picture here, on the display only once a second.
static void MeasureFullestPage()
{
    constexpr int warmUp = 10, pictures = 200;
    Glass glass;
    MpuStatusPage page;
    std::array<PageEntry, 6> tabs;
    PageList list;
    list.ResetContext();
    for (PageEntry& tab : tabs) {
        tab.SetName("SystemInfo");
        tab.Bind(page);
        list.Add(tab);
    }
    list.Reset();
    page.AddKeys();

    std::clock_t start = 0;
    for (int i = -warmUp; i < pictures; i++) {
        start = i == 0 ? std::clock() : start;
        setupTask.ahrs1EngineeringClient.record.sequence++;
        glass.Frame([&] { list.DrawAll(); });
        glass.At(0, 0);
    }
    Bench::Report("the fullest page at 800 x 600", MillisecondsSince(start) / pictures, "ms of processor");
}

static Bench::Area maintenance("Flight display's maintenance", [] {
    FlightBlocks blocks;
    MeasureRecording("a second of recording", blocks);
    blocks.gps[0] = blocks.gps[1] = {};
    blocks.director = {};
    MeasureRecording("  with every receiver failed", blocks);
    MeasureFullestPage();
});
