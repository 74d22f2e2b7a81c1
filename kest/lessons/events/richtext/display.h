// The rich-text display event turns an earlier rich-text event of its list to another page.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_RTDisplayEvData {
    int32_t page = 0; // from 0; the first one shows in place of one that isn't there
    int32_t action = 0; // saved, but without effect
    int32_t eventId = -1;
};

extern const EventKind richTextDisplayKind;

// Keeps a text's display events on their pages when pages were inserted or deleted: oldPages has the earlier
// index of each, -1 for a new one. Events of a deleted page show the one before it.
void MoveDisplayedPages(const YLPE_Event& richText, const std::vector<int>& oldPages);
