// The rows of the current layout: finding, adding and removing them, and the places that they hold.
#include "kest/layout/editor/clayout.h"

#include "kest/layout/editor/designpixels.h"
#include "kest/main/windows/vare/core/tree.h"

VARE_LAYOUT* CLAYOUT::CurrentLayout(VARE_CONFIG* config, int* index)
{
    if (config->currentName.empty())
        return nullptr;
    if (index)
        *index = IBIScfgIndexOf(config->currentName, config);
    return IBISfindConfig(config->currentName, config);
}

VARE_LAYOUTPANEL* CLAYOUT::FindRowByName(VARE_CONFIG* config, Text name)
{
    VARE_LAYOUT* layout = name.empty() ? nullptr : CurrentLayout(config);
    return layout ? FindByName(layout->panels, name) : nullptr;
}

// By the given name, else by the panel's own, else by that of the panel's file.
VARE_LAYOUTPANEL* CLAYOUT::FindPanelRow(Text name, VARE_CONFIG* config, int* index) const
{
    VARE_LAYOUTPANEL* row = FindRowByName(config, name);
    if (const PanelTableRow* entry = row ? nullptr : CatalogueEntry(name); entry && entry->panel) {
        row = FindRowByName(config, entry->panel->name);
        row = row ? row : FindRowByName(config, entry->panel->fileName);
    }
    if (row && index)
        *index = int(row - CurrentLayout(config)->panels.data());
    return row;
}

const PanelTableRow* CLAYOUT::CatalogueEntry(Text name) const
{
    const VARE_PANEL* panel = IBISfindPanel(panelSystem.root, name);
    const auto entry = std::ranges::find(*input.catalogue, panel, &PanelTableRow::panel);
    return panel && entry != input.catalogue->end() ? &*entry : nullptr;
}

std::vector<SIZE> CLAYOUT::SizesOf(Text name) const
{
    const PanelTableRow* entry = CatalogueEntry(name);
    return entry ? entry->sizes : std::vector<SIZE> {};
}

// A virtual panel has other panels on it, and is shown in a window that is smaller than itself.
bool CLAYOUT::IsVirtualPanel(Text name) const
{
    const PanelTableRow* entry = CatalogueEntry(name);
    return entry && entry->hasSubPanels;
}

bool CLAYOUT::GetPanelFullSize(Text name, int* width, int* height) const
{
    const std::vector<SIZE> sizes = SizesOf(name);
    if (sizes.empty())
        return false;
    *width = sizes[0].cx;
    *height = sizes[0].cy;
    return true;
}

bool CLAYOUT::QueryPanelFullSize(Text name, int* width, int* height) const
{
    GetPanelFullSize(name, width, height);
    return true;
}

// Of a panel that isn't in the catalogue, the size that it is shown with.
SIZE CLAYOUT::FullSizeOf(const VARE_LAYOUTPANEL& row) const
{
    Box size = ShownPlace(row);
    QueryPanelFullSize(row.name, &size.width, &size.height);
    return { size.width, size.height };
}

// Whether the row's place is that of a window through which a part of the panel is seen.
bool CLAYOUT::IsWindowed(const VARE_LAYOUTPANEL& row) const
{
    return row.kind == virtualPanel || (row.kind == plainPanel && IsVirtualPanel(row.name));
}

// The one of a row's four places that the user sees and edits.
Box CLAYOUT::ShownPlace(const VARE_LAYOUTPANEL& row) const
{
    if (row.popup.editPopup)
        return (IsWindowed(row) ? row.popup.windowRect : row.popup.rect).pixels;
    return (IsWindowed(row) ? row.windowRect : row.rect).pixels;
}

void CLAYOUT::SetPlacement(VARE_LAYOUTPANEL& row, const Box& place) const
{
    VARE_PLACEMENT& whole = row.popup.editPopup ? row.popup.rect : row.rect;
    VARE_PLACEMENT& seen = row.popup.editPopup ? row.popup.windowRect : row.windowRect;
    const VARE_PLACEMENT before = whole; // the whole panel's only where it differs from the seen part's
    const bool hasWholeSize = before.pixels.HasArea() && before.pixels != seen.pixels;
    whole = seen = PlacementOf(place, *config);
    if (IsWindowed(row) && row.panel) {
        row.kind = virtualPanel; // or the file would get the whole panel's place
        const SIZE design = row.panel->designSize;
        whole = hasWholeSize ? before : PlacementOf({ 0, 0, design.cx, design.cy }, *config);
    }
}

void CLAYOUT::SetRowSize(VARE_LAYOUTPANEL& row, int width, int height) const
{
    const Box place = ShownPlace(row);
    SetPlacement(row, { place.x, place.y, width, height });
}

void CLAYOUT::PublishRow(const VARE_LAYOUTPANEL& row)
{
    if (!CurrentLayout(config))
        return;
    Expect(row);
    const POINT viewport = row.kind == virtualPanel ? POINT { row.viewportX, row.viewportY } : POINT {};
    published.panelName = row.name;
    published.x = followed.window.x - input.layoutOffsetX;
    published.y = followed.window.y - input.layoutOffsetY;
    published.width = followed.window.width;
    published.height = followed.window.height;
    published.viewX = ViewportInWindow(viewport, *config).x;
    published.viewY = ViewportInWindow(viewport, *config).y;
    published.scaleX = row.scaleX;
    published.scaleY = row.scaleY;
    requests.placePanelCountdown = requestFrames;
}

void CLAYOUT::MoveRow(VARE_LAYOUTPANEL& row, const Box& place)
{
    const Box before = ShownPlace(row);
    SetPlacement(row, place);
    PublishRow(row);
    SetModified(true);
    BringToFront(row, before);
}

// The record's corner is in pixels of the main window, its size in those of the design.
bool CLAYOUT::AddPanelRow(const PanelTransferRecord& record)
{
    VARE_LAYOUT* layout = CurrentLayout(config);
    if (!layout) {
        Ask(window, "There is active layout.", MB_ICONERROR);
        return false;
    }
    if (layout->panels.size() >= panelCapacity)
        return false;
    VARE_LAYOUTPANEL row { .name = record.name, .panel = IBISfindPanel(panelSystem.root, record.name) };
    if (FindPanelRow(row.name, config)) {
        Ask(window, "Panel [" + row.name + "] already exist on this layout.", MB_ICONERROR);
        return false;
    }
    if (!row.panel || !row.panel->parent)
        return false;
    if (IsVirtualPanel(row.name)) {
        row.kind = virtualPanel;
        row.scaleX = float(row.panel->scaleX);
        row.scaleY = float(row.panel->scaleY);
        layout->isVirtual = true;
    }
    const Box corner = ToDesignPixels(
        { record.x + input.layoutOffsetX, record.y + input.layoutOffsetY }, *config, *layout);
    MoveRow(layout->panels.emplace_back(row), { corner.x, corner.y, record.width, record.height });
    SetShowPanelCoords(true);
    return true;
}

bool CLAYOUT::RemovePanelRow()
{
    int index;
    const VARE_LAYOUTPANEL* row = FindPanelRow(input.selectedPanel, config, &index);
    if (!row)
        return false;
    VARE_LAYOUT& layout = *CurrentLayout(config);
    if (row->kind == virtualPanel)
        layout.isVirtual = false; // even if another virtual panel stays
    layout.panels.erase(layout.panels.begin() + index);
    SetModified(true);
    return true;
}
