#include "kest/lessons/events/media/players.h"

#include "kest/VIWIN/helpers.h"
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/files/lessonfile.h"

AnimplayLibrary animplay;
SlideshowLibrary slideshow;

void OpenAnimplay() { BindLibrary(animplay, "animplay.dll"); }
void CloseAnimplay() { animplay.Free(); }
void OpenSlideshow() { BindLibrary(slideshow, "slideshow.dll"); }
void CloseSlideshow() { slideshow.Free(); }

static bool CanOpen(const std::string& fileName, const char* withoutName)
{
    if (!fileName.empty() && YLPE_OpenLessonFile(MediaFile(fileName), "rb"))
        return true;
    YLPE_ErrorBox(fileName.empty() ? withoutName : "Unable to open " + fileName + " file");
    return false;
}

bool StartPlayerWindow(YLPE_Event& event, const PlayedFile& record, DLGPROC procedure)
{
    if (YLPE_IsWindowShown(event.state.window))
        return false;
    event.state.isStopping = false;
    return CanOpen(record.fileName, "No file name was selected")
        && HasOpened(OpenDisplayWindow(event, record.isFrame ? framedWindow : plainWindow, procedure));
}

void EditPlayerPosition(YLPE_Event& event, const PlayedFile& record, DLGPROC procedure)
{
    if (CanOpen(record.fileName, "No image file was defined"))
        OpenPositionWindow(event, positionWindow, procedure);
}

bool StopPlayerWindow(YLPE_Event& event)
{
    event.state.isStopping = true;
    const bool hasWindow = event.state.window;
    CloseEventWindow(event);
    return hasWindow;
}

LessonRect PreviewRect(HWND dialog)
{
    constexpr int placeHolder = 1002;
    RECT place {};
    GetWindowRect(GetDlgItem(dialog, placeHolder), &place);
    ScreenToClientRect(dialog, &place);
    return { place.left, place.top, place.right - place.left, place.bottom - place.top };
}
