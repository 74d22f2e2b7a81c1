// A panel on its way into a layout: from a thumbnail, in a drag, on the clipboard.
#pragma once

#include <cstdint>
#include <windows.h>

struct [[gnu::packed]] PanelTransferRecord {
    char name[50] = {}, description[100] = {};
    int32_t x = 0, y = 0, width = 0, height = 0;
};
static_assert(sizeof(PanelTransferRecord) == 166);

// The caller owns the block, which has a zero byte behind the record.
HGLOBAL MakeTransferBlock(const PanelTransferRecord& record);
bool ReadTransferBlock(HGLOBAL block, PanelTransferRecord* record); // false for one that is too short
