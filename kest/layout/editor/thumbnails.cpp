// The small pictures of all panels, and the ways from them into a layout.
#include "kest/layout/editor/clayout.h"

#include "kest/layout/editor/controls.h"
#include "kest/layout/editor/dragdrop.h"
#include "kest/main/windows/vare/core/tree.h"
#include "kest/main/windows/vare/navigator/miniature.h"
#include "kest/main/windows/vare/windows/panelwindow.h"

#include <cstdio>
#include <utility>

HWND CLAYOUT::CreateThumbnailView(HWND parent, int id)
{
    constexpr DWORD style = WS_CHILD | WS_BORDER | WS_HSCROLL | WS_VSCROLL | LVS_ICON | LVS_AUTOARRANGE
        | LVS_NOLABELWRAP | LVS_SINGLESEL | LVS_SHAREIMAGELISTS;
    const SIZE client = ClientSize(parent);
    const int bars = ToRect(FrameInParent(rebar ? rebar : mainToolBar)).bottom;
    const HWND list = CreateWindowExA(0, WC_LISTVIEWA, "", style, 1, bars + 4, client.cx - 2,
        client.cy - bars - FrameOf(statusBar).height - 2, parent, reinterpret_cast<HMENU>(intptr_t { id }),
        input.instance, nullptr);
    Send(list, LVM_SETEXTENDEDLISTVIEWSTYLE, 0, LVS_EX_INFOTIP);
    if (!imageList)
        imageList = CreateImageList();
    Send(list, LVM_SETIMAGELIST, LVSIL_NORMAL, imageList);
    Send(list, LVM_SETICONSPACING, 0,
        MAKELPARAM(std::max(settings.thumbWidth, 64) + 16, settings.thumbHeight + 28)); // with a label
    return list;
}

HIMAGELIST CLAYOUT::CreateImageList()
{
    const HIMAGELIST images
        = ImageList_Create(settings.thumbWidth, settings.thumbHeight, ILC_COLORDDB, 10, 1);
    ImageList_SetBkColor(images, RGB(255, 255, 255));
    return images;
}

void CLAYOUT::FillThumbnails()
{
    Send(thumbList, LVM_DELETEALLITEMS);
    thumbnails.clear();
    for (const PanelTableRow& entry : *input.catalogue)
        AddThumbnail(int(thumbnails.size()), entry);
}

void CLAYOUT::EmptyThumbnails()
{
    Send(std::exchange(thumbList, nullptr), LVM_DELETEALLITEMS);
    thumbnails.clear();
}

bool CLAYOUT::AddThumbnail(int index, const PanelTableRow& entry)
{
    const bool canBePlaced = entry.panel && entry.panel->parent; // the root stands for the main window
    const HBITMAP picture = canBePlaced && !entry.sizes.empty() ? RenderThumbnail(*entry.panel) : nullptr;
    const int image = picture ? ImageList_Add(imageList, picture, nullptr) : -1;
    DeleteObject(picture);
    if (image < 0)
        return false;
    PanelTransferRecord& record = thumbnails.emplace_back();
    SetText(record.name, entry.name);
    if (const VARE_PANEL* panel = IBISfindPanel(panelSystem.root, entry.name))
        SetText(record.description, panel->description);
    record.width = entry.sizes[0].cx;
    record.height = entry.sizes[0].cy;
    const LVITEMA item { .mask = LVIF_TEXT | LVIF_IMAGE | LVIF_PARAM,
        .iItem = index,
        .pszText = LPSTR_TEXTCALLBACKA,
        .iImage = image,
        .lParam = reinterpret_cast<LPARAM>(&record) };
    return Send(thumbList, LVM_INSERTITEM, 0, &item) >= 0;
}

static Box Fitted(SIZE source, SIZE room)
{
    if (source.cx < room.cx && source.cy < room.cy)
        return { room.cx / 2 - source.cx / 2, room.cy / 2 - source.cy / 2, source.cx, source.cy };
    const bool isWide = source.cx > source.cy;
    const double scale = isWide ? float(room.cx) / float(source.cx) : float(room.cy) / float(source.cy);
    const int width = std::min<int>(ToInt32(source.cx * scale), room.cx);
    const int height = std::min<int>(ToInt32(source.cy * scale), room.cy);
    return { isWide ? 0 : (room.cx - width) / 2, isWide ? (room.cy - height) / 2 : 0, width, height };
}

HBITMAP CLAYOUT::RenderThumbnail(const VARE_PANEL& panel) const
{
    const VARE_BITMAPSET* pictures = panel.backgroundBitmaps;
    if (pictures ? pictures->frames.empty() : !panel.backgroundRect)
        return nullptr;
    const Box source = pictures ? pictures->frames[0].Shown() : ToBox(panel.backgroundRect->rect.design);
    const RECT whole { 0, 0, settings.thumbWidth, settings.thumbHeight };
    const RECT content
        = ToRect(Fitted({ source.width, source.height }, { settings.thumbWidth, settings.thumbHeight }));

    const HDC list = GetDC(thumbList), dc = CreateCompatibleDC(list);
    const HBITMAP thumbnail = CreateCompatibleBitmap(list, settings.thumbWidth, settings.thumbHeight);
    const HGDIOBJ previous = SelectObject(dc, thumbnail);
    FillRect(dc, &whole, static_cast<HBRUSH>(GetStockObject(WHITE_BRUSH)));
    DrawMiniature(panel, 0, content, dc);
    if (!pictures)
        FrameRect(dc, &content, static_cast<HBRUSH>(GetStockObject(BLACK_BRUSH)));
    SelectObject(dc, previous);
    DeleteDC(dc);
    ReleaseDC(thumbList, list);
    return thumbnail;
}

static const PanelTransferRecord* ThumbnailAt(HWND list, int index)
{
    LVITEMA item { .mask = LVIF_PARAM, .iItem = index };
    return Send(list, LVM_GETITEM, 0, &item) ? reinterpret_cast<PanelTransferRecord*>(item.lParam) : nullptr;
}

static void GiveItemText(const PanelTransferRecord& record, LVITEMA& item)
{
    const int numbers[] = { record.x, record.y, record.width, record.height };
    if (item.iSubItem == 0)
        snprintf(item.pszText, size_t(item.cchTextMax), "%s", record.name);
    else if (item.iSubItem <= int(std::size(numbers)))
        snprintf(item.pszText, size_t(item.cchTextMax), "%d", numbers[item.iSubItem - 1]);
}

void CLAYOUT::OnThumbnailNotify(NMHDR& header)
{
    if (header.code == LVN_GETINFOTIP) {
        auto& tip = reinterpret_cast<NMLVGETINFOTIPA&>(header);
        if (const PanelTransferRecord* record
            = tip.iSubItem == 0 ? ThumbnailAt(thumbList, tip.iItem) : nullptr)
            snprintf(tip.pszText, size_t(tip.cchTextMax), "%s",
                *record->description ? record->description : record->name);
    } else if (header.code == LVN_GETDISPINFO) {
        LVITEMA& item = reinterpret_cast<NMLVDISPINFOA&>(header).item;
        if (const PanelTransferRecord* record
            = item.mask & LVIF_TEXT ? ThumbnailAt(thumbList, item.iItem) : nullptr)
            GiveItemText(*record, item);
    } else if (header.code == LVN_BEGINDRAG) {
        BeginPanelDrag(reinterpret_cast<NMLISTVIEW&>(header));
    } else if (header.code == NM_CLICK && !panelPropsDialog) {
        if (const PanelTransferRecord* record
            = ThumbnailAt(thumbList, reinterpret_cast<NMITEMACTIVATE&>(header).iItem))
            SelectPanel(record->name);
    } else if (header.code == NM_DBLCLK && !panelPropsDialog) {
        if (const PanelTransferRecord* record
            = ThumbnailAt(thumbList, int(Send(thumbList, LVM_GETNEXTITEM, -1, LVNI_SELECTED)))) {
            SaveUndo();
            AddPanelRow(*record);
        }
    }
}

// False for a panel outside the window or wholly behind others.
static bool CanBeClicked(const VARE_PANEL& panel)
{
    const HDC dc = GetDC(panel.window);
    RECT seen {};
    const int visible = GetClipBox(dc, &seen);
    ReleaseDC(panel.window, dc);
    return visible != NULLREGION;
}

// Selects only a panel that no click reaches: with the selection the keyboard leaves the list.
void CLAYOUT::SelectPanel(Text name)
{
    const VARE_LAYOUTPANEL* row = FindPanelRow(name, config);
    if (!row || !row->panel || !row->panel->isVisible || CanBeClicked(*row->panel))
        return;
    panelWindows.editPanel = row->panel;
    SetFocus(row->panel->window); // the arrows move it
}

HGLOBAL CLAYOUT::MakePanelDragData(int index) const
{
    const PanelTransferRecord* record = ThumbnailAt(thumbList, index);
    return record ? MakeTransferBlock(*record) : nullptr;
}

void CLAYOUT::BeginPanelDrag(const NMLISTVIEW& notification)
{
    STGMEDIUM medium { TYMED_HGLOBAL, { MakePanelDragData(notification.iItem) } };
    if (!medium.hGlobal)
        return;
    FORMATETC format { CLIPFORMAT(clipFormat), nullptr, DVASPECT_CONTENT, -1, TYMED_HGLOBAL };
    const Held source(new LayoutDropSource);
    const Held data(new LayoutDataObject);
    data->SetData(&format, &medium, FALSE);
    ReleaseStgMedium(&medium);
    DWORD effect;
    DoDragDrop(data.object, source.object, DROPEFFECT_MOVE | DROPEFFECT_COPY, &effect);
}

void CLAYOUT::EnableDropTarget(bool on)
{
    const bool isWanted = on && !panelPropsDialog && !managerDialog && !insertDialog;
    if (isWanted && !dropTarget) {
        dropTarget = new LayoutDropTarget(
            [this](const PanelTransferRecord& record) { DropPanelAt(record); }, CLIPFORMAT(clipFormat));
        dropTarget->AddRef();
        CoLockObjectExternal(dropTarget, TRUE, FALSE);
        RegisterDragDrop(input.mainWindow, dropTarget);
    } else if (!isWanted && dropTarget) {
        RevokeDragDrop(input.mainWindow);
        CoLockObjectExternal(dropTarget, FALSE, TRUE);
        std::exchange(dropTarget, nullptr)->Release();
        SetStatusText("No Drag/Drop");
    }
}

bool CLAYOUT::DropPanelAt(PanelTransferRecord record)
{
    POINT point { record.x, record.y };
    ScreenToClient(input.mainWindow, &point);
    record.x = point.x;
    record.y = point.y;
    SaveUndo();
    const bool isAdded = AddPanelRow(record);
    if (!isAdded)
        ClearUndo();
    return isAdded;
}

bool CLAYOUT::CopyPanelToClipboard()
{
    if (!isOpen)
        return false;
    if (input.selectedPanel.empty()) {
        Ask(window, "No selected panel", MB_ICONERROR);
        return false;
    }
    if (!OpenClipboard(window))
        return false;
    EmptyClipboard();
    PanelTransferRecord record;
    const bool isPlaced = FillTransferRecord(input.selectedPanel, &record)
        && SetClipboardData(clipFormat, MakeTransferBlock(record));
    CloseClipboard();
    return isPlaced;
}

bool CLAYOUT::FillTransferRecord(const std::string& panel, PanelTransferRecord* record)
{
    if (panel.empty() || !record)
        return false;
    if (!CurrentLayout(config)) {
        *record = {};
        return false;
    }
    if (const VARE_LAYOUTPANEL* row = FindRowByName(config, panel)) {
        const Box& place = row->rect.pixels;
        SetText(record->name, panel);
        record->x = place.x;
        record->y = place.y;
        record->width = place.width;
        record->height = place.height;
    }
    return true;
}
