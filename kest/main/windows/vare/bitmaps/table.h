// The bitmap sets of a panel file that is being written: those that are used, and each once.
#pragma once

#include <string>
#include <vector>

struct VARE_PANEL;
struct VARE_BITMAPSET;

class BitmapTable {
public:
    void Add(const VARE_BITMAPSET* set); // unless it is null, or its like is there
    std::string FieldOf(const VARE_BITMAPSET* set) const; // "@BMAP_012"

    std::vector<const VARE_BITMAPSET*> sets;

private:
    int NumberOf(const VARE_BITMAPSET& set) const;
};

int IBIScollectBitmapSets(
    const VARE_PANEL* panel, BitmapTable* table); // how many; the background is the first
void IBISfileSaveBitmaps(std::string& file, const VARE_PANEL& panel, const BitmapTable& table);
