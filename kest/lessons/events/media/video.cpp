#include "kest/lessons/events/media/video.h"

#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/files/lessonfile.h"

#include <utility>
#include <vfw.h>

static void ListFields(LessonFields& fields, YLPE_VideoEvData& video)
{
    fields.About("the Video event structure");
    fields.FileName("FILENAME", video.fileName);
    fields.Unused(4);
    fields.Flag("IS_WAIT", video.isWait);
    fields.Rect("", video.rect);
    fields.Flag("IS_PLAYCONTROL", video.isPlayControl);
}

static bool NamesFile(const YLPE_VideoEvData& video)
{
    if (video.fileName.empty())
        YLPE_ErrorBox("No video file was defined");
    return !video.fileName.empty();
}

static bool YLPE_VideoEvStart(YLPE_Event& event)
{
    const auto& video = event.As<YLPE_VideoEvData>();
    if (YLPE_IsWindowShown(event.state.window) || !NamesFile(video))
        return false;
    const DWORD style = video.isPlayControl ? 0 : WS_CHILD | WS_VISIBLE | MCIWNDF_NOPLAYBAR | MCIWNDF_NOMENU;
    const HWND window = MCIWndCreateA(sharedEngine.simulatorWindow, sharedEngine.instance, style, nullptr);
    if (!window) {
        YLPE_ErrorBox("Can't create Video Test window");
        return false;
    }
    AdoptWindow(event, window);

    // The window would take an address for a path, and ".." leads from there to any local file.
    if (const std::string file = LocalLessonFile(MediaFile(video.fileName)); !file.empty())
        SendMessageA(window, MCIWNDM_OPEN, 0, LPARAM(file.c_str()));
    else
        YLPE_ErrorBox("Can't load the file " + video.fileName);
    SendMessageA(window, MCI_PLAY, 0, 0);

    const POINT view = sharedEngine.viewOffset;
    const SIZE size = video.rect.HasSize() ? SIZE { video.rect.width, video.rect.height } : SIZE { 100, 100 };
    SetWindowPos(window, HWND_TOP, video.rect.x - view.x, video.rect.y - view.y, size.cx, size.cy,
        SWP_SHOWWINDOW | SWP_NOACTIVATE);
    return true;
}

static bool YLPE_VideoEvIsFinished(const YLPE_Event& event)
{
    const HWND window = event.state.window;
    return SendMessageA(window, MCIWNDM_GETPOSITION, 0, 0) >= SendMessageA(window, MCIWNDM_GETLENGTH, 0, 0);
}

static void YLPE_VideoEvClose(YLPE_Event& event)
{
    if (const HWND window = std::exchange(event.state.window, nullptr))
        SendMessageA(window, WM_CLOSE, 0, 0);
}

static bool IsDone(YLPE_Event& event)
{
    if (!event.As<YLPE_VideoEvData>().isWait)
        return true;
    if (!YLPE_VideoEvIsFinished(event))
        return false;
    YLPE_VideoEvClose(event);
    return true;
}

struct HeldFilm {
    bool playsOn = false; // after the hold; a film that the student has stopped stays stopped
};

// A film plays on during a freeze, but waits during a pause and free play. One that the lesson waits for also
// waits during the help.
static void Hold(YLPE_Event& event, bool isHeld)
{
    const HWND window = event.state.window;
    bool& playsOn = event.state.Own<HeldFilm>().playsOn;
    if (isHeld && SendMessageA(window, MCIWNDM_GETMODE, 0, 0) == MCI_MODE_PLAY) {
        playsOn = true;
        SendMessageA(window, MCI_PAUSE, 0, 0);
    } else if (!isHeld && std::exchange(playsOn, false)) {
        SendMessageA(window, MCI_RESUME, 0, 0);
    }
}

static void Pause(YLPE_Event& event, bool isPaused)
{
    if (!event.As<YLPE_VideoEvData>().isWait)
        Hold(event, isPaused);
}

namespace {

class VideoPlace : public DisplayWindow {
public:
    explicit VideoPlace(const Opening& opening)
        : DisplayWindow(opening)
    {
        erasesBackground = true;
    }

private:
    LessonRect& Rect() override { return event->As<YLPE_VideoEvData>().rect; }
};

}

constexpr DLGPROC YLPE_VideoEvEditWndProc = DisplayWindow::Procedure<VideoPlace>;

static void YLPE_VideoEvEditPosition(YLPE_Event& event)
{
    if (NamesFile(event.As<YLPE_VideoEvData>()))
        OpenPositionWindow(event, positionWindow, YLPE_VideoEvEditWndProc);
}

namespace {

class VideoDialog : public EventDialogOf<YLPE_VideoEvData> {
public:
    VideoDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        OfferFile(fileField, browseButton, record.fileName, FileFilter::video);
        Check(waitBox, record.isWait);
        Check(controlsBox, record.isPlayControl);
        OfferRect(record.rect);
    }

private:
    enum { fileField = 102, browseButton, waitBox, controlsBox };

    static void YLPE_VideoEvReadDialog(HWND dialog, YLPE_VideoEvData& video)
    {
        video.fileName = FieldText(dialog, fileField);
        video.rect = RectInFields(dialog);
        video.isPlayControl = IsDlgButtonChecked(dialog, controlsBox);
        video.isWait = IsDlgButtonChecked(dialog, waitBox);
    }

    void Complete() override { YLPE_VideoEvReadDialog(dialog, record); }
    void EditPosition() override { YLPE_VideoEvEditPosition(working); }
};

}

constexpr DLGPROC YLPE_VideoEvDlgProc = LessonDialog::Procedure<VideoDialog>;

const EventKind videoKind = {
    .code = YLPE_EventKind::video,
    .name = "Video",
    .element = "EVENT.VIDEO",
    .record = recordOf<YLPE_VideoEvData>,
    .dialog = { "LPE_InsertVideoDlg", YLPE_VideoEvDlgProc },
    .start = YLPE_VideoEvStart,
    .stopTest = [](YLPE_Event& event) { return YLPE_VideoEvClose(event), true; },
    .isDone = IsDone,
    .hold = Hold,
    .pause = Pause,
    .remove = YLPE_VideoEvClose,
};
