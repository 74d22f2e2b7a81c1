#include "kest/lessons/events/show/pointer.h"

#include "kest/VIWIN/helpers.h"
#include "kest/components/print.h"
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/engine/pictures.h"
#include "kest/lessons/model/paths.h"

using Pointer = YLPE_PointerEvData;

// Lesson files hold the index, and playback.cpp that of NW.
constexpr struct {
    const char *choice, *file, *name;
} styles[] = {
    { "N-Pointer", "ptrn", "North" },
    { "S-Pointer", "ptrs", "South" },
    { "E-Pointer", "ptre", "East" },
    { "W-Pointer", "ptrw", "West" },
    { "NE-Pointer", "ptrne", "NorthEast" },
    { "NW-Pointer", "ptrnw", "NorthWest" },
    { "SE-Pointer", "ptrse", "SouthEast" },
    { "SW-Pointer", "ptrsw", "SouthWest" },
    { "Custom-Pointer", nullptr, "Custom" },
};

// The arrow on white, and its white shape on black.
static struct {
    LoadedImage arrow, shape;
} pictures[std::size(styles)];

static bool YLPE_LoadPointerBitmap(std::string path, LoadedImage& slot)
{
    return YLPE_LoadImageFile(path, slot);
}

static void LoadPictures()
{
    for (size_t style = 0; styles[style].file; style++) {
        const std::string stem = LessonFolder() + '\\' + styles[style].file;
        YLPE_LoadPointerBitmap(stem + "1.bmp", pictures[style].arrow);
        YLPE_LoadPointerBitmap(stem + "2.bmp", pictures[style].shape);
    }
}

static void ListFields(LessonFields& fields, Pointer& pointer)
{
    fields.About("the Pointer event structure");
    fields.Byte("STYLE", pointer.style, { 0, std::size(styles) - 1 });
    fields.Rect("", pointer.rect);
    fields.Flag("IS_DISPLAYED", pointer.isDisplayed);
    fields.Unused(fields.version >= 124 ? 4 : 0);
}

static SIZE SizeOf(const YLPE_BitmapImage& arrow)
{
    const LessonScale scale = CurrentScale();
    return { LONG((arrow.width - 1) * scale.x), LONG((arrow.height - 1) * scale.y) };
}

static void YLPE_PointerEvPaint(HDC dc, const Pointer& pointer)
{
    const LoadedImage& arrow = pictures[pointer.style].arrow;
    if (!arrow.dib)
        YLPE_ErrorBox(Printed("%s pointer bitmap has not been found", styles[pointer.style].name));
    const SIZE size = SizeOf(arrow);
    YLPE_StretchBitmap(0, 0, size.cx, size.cy, 0, 0, arrow.width, arrow.height, arrow, dc, SRCCOPY);
}

static bool YLPE_PointerEvHitTest(POINT point, const Pointer& pointer)
{
    const LoadedImage& arrow = pictures[pointer.style].arrow;
    const RECT rect
        = { pointer.rect.x, pointer.rect.y, pointer.rect.x + arrow.width, pointer.rect.y + arrow.height };
    return PtInRect(&rect, point);
}

namespace {

class PointerWindow : public DisplayWindow {
public:
    explicit PointerWindow(const Opening& opening)
        : DisplayWindow(opening)
    {
        closingMessage = WM_LBUTTONDBLCLK;
        writesPosition = false;
    }

private:
    LessonRect& Rect() override { return event->As<Pointer>().rect; }
    void Paint(HDC dc) override { YLPE_PointerEvPaint(dc, event->As<Pointer>()); }

    void Place() override
    {
        LessonRect& rect = Rect();
        if (!rect.HasSize() && role == WindowRole::position && rect.x == 0 && rect.y == 0)
            rect.y = GetSystemMetrics(SM_CYCAPTION);
        const SIZE size = SizeOf(pictures[event->As<Pointer>().style].arrow);
        rect = { rect.x, rect.y, std::max(size.cx, 0), std::max(size.cy, 0) };
        YLPE_PlaceWindow(window, rect, false);
        CutToShape({});
    }

    // The mouse is captured, so a double click anywhere closes the arrow, also one without a picture.
    void Opened() override
    {
        if (role == WindowRole::lesson)
            return;
        SendMessageA(engine.eventDialog, refreshMessage, 0, 0);
        SetCapture(window);
    }

    void YLPE_PointerEvDrag(POINT point)
    {
        if (!anchor)
            return;
        Rect().x += point.x - anchor->x;
        Rect().y += point.y - anchor->y;
        anchor = point;
        YLPE_PlaceWindow(window, Rect(), true);
        SendMessageA(engine.eventDialog, refreshMessage, 0, 0);
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM, LPARAM lParam) override
    {
        if (message == WM_SIZE && IsPlaced())
            CutToShape({});
        if ((message == WM_ACTIVATE || message == WM_MOUSEACTIVATE) && role != WindowRole::lesson)
            SetCapture(window);
        if (role != WindowRole::position)
            return {};
        if (message == WM_LBUTTONDOWN
            && YLPE_PointerEvHitTest(LessonPointOf(window, lParam), event->As<Pointer>()))
            anchor = LessonPointOf(window, lParam);
        else if (message == WM_MOUSEMOVE)
            YLPE_PointerEvDrag(LessonPointOf(window, lParam));
        else if (message == WM_LBUTTONUP)
            anchor.reset();
        return {};
    }

    std::optional<POINT> anchor; // while it is dragged
};

constexpr DLGPROC YLPE_PointerEvWndProc = DisplayWindow::Procedure<PointerWindow>;

bool YLPE_PointerEvStart(YLPE_Event& event)
{
    return !YLPE_IsWindowShown(event.state.window)
        && HasOpened(OpenDisplayWindow(event, plainWindow, YLPE_PointerEvWndProc));
}

void YLPE_PointerEvEditPosition(YLPE_Event& event)
{
    OpenPositionWindow(event, plainWindow, YLPE_PointerEvWndProc);
}

// A smaller picture stands in the middle, a larger one is shrunk.
void YLPE_PointerEvPreview(HWND dialog, HDC dc, const Pointer& pointer)
{
    constexpr int previewArea = 354;
    const auto& [arrow, shape] = pictures[pointer.style];
    if (!shape.dib)
        return;
    RECT area {};
    GetWindowRect(GetDlgItem(dialog, previewArea), &area);
    ScreenToClientRect(dialog, &area);
    const int roomX = area.right - area.left + 1, roomY = area.bottom - area.top + 1;
    const int width = std::min<int>(arrow.width, roomX), height = std::min<int>(arrow.height, roomY);
    const int x = area.left + (roomX - width) / 2, y = area.top + (roomY - height) / 2;
    YLPE_StretchBitmap(x, y, width, height, 0, 0, arrow.width, arrow.height, shape, dc, SRCPAINT);
    YLPE_StretchBitmap(x, y, width, height, 0, 0, arrow.width, arrow.height, arrow, dc, SRCAND);
}

class PointerDialog : public EventDialogOf<Pointer> {
public:
    static constexpr int styleBox = 103;

    PointerDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        for (const auto& style : styles)
            Send(styleBox, CB_ADDSTRING, 0, style.choice);
        Send(styleBox, CB_SETCURSEL, record.style);
        OfferRect(record.rect);
    }

private:
    void Complete() override { YLPE_PointerEvReadDialog(dialog, record); }
    void Paint(HDC dc) override { YLPE_PointerEvPreview(dialog, dc, record); }
    void EditPosition() override { YLPE_PointerEvEditPosition(working); }

    void OnCommand(int id, int code) override
    {
        if (id != styleBox || code != CBN_SELCHANGE)
            return;
        YLPE_PointerEvReadDialog(dialog, record);
        Repaint();
    }
};

}

constexpr DLGPROC YLPE_PointerEvDlgProc = LessonDialog::Procedure<PointerDialog>;

void YLPE_PointerEvReadDialog(HWND dialog, Pointer& pointer)
{
    const LessonRect typed = RectInFields(dialog);
    pointer.rect.x = typed.x;
    pointer.rect.y = typed.y;
    pointer.style
        = std::max(int32_t(SendDlgItemMessageA(dialog, PointerDialog::styleBox, CB_GETCURSEL, 0, 0)), 0);
}

const EventKind pointerKind = {
    .code = YLPE_EventKind::pointer,
    .name = "Pointer",
    .element = "EVENT.POINTER",
    .record = recordOf<Pointer>,
    .dialog = { "LPE_InsertPointerDlg", YLPE_PointerEvDlgProc },
    .start = YLPE_PointerEvStart,
    .stopTest = StopWindowTest,
    .isRebuilt = Always,
    .open = LoadPictures,
};
