// The two pages of the panel's properties: its place, and what a virtual panel shows.
#include "kest/layout/editor/clayout.h"

#include "kest/layout/editor/controls.h"
#include "kest/layout/editor/designpixels.h"

#include <utility>

constexpr int tabControl = 1282, generalDialog = 186, optionDialog = 190;
constexpr int nameField = 1283, sizeCombo = 1282, aspectBox = 1017;
constexpr int xField = 1284, yField = 1285, widthField = 1286, heightField = 1287; // in placeFields' order
constexpr int virtualBox = 1310, viewportXField = 1320, viewportYField = 1322, scaleCombo = 1014;

struct PlaceField {
    int id;
    int Box::*part;
};

constexpr PlaceField placeFields[] = { { xField, &Box::x }, { yField, &Box::y }, { widthField, &Box::width },
    { heightField, &Box::height } };

static bool IsTypedIn(HWND page, int id) { return GetFocus() == GetDlgItem(page, id); }

// The field tells its page of the change, as if it had been typed.
static void ShowNumber(HWND page, int id, int number) { SetDlgItemInt(page, id, UINT(number), TRUE); }

static void SelectSize(HWND page, const Box& place)
{
    const HWND combo = GetDlgItem(page, sizeCombo);
    Send(combo, CB_SETCURSEL,
        Send(combo, CB_FINDSTRINGEXACT, -1, SizeText({ place.width, place.height }).c_str()));
}

bool CLAYOUT::InitPanelTabs(HWND dialog)
{
    return panelProps.tabs.Init(GetDlgItem(dialog, tabControl), generalDialog, optionDialog);
}

void CLAYOUT::ShowPanelTab() { panelProps.tabs.Show(input.instance, Bound<&CLAYOUT::PanelPageProc>); }

INT_PTR CLAYOUT::PanelPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_INITDIALOG)
        lParam == generalPage ? InitGeneralPage(page) : InitOptionPage(page);
    else if (message == WM_COMMAND)
        OnPanelPageCommand(page, LOWORD(wParam), HIWORD(wParam));
    else if (message == WM_KEYDOWN && (wParam == VK_RETURN || wParam == VK_ESCAPE))
        PostMessageA(GetParent(page), WM_COMMAND, wParam == VK_RETURN ? IDOK : IDCANCEL, 0);
    return FALSE;
}

static WNDPROC xEditProcedure; // the field's own

LRESULT CLAYOUT::XEditProc(HWND edit, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_KEYDOWN && (wParam == VK_RETURN || wParam == VK_ESCAPE))
        return SendMessageA(GetParent(edit), message, wParam, lParam);
    if (message == WM_GETDLGCODE && wParam != VK_TAB)
        return DLGC_WANTALLKEYS | DLGC_HASSETSEL;
    return CallWindowProcA(xEditProcedure, edit, message, wParam, lParam);
}

void CLAYOUT::InitGeneralPage(HWND page)
{
    const VARE_LAYOUTPANEL& row = panelProps.row;
    const Box place = ShownPlace(row);
    SetDlgItemTextA(page, nameField, row.name.c_str());
    for (const SIZE& size : SizesOf(row.name))
        Send(GetDlgItem(page, sizeCombo), CB_ADDSTRING, 0, SizeText(size).c_str());
    Send(GetDlgItem(page, sizeCombo), CB_ADDSTRING, 0, "Percent...");
    SelectSize(page, place);
    CheckDlgButton(page, aspectBox, BST_CHECKED);
    xEditProcedure = reinterpret_cast<WNDPROC>(SetWindowLongA(
        GetDlgItem(page, xField), GWL_WNDPROC, reinterpret_cast<LONG_PTR>(Bound<&CLAYOUT::XEditProc>)));
    for (const PlaceField& field : placeFields)
        ShowNumber(page, field.id, place.*field.part);
}

void CLAYOUT::InitOptionPage(HWND page)
{
    VARE_LAYOUTPANEL& row = panelProps.row;
    const bool isVirtual = IsVirtualPanel(row.name);
    if (isVirtual) {
        const Box place = ShownPlace(row);
        row.kind = virtualPanel;
        SetPlacement(row, place);
    }
    CheckDlgButton(page, virtualBox, isVirtual);
    EnableItems(page, { virtualBox }, false);
    EnableItems(page, { viewportXField, viewportYField, scaleCombo }, isVirtual);
    ShowNumber(page, viewportXField, row.viewportX);
    ShowNumber(page, viewportYField, row.viewportY);
    const HWND scales = GetDlgItem(page, scaleCombo);
    Send(scales, CB_ADDSTRING, 0, "100%");
    Send(scales, CB_ADDSTRING, 0, "50%");
    Send(scales, CB_SETCURSEL, row.scaleX == 1 && row.scaleY == 1 ? 0 : 1);
}

void CLAYOUT::OnPanelPageCommand(HWND page, int id, int code)
{
    VARE_LAYOUTPANEL& row = panelProps.row;
    if (id >= xField && id <= heightField && code == EN_CHANGE) {
        TakePlaceField(page, id);
    } else if (id == sizeCombo && code == CBN_SELCHANGE) {
        TakeChosenSize(page);
    } else if (id == aspectBox) {
        published.keepAspect = !published.keepAspect;
    } else if ((id == viewportXField || id == viewportYField) && code == EN_CHANGE) {
        TakeViewportField(page, id);
    } else if (id == scaleCombo && code == CBN_SELCHANGE) {
        TakeChosenScale(page);
    } else if (id == virtualBox) {
        row.kind = row.kind == plainPanel ? virtualPanel : plainPanel;
        EnableItems(page, { viewportXField, viewportYField, scaleCombo }, row.kind == virtualPanel);
    }
}

void CLAYOUT::TakePlaceField(HWND page, int id)
{
    VARE_LAYOUTPANEL& row = panelProps.row;
    const SIZE full = FullSizeOf(row);
    const int number = ItemNumber(page, id);
    Box place = ShownPlace(row);
    if (std::exchange(place.*placeFields[id - xField].part, number) == number)
        return;
    SetPlacement(row, place);
    if (id != widthField && id != heightField)
        return;
    if (IsTypedIn(page, id) && IsDlgButtonChecked(page, aspectBox) && full.cx > 0 && full.cy > 0) {
        const double ratio = id == widthField ? double(full.cy) / full.cx : double(full.cx) / full.cy;
        ShowNumber(page, id == widthField ? heightField : widthField, Pixels(number * ratio));
    }
    SelectSize(page, ShownPlace(row));
}

void CLAYOUT::TakeChosenSize(HWND page)
{
    VARE_LAYOUTPANEL& row = panelProps.row;
    const std::vector<SIZE> sizes = SizesOf(row.name);
    const auto chosen = size_t(SendDlgItemMessageA(page, sizeCombo, CB_GETCURSEL, 0, 0));
    if (chosen < sizes.size())
        SetRowSize(row, sizes[chosen].cx, sizes[chosen].cy);
    else
        ScalePanels(row, -1);
    const Box place = ShownPlace(row);
    ShowNumber(page, widthField, place.width);
    ShowNumber(page, heightField, place.height);
    SelectSize(page, place);
    PublishRow(row);
}

void CLAYOUT::TakeViewportField(HWND page, int id)
{
    VARE_LAYOUTPANEL& row = panelProps.row;
    const int number = ItemNumber(page, id);
    int& viewport = id == viewportXField ? row.viewportX : row.viewportY;
    if (std::exchange(viewport, number) != number && IsTypedIn(page, id))
        PublishRow(row);
}

void CLAYOUT::TakeChosenScale(HWND page)
{
    VARE_LAYOUTPANEL& row = panelProps.row;
    const float scale = SameIgnoringCase(ItemText(page, scaleCombo), "100%") ? 1 : 0.5f;
    if (row.scaleX == scale && row.scaleY == scale)
        return;
    row.scaleX = row.scaleY = scale;
    const double factor = scale == 1 ? 2 : 0.5;
    ShowNumber(page, viewportXField, ToInt32(row.viewportX * factor));
    ShowNumber(page, viewportYField, ToInt32(row.viewportY * factor));
    PublishRow(row);
}

// Also while the other page is in front: OK would put the panel back otherwise.
void CLAYOUT::ShowLivePlace()
{
    const HWND page = panelProps.tabs.Page(generalPage);
    for (const PlaceField& field : placeFields) {
        const int live = followed.design.*field.part;
        if (live != ShownPlace(panelProps.row).*field.part && !IsTypedIn(page, field.id))
            ShowNumber(page, field.id, live);
    }
}

void CLAYOUT::ShowLiveViewport()
{
    VARE_LAYOUTPANEL& row = panelProps.row;
    const HWND page = panelProps.tabs.Page(optionPage);
    auto show = [&](int id, int& viewport, int live) {
        if (!page || !IsTypedIn(page, id))
            ShowNumber(page, id, viewport = live);
    };
    const POINT live = ViewportInDesign(followed.view, *config);
    show(viewportXField, row.viewportX, live.x);
    show(viewportYField, row.viewportY, live.y);
}
