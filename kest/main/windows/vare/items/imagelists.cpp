#include "kest/main/windows/vare/items/imagelists.h"

#include "kest/components/print.h"
#include "kest/main/windows/vare/bitmaps/draw.h"
#include "kest/main/windows/vare/bitmaps/table.h"
#include "kest/main/windows/vare/windows/controls.h"

void IBISfileLoadImageList(PanelRecord& record, VARE_IMAGELIST& list, VARE_PANEL& panel)
{
    constexpr size_t mostImages = 350;
    record.Read(list.name, 99, controlSeparators);
    list.bitmapSets.clear();
    std::string_view field;
    while (list.bitmapSets.size() < mostImages && !(field = record.Next(":,{} \t")).empty())
        list.bitmapSets.push_back(ItemNamedBy(field, panel.bitmapSets));
}

static bool HasPicture(const VARE_BITMAPSET* set) { return set && set->bitmap; }

void IBISfileSaveImageLists(std::string& file, const VARE_PANEL& panel, const BitmapTable& bitmaps)
{
    constexpr int perLine = 6;
    file += "//@IMAGELIST_nnn:{name}:@BMAP_nnn,...\n";
    for (const VARE_IMAGELIST& list : panel.imageLists) {
        Print(file, "@IMAGELIST_%03d:{%s}:", NumberOf(&list, panel.imageLists), list.name.c_str());
        int written = 0;
        for (const VARE_BITMAPSET* set : list.bitmapSets) {
            if (!HasPicture(set))
                continue;
            if (written > 0)
                file += written % perLine ? "," : ",\\\n          ";
            file += bitmaps.FieldOf(set);
            written++;
        }
        file += "\n";
    }
}

void IBISfreeImageLists(VARE_PANEL& panel)
{
    for (const VARE_IMAGELIST& list : panel.imageLists)
        list.images.Destroy();
    panel.imageLists.clear();
}

int IBISbuildImageList(VARE_IMAGELIST* list, const VARE_PANEL* panel)
{
    if (!panel)
        return 0;
    InitCommonControls();
    if (list->bitmapSets.empty() || !HasPicture(list->bitmapSets[0]))
        return 1;
    // Views that have the list keep it: it is emptied, and takes the size that the pictures have now.
    SIZE size = list->bitmapSets[0]->NominalSize();
    if (list->images.handle)
        list->images.SetIconSize(size.cx, size.cy);
    else
        list->images.Create(size.cx, size.cy, 5, 1, ILC_COLOR24);
    for (const VARE_BITMAPSET* set : list->bitmapSets) {
        if (!HasPicture(set))
            continue;
        HBITMAP bitmap = IBISbmpSetToDdb(set);
        list->images.Add(bitmap);
        DeleteObject(bitmap);
    }
    return 1;
}

int IBISfindBitmapForImage(Text file, std::span<const VARE_BITMAPSET* const> sets)
{
    auto found = std::ranges::find_if(
        sets, [&](const VARE_BITMAPSET* set) { return set && SameIgnoringCase(set->FileName(), file); });
    return found == sets.end() ? -1 : int(found - sets.begin());
}

int IBISfindBitmapForImage(Text file, const VARE_PANEL& panel)
{
    std::vector<const VARE_BITMAPSET*> sets;
    for (const VARE_BITMAPSET& set : panel.bitmapSets)
        sets.push_back(&set);
    return IBISfindBitmapForImage(file, sets);
}
