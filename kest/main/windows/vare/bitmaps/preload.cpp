#include "kest/main/windows/vare/bitmaps/preload.h"

#include "kest/VIWIN/stopwatch.h"
#include "kest/generic/include/bmpcodec.h"
#include "kest/main/windows/vare/bitmaps/scaled.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/config.h"

#include <utility>

struct WantedFrame {
    VARE_PANEL* panel;
    VARE_BITMAPSET *whole, *set; // the set may be the mask of the whole one
    int frame;
    std::string path;
    VARE_BITMAP bitmap;
};

static std::vector<WantedFrame> wanted; // the thread's while it runs
static HANDLE thread = nullptr;

bool VARE_PreloadBitmap(const std::string& path, VARE_BITMAP* bitmap)
{
    std::optional<std::string> file = ReadFromPanelFolders(path);
    if (!file || !IBISdecipherBitmap(*file) || !IBISbmpFromMemory(*file, bitmap))
        return false;
    bitmap->name = path;
    return true;
}

DWORD WINAPI IBISpreloadThread(void*)
{
    Stopwatch watch;
    watch.Start();
    for (WantedFrame& frame : wanted)
        VARE_PreloadBitmap(frame.path, &frame.bitmap);
    watch.Stop();
    watch.TraceElapsed("Loaded bitmap picture: ");
    return 0;
}

static void WantFramesOf(VARE_BITMAPSET& set, VARE_BITMAPSET& whole, VARE_PANEL& panel)
{
    if (std::ranges::count(wanted, &set, &WantedFrame::set))
        return;
    for (int i = 0; i < int(set.frames.size()); i++) {
        if (!set.frames[i].bitmap && !set.frames[i].name.empty())
            wanted.push_back({ &panel, &whole, &set, i, panel.folder + "\\" + set.frames[i].name, {} });
    }
    if (set.mask)
        WantFramesOf(*set.mask, whole, panel);
}

static void WantFramesOf(const VARE_LAYOUT& layout)
{
    for (const VARE_LAYOUTPANEL& row : layout.panels) {
        if (!row.panel)
            continue;
        for (VARE_BITMAPSET& set : row.panel->bitmapSets)
            WantFramesOf(set, set, *row.panel);
    }
}

bool IBISstartPreload()
{
    VARE_CONFIG* config = panelSystem.config;
    if (thread || !config)
        return false;
    wanted.clear();
    if (const VARE_LAYOUT* first = IBISfindConfig(IBIScfgDefaultName(config), config))
        WantFramesOf(*first);
    for (const VARE_LAYOUT& layout : config->layouts)
        WantFramesOf(layout);
    thread = CreateThread(nullptr, 0, IBISpreloadThread, nullptr, 0, nullptr);
    return thread != nullptr;
}

static void HandOver(const WantedFrame& read)
{
    VARE_BITMAPSET& whole = *read.whole;
    read.set->frames[read.frame].bitmap = read.bitmap;
    StartWithFirstFrame(whole);
    if (whole.mask)
        StartWithFirstFrame(*whole.mask);
    IBISscaleBitmapCache(&whole, read.panel->scaleX, read.panel->scaleY, true);
    IBISredrawPanel(read.panel);
}

void FinishPreload(DWORD patience)
{
    if (!thread || WaitForSingleObject(thread, patience) != WAIT_OBJECT_0)
        return;
    CloseHandle(std::exchange(thread, nullptr));
    for (const WantedFrame& frame : std::exchange(wanted, {})) {
        if (frame.bitmap)
            HandOver(frame);
    }
}
