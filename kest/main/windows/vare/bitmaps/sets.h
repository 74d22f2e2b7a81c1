// The pictures of a panel: each set holds the same picture in several sizes, or the pictures of a sequence.
#pragma once

#include "kest/main/windows/vare/bitmaps/cache.h"
#include "kest/main/windows/vare/bitmaps/owned.h"
#include "kest/main/windows/vare/core/places.h"

struct VARE_PANEL;
class PanelRecord;

struct VARE_BITMAPFRAME {
    std::string name; // as the panel file gives it
    VARE_BITMAP bitmap;
    int width = 0, height = 0; // the size that it is meant for
    Box source; // the part that is shown; without width or height the whole bitmap

    Box Shown() const { return source.HasArea() ? source : Box { 0, 0, bitmap.width, bitmap.height }; }
};

struct VARE_BITMAPSET {
    std::vector<VARE_BITMAPFRAME> frames;
    Owned<VARE_BITMAPSET> mask; // frame n of the mask belongs to frame n here
    bool isMask = false;

    VARE_BITMAP bitmap; // drawn now: a frame's, or the scaled copy
    Scaled<Box> source; // the part of it that is shown
    SIZE size {}; // as designed
    int frame = 0; // -1 while the scaled copy is drawn

    VARE_BITMAP scaledCopy;
    float scaledCopyX = 0, scaledCopyY = 0; // the scale that it was made for

    // What is drawn: the part when there is one, else the whole bitmap.
    SIZE DrawnSize() const;
    SIZE NominalSize() const; // the size in the file, or of the part that is shown
    std::string_view FileName() const { return frames.empty() ? std::string_view() : frames[0].name; }
};

// What the records of a set say, without the pictures.
struct VARE_BITMAPLIST {
    struct Frame {
        std::string name;
        int width = 0, height = 0;
        Box source;
    };
    std::vector<Frame> frames;
    Owned<VARE_BITMAPLIST> mask;
    std::string text;
};

// The set's mask is copied only into a list that has a mask already.
void IBISbmpSetToList(const VARE_BITMAPSET* set, VARE_BITMAPLIST* list);

void IBISfileLoadBitmap(PanelRecord& record, VARE_PANEL& panel);

void StartWithFirstFrame(VARE_BITMAPSET& set); // drawn until somebody asks for another frame or scale
void IBISbmpSetSelectFrame(VARE_BITMAPSET* set, int frame);

// The frame nearest to a size, and how far it is from it; -1 when there is none.
int IBISbmpSetNearestFrame(const VARE_BITMAPSET* set, double width, double height, double* distance);
