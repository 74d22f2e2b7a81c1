#include "kest/lessons/events/show/bitmap.h"

#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/engine/pictures.h"

static void ListFields(LessonFields& fields, YLPE_BitmapEvData& bitmap)
{
    fields.About("the Bitmap event structure");
    fields.FileName("FILENAME", bitmap.fileName);
    fields.Flag("IS_FRAME", bitmap.isFrame);
    fields.Rect("", bitmap.rect);
    fields.Unused(4);
}

namespace {

class BitmapWindow : public DisplayWindow {
public:
    explicit BitmapWindow(const Opening& opening)
        : DisplayWindow(opening)
    {
        erasesBackground = role == WindowRole::position; // it may be dragged larger than its picture
    }

private:
    const LoadedImage& Image() { return event->state.Own<LoadedImage>(); }
    LessonRect& Rect() override { return event->As<YLPE_BitmapEvData>().rect; }
    SIZE ContentSize() override { return ScaledSize(Image()); }
    void Passed() override { Place(); }
    void Paint(HDC dc) override { YLPE_DrawBitmap(0, 0, Image().width, Image().height, 0, 0, Image(), dc); }
};

}

constexpr DLGPROC YLPE_BitmapEvWndProc = DisplayWindow::Procedure<BitmapWindow>;

static bool LoadPicture(YLPE_Event& event)
{
    std::string& file = event.As<YLPE_BitmapEvData>().fileName;
    if (file.empty())
        YLPE_ErrorBox("No bitmap file was defined");
    return !file.empty() && LoadImageOrSay(file, event.state.Own<LoadedImage>());
}

static bool SharesWindow(const YLPE_Event& one, const YLPE_Event& other)
{
    const auto &first = one.As<YLPE_BitmapEvData>(), &second = other.As<YLPE_BitmapEvData>();
    return first.rect == second.rect && first.isFrame == second.isFrame;
}

// The picture is loaded first: if that fails, an earlier event keeps the window that this one would take.
static bool YLPE_BitmapEvStart(YLPE_Event& event)
{
    if (YLPE_IsWindowShown(event.state.window) || !LoadPicture(event))
        return false;
    const char* name = event.As<YLPE_BitmapEvData>().isFrame ? framedWindow : plainWindow;
    return TakeOverWindow(event, SharesWindow)
        || HasOpened(OpenDisplayWindow(event, name, YLPE_BitmapEvWndProc));
}

static void YLPE_BitmapEvEditPosition(YLPE_Event& event)
{
    if (LoadPicture(event))
        OpenPositionWindow(event, positionWindow, YLPE_BitmapEvWndProc);
}

namespace {

class BitmapDialog : public EventDialogOf<YLPE_BitmapEvData> {
public:
    enum Id { fileField = 102, browseButton, frameBox };

    BitmapDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        OfferFile(fileField, browseButton, record.fileName, FileFilter::bitmaps);
        Check(frameBox, record.isFrame);
        OfferRect(record.rect);
    }

private:
    void Complete() override { YLPE_BitmapEvReadDialog(dialog, record); }
    void EditPosition() override { YLPE_BitmapEvEditPosition(working); }
};

}

constexpr DLGPROC YLPE_BitmapEvDlgProc = LessonDialog::Procedure<BitmapDialog>;

void YLPE_BitmapEvReadDialog(HWND dialog, YLPE_BitmapEvData& bitmap)
{
    bitmap.fileName = FieldText(dialog, BitmapDialog::fileField);
    bitmap.rect = RectInFields(dialog);
    bitmap.isFrame = IsDlgButtonChecked(dialog, BitmapDialog::frameBox);
}

const EventKind bitmapKind = {
    .code = YLPE_EventKind::bitmap,
    .name = "Bitmap",
    .element = "EVENT.BITMAP",
    .record = recordOf<YLPE_BitmapEvData>,
    .dialog = { "LPE_InsertBmpDlg", YLPE_BitmapEvDlgProc },
    .start = YLPE_BitmapEvStart,
    .stopTest = StopWindowTest,
    .isRebuilt = Always,
};
