#include "kest/lessons/events/media/powerpoint.h"

#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/files/lessonfile.h"

#include <utility>

using PowerPoint = YLPE_PowerPointEvData;

static void ListFields(LessonFields& fields, PowerPoint& show)
{
    fields.About("the PowerPoint event structure");
    fields.FileName("FILENAME", show.fileName);
    fields.Flag("IS_FRAME", show.isFrame);
    fields.Rect("", show.rect);
    fields.Flag("IS_ALLSLIDES", show.bAllSlides);
    fields.Int("STARTSLIDE", show.iStartSlideIndex);
    fields.Int("ENDSLIDE", show.iEndSlideIndex);
}

static PPplayer* YLPE_PowerPointEvOpenShow(const PowerPoint& show, HWND window, const LessonRect& place)
{
    if (show.fileName.empty())
        return nullptr;
    const int first = show.bAllSlides ? 0 : show.iStartSlideIndex,
              last = show.bAllSlides ? 0 : show.iEndSlideIndex;
    return slideshow.Display(window, LocalLessonFile(MediaFile(show.fileName)).c_str(), first, last, place.x,
        place.y, place.width, place.height);
}

static void YLPE_PowerPointEvCloseShow(PPplayer*& player) { slideshow.Close(std::exchange(player, nullptr)); }

namespace {

class PowerPointWindow : public DisplayWindow {
public:
    using DisplayWindow::DisplayWindow;

private:
    LessonRect& Rect() override { return event->As<PowerPoint>().rect; }

    void Place() override
    {
        constexpr int belowTop = 10;
        if (LessonRect& rect = Rect();
            role == WindowRole::position && !rect.HasSize() && rect.x == 0 && rect.y == 0)
            rect.y = GetSystemMetrics(SM_CYCAPTION) + belowTop;
        DisplayWindow::Place();
    }

    void Opened() override
    {
        const RECT client = ClientRect();
        player = YLPE_PowerPointEvOpenShow(
            event->As<PowerPoint>(), window, { 0, 0, client.right, client.bottom });
        if (role == WindowRole::test)
            SetCapture(window);
    }

    void Closing() override { YLPE_PowerPointEvCloseShow(player); }

    std::optional<LRESULT> Handle(UINT message, WPARAM, LPARAM lParam) override
    {
        if (message == WM_SIZE)
            slideshow.Resize(player, 0, 0, LOWORD(lParam), HIWORD(lParam));
        return {};
    }

    PPplayer* player = nullptr;
};

}

constexpr DLGPROC YLPE_PowerPointEvWndProc = DisplayWindow::Procedure<PowerPointWindow>;
constexpr auto YLPE_PowerPointEvStop = StopPlayerWindow;

static bool YLPE_PowerPointEvStart(YLPE_Event& event)
{
    return StartPlayerWindow(event, event.As<PowerPoint>(), YLPE_PowerPointEvWndProc);
}

static void YLPE_PowerPointEvEditPosition(YLPE_Event& event)
{
    EditPlayerPosition(event, event.As<PowerPoint>(), YLPE_PowerPointEvWndProc);
}

namespace {

class PowerPointDialog : public EventDialogOf<PowerPoint> {
public:
    PowerPointDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        BindFile(fileField, browseButton, record.fileName, FileFilter::powerPoint);
        BindCheck(frameBox, record.isFrame);
        BindCheck(allBox, record.bAllSlides);
        BindNumber(startField, record.iStartSlideIndex);
        BindNumber(endField, record.iEndSlideIndex);
        BindRect(record.rect);
        BindButton(previewButton, [this] { ShowPreview(); });
    }

    ~PowerPointDialog() override { YLPE_PowerPointEvCloseShow(preview); }

private:
    enum Id { fileField = 102, browseButton, frameBox, allBox, startField, endField, previewButton = 131 };

    void ShowPreview()
    {
        if (record.fileName.empty())
            return;
        YLPE_PowerPointEvCloseShow(preview);
        preview = YLPE_PowerPointEvOpenShow(record, dialog, PreviewRect(dialog));
    }

    void Paint(HDC) override
    {
        const LessonRect place = PreviewRect(dialog);
        slideshow.Resize(preview, place.x, place.y, place.width, place.height);
    }

    static void YLPE_PowerPointEvReadDialog(HWND window, PowerPoint& show)
    {
        show.fileName = FieldText(window, fileField);
        show.rect = RectInFields(window);
    }

    void Complete() override { YLPE_PowerPointEvReadDialog(dialog, record); }
    void Update() override { Enable({ startField, endField }, !record.bAllSlides); }
    void EditPosition() override { YLPE_PowerPointEvEditPosition(working); }

    PPplayer* preview = nullptr;
};

}

constexpr DLGPROC YLPE_PowerPointEvDlgProc = LessonDialog::Procedure<PowerPointDialog>;

const EventKind powerPointKind = {
    .code = YLPE_EventKind::powerPoint,
    .name = "PowerPoint",
    .element = "EVENT.POWERPOINT",
    .record = recordOf<PowerPoint>,
    .dialog = { "LPE_InsertPowerPointDlg", YLPE_PowerPointEvDlgProc },
    .start = YLPE_PowerPointEvStart,
    .stopTest = YLPE_PowerPointEvStop,
    .open = OpenSlideshow,
    .close = CloseSlideshow,
};
