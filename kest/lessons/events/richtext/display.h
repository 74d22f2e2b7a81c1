// The rich-text display event turns an earlier rich-text event of its list to another page.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_RTDisplayEvData {
    int32_t page = 0; // from 0; the first stands for one that isn't there
    int32_t action = 0; // only kept
    int32_t eventId = -1;
};

extern const EventKind richTextDisplayKind;

// The display events of a text go along with its pages, of which this says what each was before. Where a page
// has gone they show the one before it.
void MoveDisplayedPages(const YLPE_Event& richText, const std::vector<int>& oldPages);
