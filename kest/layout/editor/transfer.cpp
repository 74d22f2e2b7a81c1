#include "kest/layout/editor/transfer.h"

#include <cstring>

HGLOBAL MakeTransferBlock(const PanelTransferRecord& record)
{
    const HGLOBAL block = GlobalAlloc(GHND | GMEM_SHARE, sizeof record + 1);
    if (!block)
        return nullptr;
    memcpy(GlobalLock(block), &record, sizeof record);
    GlobalUnlock(block);
    return block;
}

bool ReadTransferBlock(HGLOBAL block, PanelTransferRecord* record)
{
    if (GlobalSize(block) < sizeof *record)
        return false;
    memcpy(record, GlobalLock(block), sizeof *record);
    GlobalUnlock(block);
    record->name[sizeof record->name - 1] = record->description[sizeof record->description - 1] = 0;
    return true;
}
