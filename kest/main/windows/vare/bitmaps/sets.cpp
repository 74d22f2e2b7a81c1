#include "kest/main/windows/vare/bitmaps/sets.h"

#include "kest/components/warning.h"
#include "kest/main/windows/vare/core/panel.h"
#include "kest/main/windows/vare/files/reading.h"
#include "kest/main/windows/vare/files/record.h"

#include <cmath>

constexpr int mostFrames = 1000;

static VARE_BITMAPFRAME& FrameOf(VARE_BITMAPSET& set, int number)
{
    if (number >= int(set.frames.size()))
        set.frames.resize(number + 1);
    return set.frames[number];
}

void StartWithFirstFrame(VARE_BITMAPSET& set)
{
    const VARE_BITMAPFRAME& first = set.frames[0];
    set.bitmap = first.bitmap;
    set.source.Set(first.source);
    set.size = { first.width, first.height };
    set.frame = 0;
}

// "@BMAP_003:" is the first frame of set 3, "@BMAP12_003:" its frame 12.
void IBISfileLoadBitmap(PanelRecord& record, VARE_PANEL& panel)
{
    std::string_view frameDigits = record.key.substr(std::string_view("@BMAP").size());
    int number = frameDigits.starts_with('_') ? 0 : ToNumber(frameDigits);
    if (record.number < 0 || record.number >= int(panel.bitmapSets.size()) || number < 0
        || number >= mostFrames)
        return;

    std::string name = LowerCase(record.Next());
    if (name.find(".bmp") == name.npos) {
        ShowMessage("ERROR Message", "IBISfileLoadBitmap(): %s\nThe bitmap field cannot be empty.",
            CurrentPanelFile().c_str());
        AbandonLoading();
        return;
    }
    const VARE_BITMAP* bitmap = IBISbmpAdd(panel.folder + "\\" + name);
    if (!bitmap)
        return;

    VARE_BITMAPSET& set = panel.bitmapSets[record.number];
    VARE_BITMAPFRAME& frame = FrameOf(set, number);
    frame = { .name = name, .bitmap = *bitmap };
    record.Read(frame.width);
    record.Read(frame.height);
    record.Read(frame.source);
    frame.width = frame.width ? frame.width : bitmap->width;
    frame.height = frame.height ? frame.height : bitmap->height;
    if (number == 0)
        StartWithFirstFrame(set);

    std::string_view maskName = record.Next();
    if (maskName.empty())
        return;
    set.mask.Make().isMask = true;
    VARE_BITMAPFRAME& mask = FrameOf(*set.mask, number);
    mask = frame;
    mask.name = maskName;
    const VARE_BITMAP* maskBitmap = IBISbmpAdd(panel.folder + "\\" + mask.name);
    mask.bitmap = maskBitmap ? *maskBitmap : VARE_BITMAP {};
    if (number == 0)
        StartWithFirstFrame(*set.mask);
}

SIZE VARE_BITMAPSET::DrawnSize() const
{
    const Box& part = source.current;
    return part.HasArea() ? SIZE { part.width, part.height } : SIZE { bitmap.width, bitmap.height };
}

SIZE VARE_BITMAPSET::NominalSize() const
{
    const bool isFrame = frame >= 0 && frame < int(frames.size());
    if (!isFrame || source.current.HasArea())
        return DrawnSize();
    return { frames[frame].width, frames[frame].height };
}

void IBISbmpSetSelectFrame(VARE_BITMAPSET* set, int frame)
{
    if (frame == set->frame || frame < 0 || frame >= int(set->frames.size()))
        return;
    set->frame = frame;
    set->bitmap = set->frames[frame].bitmap;
    set->source.current = set->frames[frame].source;
}

int IBISbmpSetNearestFrame(const VARE_BITMAPSET* set, double width, double height, double* distance)
{
    int nearest = -1;
    *distance = 0;
    for (const VARE_BITMAPFRAME& frame : set->frames) {
        if (!frame.bitmap)
            continue;
        bool isPart = frame.source.HasArea();
        double away = std::abs(width - (isPart ? frame.source.width : frame.width))
            + std::abs(height - (isPart ? frame.source.height : frame.height));
        if (nearest < 0 || away < *distance) {
            nearest = NumberOf(&frame, set->frames);
            *distance = away;
        }
    }
    return nearest;
}

// Among the first four frames, one without a name goes by that of the next.
static std::string NameOfFrame(const VARE_BITMAPSET& set, size_t frame)
{
    constexpr size_t last = 3;
    while (set.frames[frame].name.empty() && frame < last && frame + 1 < set.frames.size())
        frame++;
    return set.frames[frame].name;
}

void IBISbmpSetToList(const VARE_BITMAPSET* set, VARE_BITMAPLIST* list)
{
    list->frames.clear();
    for (const VARE_BITMAPFRAME& frame : set->frames)
        list->frames.push_back(
            { NameOfFrame(*set, list->frames.size()), frame.width, frame.height, frame.source });
    if (list->mask && set->mask)
        IBISbmpSetToList(set->mask.get(), list->mask.get());
}
