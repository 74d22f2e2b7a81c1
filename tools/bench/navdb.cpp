#include "kest/navdb/loadall.h"
#include "kest/navdb/nearest.h"
#include "tools/bench/bench.h"

static void MeasureDatabase()
{
    Bench::Measure("load 60,000 records", [] { NDBloadAll(LARGE_NAVDB); });
    Bench::Report("memory", NDBmemoryUsage(), "MB");
    Bench::Measure("search all of them at once", [] { NDBnearest(45, 10, true); });

    double latitude = 0; // each jump starts a new search
    Bench::Measure("search, 10 slices", [&] {
        latitude = latitude > 40 ? 0 : latitude + 1;
        for (int i = 0; i < 10; i++)
            NDBnearest(latitude, 10, false);
    });
}

static Bench::Area navdb("Navigation database", MeasureDatabase);
