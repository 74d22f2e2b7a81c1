// What the user does to the selected panel goes into its row. A panel never stands exactly as its row says
// (places are rounded, and it takes the size of a picture that is near enough), so only what has changed
// since the last frame counts.
#include "kest/layout/editor/clayout.h"

#include "kest/layout/editor/controls.h"
#include "kest/layout/editor/designpixels.h"

void CLAYOUT::Expect(const VARE_LAYOUTPANEL& row)
{
    followed.rowName = row.name;
    followed.design = ShownPlace(row);
    followed.window = ToWindowPixels(followed.design, *config, *CurrentLayout(config));
    followed.isExpected = true;
}

void CLAYOUT::FollowSelectedPanel()
{
    if (requests.placePanelCountdown > 0)
        return; // the panel isn't at its new place yet
    VARE_LAYOUTPANEL* row = requests.showLayoutCountdown == 0 && showPanelCoords
        ? FindPanelRow(input.selectedPanel, config)
        : nullptr;
    if (!row || input.panelW < 0) {
        followed.rowName.clear();
        return;
    }
    if (followed.rowName != row->name) {
        Expect(*row);
        ReturnForToolbar(row->name);
    }
    if (input.offsetChanged && !IsWindowed(*row))
        return;
    if (followed.isExpected || GetKeyState(VK_LBUTTON) >= 0)
        followed.start = ShownPlace(*row);
    const bool isMoved = FollowPlace(*row);
    FollowView(*row);
    followed.isExpected = false;
    if (isMoved)
        BringToFront(*row, followed.start);
}

// Whether the row has taken another place.
bool CLAYOUT::FollowPlace(VARE_LAYOUTPANEL& row)
{
    const Box live { input.panelX, input.panelY, input.panelW, input.panelH }, before = followed.design;
    const Box inDesign = ToDesignPixels(live, *config, *CurrentLayout(config));
    auto take = [&](int Box::*part, int tolerance) {
        if (std::abs(live.*part - followed.window.*part) > (followed.isExpected ? tolerance : 0))
            followed.design.*part = inDesign.*part;
    };
    // The press that selects a panel may drag it already, but can't size it: any size is the expected one.
    // Only a row without a size takes that of its panel.
    const int sizeTolerance = followed.window.HasArea() ? INT32_MAX : 0;
    take(&Box::x, 2);
    take(&Box::y, 2);
    take(&Box::width, sizeTolerance);
    take(&Box::height, sizeTolerance);
    followed.window = live;
    if (followed.design == before)
        return false;
    if (panelPropsDialog) {
        Send(panelPropsDialog, panelProps.m_uiMsgPanelMove);
        return false;
    }
    SaveUndo();
    SetPlacement(row, followed.design);
    SetModified(true);
    return true;
}

void CLAYOUT::FollowView(VARE_LAYOUTPANEL& row)
{
    const bool isScaled = !followed.isExpected && input.panelScaleX != followed.scaleX
        && input.panelScaleY != followed.scaleY;
    const bool isScrolled = !followed.isExpected
        && (input.panelViewX != followed.view.x || input.panelViewY != followed.view.y);
    followed.view = { input.panelViewX, input.panelViewY };
    followed.scaleX = input.panelScaleX;
    followed.scaleY = input.panelScaleY;
    if ((!isScaled && !isScrolled) || (!panelPropsDialog && row.kind != virtualPanel))
        return;

    if (!panelPropsDialog) {
        SaveUndo();
        SetModified(true);
    }
    // An open dialog takes the change into its own copy, which Cancel drops.
    VARE_LAYOUTPANEL& taker = panelPropsDialog ? panelProps.row : row;
    if (&taker == &panelProps.row && RowOfProperties() != &row)
        return;
    if (isScaled) {
        Send(panelPropsDialog, panelProps.m_uiMsgPanelScaleChange);
        taker.scaleX = float(input.panelScaleX);
        taker.scaleY = float(input.panelScaleY);
    }
    if (isScrolled) {
        Send(panelPropsDialog, panelProps.m_uiMsgPanelViewChange);
        const POINT viewport = ViewportInDesign(followed.view, *config);
        taker.viewportX = viewport.x;
        taker.viewportY = viewport.y;
    }
}
