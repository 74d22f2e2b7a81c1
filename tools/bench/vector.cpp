#include "tests/kest/vlx2/gallery/sheet.h"
#include "tests/temporaryfolder.h"
#include "tools/bench/bench.h"

static void MeasureLoading(Sheet& sheet)
{
    const TemporaryFolder folder;
    const std::string path = folder + "/large.olb";
    VLXObjectLibrary& library = sheet.library;
    const VLXList<VLXCommandList*> samples = library.Objects();
    for (int i = samples.GetCount(); i < 1000; i++)
        library.NewObject(nullptr)->Assign(samples.GetAtIndex(i % samples.GetCount()));
    library.colors.RemoveAll(); // each load takes new pens
    library.fonts.RemoveAll();
    VLXsaveObjectLibrary(&library, path.c_str());
    Bench::Measure("load a library of 1,000 objects", [&] { VLXloadObjectLibrary(&library, path.c_str()); });
}

static Bench::Area vectors("Vector library", [] {
    Sheet sheet(withGDI);
    const VLXObjectLibrary& library = SampleLibrary(sheet);
    Bench::Measure("a frame of instruments, 1024 x 768", [&] {
        sheet.Begin();
        DrawFlightFrame(library);
        VLXdrawView();
    });
    Bench::Measure("1,000 characters", [] {
        for (double y = 0; y < 20 * 30; y += 30)
            VLXtext({ 10, y }, vlxSizeM, 0, vlxLeft, vlxTop,
                "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-/.%:*+()<>[]=");
        VLXcloseViewInit(); // draws the lines that wait
    });
    MeasureLoading(sheet);

    VLXcreateView(sheet.window, "turned", 0, 0, 400, 400, 0);
    VLXrotateView("turned", 90);
    Bench::Measure("show a turned view, 400 x 400", VLXdrawView);
});
