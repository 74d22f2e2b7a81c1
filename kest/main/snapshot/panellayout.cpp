#include "kest/main/snapshot/panellayout.h"

#include "kest/main/windows/vare/core/capture.h"
#include "kest/main/windows/vare/core/registry.h"

#include <algorithm>

static void SnapRow(SnapFields& fields, VARELayoutRow& row)
{
    fields(row.clientHeight, row.clientWidth, row.clientX, row.clientY);
    fields(row.height, row.screenWidth, row.screenHeight, row.isHalved, row.name, row.width);
    fields(row.left, row.scrollX, row.top, row.scrollY);
    row.name[sizeof row.name - 1] = 0;
}

void SnapPanelLayout(SnapFields& fields)
{
    if (!fields.Reading())
        IBIScapturePanelLayout(panelSystem.root);
    fields(layoutTable.layout);
    for (VARELayoutRow& row : layoutTable.rows)
        SnapRow(fields, row);
    fields(layoutTable.count);
    fields.Unused(1);
    layoutTable.layout[sizeof layoutTable.layout - 1] = 0;
    layoutTable.count = std::clamp(layoutTable.count, 0, VARELayoutTable::room);
    if (fields.Checking())
        checkedPanels = JudgeCapturedPanels();
}
