// The pictures that a panel gives its list views and tree views.
#pragma once

#include "kest/VIWIN/imagelist.h"
#include "kest/main/windows/vare/core/names.h"

#include <span>
#include <string>
#include <vector>

struct VARE_PANEL;
struct VARE_BITMAPSET;
class BitmapTable;
class PanelRecord;

struct VARE_IMAGELIST {
    std::string name;
    IImageList images; // without a handle until it is built; owned by the panel
    std::vector<const VARE_BITMAPSET*> bitmapSets; // null for one that the panel doesn't have
};

void IBISfileLoadImageList(PanelRecord& record, VARE_IMAGELIST& list, VARE_PANEL& panel);
void IBISfileSaveImageLists(std::string& file, const VARE_PANEL& panel, const BitmapTable& bitmaps);
void IBISfreeImageLists(VARE_PANEL& panel);

// A picture that is missing is left out, so the later ones move up; without the first there is no list.
int IBISbuildImageList(VARE_IMAGELIST* list, const VARE_PANEL* panel);

// The first set with this file name, among a panel's or those of a list; -1 when there is none.
int IBISfindBitmapForImage(Text file, const VARE_PANEL& panel);
int IBISfindBitmapForImage(Text file, std::span<const VARE_BITMAPSET* const> sets);
