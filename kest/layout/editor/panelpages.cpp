// The two pages of the panel's properties: its place, and what a virtual panel shows.
#include "kest/layout/editor/clayout.h"

#include "kest/layout/editor/controls.h"
#include "kest/layout/editor/designpixels.h"

#include <utility>

constexpr int tabControl = 1282, generalDialog = 186, optionDialog = 190;
constexpr int nameField = 1283, sizeCombo = 1282, aspectBox = 1017;
constexpr int xField = 1284, yField = 1285, widthField = 1286, heightField = 1287;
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
    return panelTabs.Init(GetDlgItem(dialog, tabControl), generalDialog, optionDialog);
}

void CLAYOUT::ShowPanelTab() { panelTabs.Show(instance, Bound<&CLAYOUT::PanelPageProc>); }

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
    const Box place = ShownPlace(editedRow);
    SetDlgItemTextA(page, nameField, editedRow.name.c_str());
    for (const SIZE& size : SizesOf(editedRow.name))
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
    const bool isVirtual = IsVirtualPanel(editedRow.name);
    if (isVirtual) {
        const Box place = ShownPlace(editedRow);
        editedRow.kind = virtualPanel;
        SetPlacement(editedRow, place);
    }
    CheckDlgButton(page, virtualBox, isVirtual);
    EnableItems(page, { virtualBox }, false);
    EnableItems(page, { viewportXField, viewportYField, scaleCombo }, isVirtual);
    ShowNumber(page, viewportXField, editedRow.viewportX);
    ShowNumber(page, viewportYField, editedRow.viewportY);
    const HWND scales = GetDlgItem(page, scaleCombo);
    Send(scales, CB_ADDSTRING, 0, "100%");
    Send(scales, CB_ADDSTRING, 0, "50%");
    Send(scales, CB_SETCURSEL, editedRow.scaleX == 1 && editedRow.scaleY == 1 ? 0 : 1);
}

void CLAYOUT::OnPanelPageCommand(HWND page, int id, int code)
{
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
        editedRow.kind = editedRow.kind == plainPanel ? virtualPanel : plainPanel;
        EnableItems(page, { viewportXField, viewportYField, scaleCombo }, editedRow.kind == virtualPanel);
    }
}

void CLAYOUT::TakePlaceField(HWND page, int id)
{
    const SIZE full = FullSizeOf(editedRow);
    const int number = ItemNumber(page, id);
    Box place = ShownPlace(editedRow);
    if (std::exchange(place.*placeFields[id - xField].part, number) == number)
        return;
    SetPlacement(editedRow, place);
    if (id != widthField && id != heightField)
        return;
    if (IsTypedIn(page, id) && IsDlgButtonChecked(page, aspectBox) && full.cx > 0 && full.cy > 0) {
        const double ratio = id == widthField ? double(full.cy) / full.cx : double(full.cx) / full.cy;
        ShowNumber(page, id == widthField ? heightField : widthField, Pixels(number * ratio));
    }
    SelectSize(page, ShownPlace(editedRow));
}

void CLAYOUT::TakeChosenSize(HWND page)
{
    const std::vector<SIZE> sizes = SizesOf(editedRow.name);
    const auto chosen = size_t(SendDlgItemMessageA(page, sizeCombo, CB_GETCURSEL, 0, 0));
    if (chosen < sizes.size())
        SetRowSize(editedRow, sizes[chosen].cx, sizes[chosen].cy);
    else
        ScalePanels(editedRow, -1);
    const Box place = ShownPlace(editedRow);
    ShowNumber(page, widthField, place.width);
    ShowNumber(page, heightField, place.height);
    SelectSize(page, place);
    PublishRow(editedRow);
}

void CLAYOUT::TakeViewportField(HWND page, int id)
{
    const int number = ItemNumber(page, id);
    int& viewport = id == viewportXField ? editedRow.viewportX : editedRow.viewportY;
    if (std::exchange(viewport, number) != number && IsTypedIn(page, id))
        PublishRow(editedRow);
}

void CLAYOUT::TakeChosenScale(HWND page)
{
    const float scale = SameIgnoringCase(ItemText(page, scaleCombo), "100%") ? 1 : 0.5f;
    if (editedRow.scaleX == scale && editedRow.scaleY == scale)
        return;
    editedRow.scaleX = editedRow.scaleY = scale;
    const double factor = scale == 1 ? 2 : 0.5;
    ShowNumber(page, viewportXField, ToInt32(editedRow.viewportX * factor));
    ShowNumber(page, viewportYField, ToInt32(editedRow.viewportY * factor));
    PublishRow(editedRow);
}

// Also while the other page is in front: OK would put the panel back otherwise.
void CLAYOUT::ShowLivePlace()
{
    const HWND page = panelTabs.Page(generalPage);
    for (const PlaceField& field : placeFields) {
        const int live = followed.design.*field.part;
        if (live != ShownPlace(editedRow).*field.part && !IsTypedIn(page, field.id))
            ShowNumber(page, field.id, live);
    }
}

void CLAYOUT::ShowLiveViewport()
{
    const HWND page = panelTabs.Page(optionPage);
    auto show = [&](int id, int& viewport, int live) {
        if (!page || !IsTypedIn(page, id))
            ShowNumber(page, id, viewport = live);
    };
    const POINT live = ViewportInDesign(followed.view, *config);
    show(viewportXField, editedRow.viewportX, live.x);
    show(viewportYField, editedRow.viewportY, live.y);
}
