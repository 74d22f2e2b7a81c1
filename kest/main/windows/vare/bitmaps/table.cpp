#include "kest/main/windows/vare/bitmaps/table.h"

#include "kest/components/print.h"
#include "kest/main/windows/vare/core/panel.h"

static bool IsSameFrame(const VARE_BITMAPFRAME& a, const VARE_BITMAPFRAME& b)
{
    return SameIgnoringCase(a.name, b.name) && a.source == b.source && a.width == b.width
        && a.height == b.height;
}

// The file names alone don't tell: two sets may be two parts of one picture.
static bool IsSameSet(const VARE_BITMAPSET& a, const VARE_BITMAPSET& b)
{
    if (!std::ranges::equal(a.frames, b.frames, IsSameFrame))
        return false;
    return a.mask && b.mask ? IsSameSet(*a.mask, *b.mask) : !a.mask && !b.mask;
}

int BitmapTable::NumberOf(const VARE_BITMAPSET& set) const
{
    auto isSame = [&](const VARE_BITMAPSET* other) { return IsSameSet(set, *other); };
    return int(std::ranges::find_if(sets, isSame) - sets.begin());
}

void BitmapTable::Add(const VARE_BITMAPSET* set)
{
    if (set && NumberOf(*set) == int(sets.size()))
        sets.push_back(set);
}

std::string BitmapTable::FieldOf(const VARE_BITMAPSET* set) const
{
    return Printed("@BMAP_%03d", NumberOf(*set));
}

// An object that names a file is drawn from the panel's set of that name, when there is one.
static const VARE_BITMAPSET* SetOf(const VARE_DRAWOBJECT& object, const VARE_PANEL& panel)
{
    int set = object.objectName.empty() ? -1 : IBISfindBitmapForImage(object.objectName, panel);
    return set < 0 ? object.bitmaps : &panel.bitmapSets[set];
}

int IBIScollectBitmapSets(const VARE_PANEL* panel, BitmapTable* table)
{
    *table = {};
    auto addPictures = [&](const auto& pictures) {
        for (const Picture& picture : pictures)
            table->Add(picture.bitmaps);
    };
    auto addSets = [&](const auto& sets) {
        for (const VARE_BITMAPSET* set : sets)
            table->Add(set);
    };
    table->Add(panel->backgroundBitmaps);
    for (const VARE_HOTSPOT& hotspot : panel->hotspots)
        addPictures(hotspot.states);
    for (const VARE_ELEMENT& element : panel->elements)
        addPictures(element.states);
    for (const VARE_SLIDER& slider : panel->sliders)
        addPictures(std::array { slider.track, slider.knob });
    for (const VARE_ANIMATION& animation : panel->animations)
        addSets(animation.frames);
    for (const VARE_LIST& list : panel->lists)
        addSets(std::array { list.normal.bitmaps, list.selected.bitmaps, list.third.bitmaps });
    for (const VARE_DRAWOBJECT& object : panel->drawObjects)
        table->Add(SetOf(object, *panel));
    for (const VARE_IMAGELIST& list : panel->imageLists)
        addSets(list.bitmapSets);
    return int(table->sets.size());
}

static void WriteFrame(std::string& file, const VARE_BITMAPSET& set, int setNumber, int number)
{
    const VARE_BITMAPFRAME& frame = set.frames[number];
    file += number > 0 ? Printed("@BMAP%d", number) : "@BMAP";
    Print(file, "_%03d:%s,%d,%d,%d,%d,%d,%d", setNumber, frame.name.c_str(),
        frame.width == frame.bitmap.width ? 0 : frame.width,
        frame.height == frame.bitmap.height ? 0 : frame.height, frame.source.x, frame.source.y,
        frame.source.width, frame.source.height);
    if (set.mask && number < int(set.mask->frames.size()) && !set.mask->frames[number].name.empty())
        Print(file, ",%s", set.mask->frames[number].name.c_str());
    file += "\n";
}

void IBISfileSaveBitmaps(std::string& file, const VARE_PANEL&, const BitmapTable& table)
{
    file += "//Bitmaps\n";
    for (int set = 0; set < int(table.sets.size()); set++) {
        for (int frame = 0; frame < int(table.sets[set]->frames.size()); frame++) {
            if (!table.sets[set]->frames[frame].name.empty())
                WriteFrame(file, *table.sets[set], set, frame);
        }
    }
}
