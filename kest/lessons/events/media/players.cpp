#include "kest/lessons/events/media/players.h"

#include "kest/VIWIN/helpers.h"
#include "kest/components/dynamiclibrary.h"
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/files/lessonfile.h"

AnimplayLibrary animplay;
SlideshowLibrary slideshow;

static DynamicLibrary animplayFile, slideshowFile;

template <typename Function>
static void Bind(PlayerCall<Function>& call, const DynamicLibrary& file, const char* name)
{
    call.bound = file.Find<Function>(name);
}

void OpenAnimplay()
{
    BindLibrary(animplayFile, "animplay.dll");
    Bind(animplay.Display, animplayFile, "AnimplayDisplay");
    Bind(animplay.Close, animplayFile, "AnimplayClose");
    Bind(animplay.Resize, animplayFile, "AnimplayResize");
    Bind(animplay.SetLoop, animplayFile, "AnimplaySetLoop");
    Bind(animplay.SetScaleMode, animplayFile, "AnimplaySetScaleMode");
    Bind(animplay.GotoLabel, animplayFile, "AnimplayGotoLabel");
    Bind(animplay.Continue, animplayFile, "AnimplayContinue");
    Bind(animplay.Pause, animplayFile, "AnimplayPause");
    Bind(animplay.Complete, animplayFile, "AnimplayComplete");
    Bind(animplay.GetVariable, animplayFile, "AnimplayGetVariable");
    Bind(animplay.SetVariable, animplayFile, "AnimplaySetVariable");
}

void CloseAnimplay()
{
    animplay = {};
    animplayFile.Free();
}

void OpenSlideshow()
{
    BindLibrary(slideshowFile, "slideshow.dll");
    Bind(slideshow.Display, slideshowFile, "PPplayerDisplay");
    Bind(slideshow.Close, slideshowFile, "PPplayerClose");
    Bind(slideshow.Resize, slideshowFile, "PPplayerResize");
}

void CloseSlideshow()
{
    slideshow = {};
    slideshowFile.Free();
}

static bool CanOpen(const std::string& fileName, const char* withoutName)
{
    if (!fileName.empty() && YLPE_OpenLessonFile(fileName, "rb"))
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
