#include "kest/lessons/events/media/animation.h"

#include "kest/lessons/events/media/imagedialog.h"
#include "kest/lessons/events/media/imagewindow.h"

#include <utility>

using Animation = YLPE_AnimationEvData;

constexpr Limits frameTimes = { .lowest = 0 };

static void ListFields(LessonFields& fields, Animation& animation)
{
    fields.About("the Animation event structure");
    fields.FileName("FILENAME", animation.fileName);
    fields.Unused(4);
    fields.Flag("IS_WAIT", animation.isWait);
    fields.Flag("IS_FRAME", animation.isFrame);
    fields.Rect("", animation.rect);
    fields.Flag("IS_TRANSPARENT", animation.isTransparent);
    fields.Color("TRANSPARENT/COLOR", animation.transparentColor);
    fields.Int("TRANSPARENT/TOLERANCE", animation.tolerance);
    fields.Flag("IS_LOOP", animation.isLoop, 4);
    fields.Int("TIMEBETWEENFRAMES", animation.timeBetweenFrames, frameTimes);
}

static std::atomic<bool> isPaused = false;

static void YLPE_AnimationEvPause() { isPaused = true; }
static void YLPE_AnimationEvResume() { isPaused = false; }
static bool YLPE_AnimationEvIsPaused() { return isPaused; }

static int FrameCount(const YLPE_GraphicsEvImage* image)
{
    return image ? graphicsLibrary.YLPE_GraphicsEvGetImageNumberOfDimensionFrames(image, 0) : 0;
}

// The active frame is the next to be drawn.
static bool IsPastLastFrame(const YLPE_GraphicsEvImage* image)
{
    return !image || graphicsLibrary.YLPE_GraphicsEvGetImageActiveFrame(image) >= FrameCount(image);
}

namespace {

class AnimationWindow : public ImageWindow {
public:
    explicit AnimationWindow(const Opening& opening)
        : ImageWindow(opening, opening.event.As<Animation>())
    {
    }

private:
    void Opened() override
    {
        ImageWindow::Opened();
        library.YLPE_GraphicsEvSetTimer(window, image, record.timeBetweenFrames);
    }

    // In a loop one tick is spent on the number behind the last frame's; only the one after that becomes 0.
    void Tick() override
    {
        if (YLPE_AnimationEvIsPaused())
            return;
        if (!record.isLoop && IsPastLastFrame(image)) {
            library.YLPE_GraphicsEvKillTimer(window, image);
            return;
        }
        drawnFrame = library.YLPE_GraphicsEvGetImageActiveFrame(image);
        Paint(nullptr);
    }

    void Paint(HDC) override
    {
        if (!drawnFrame) {
            library.YLPE_GraphicsEvAlphaBlend(image, fadeAsItStands, false, 0, 0); // the bare background
            return;
        }
        DrawFrame(*drawnFrame);
        library.YLPE_GraphicsEvSetImageActiveFrame(image, 0, *drawnFrame + 1);
    }

    const Animation& record = event->As<Animation>();
    std::optional<int> drawnFrame;
};

}

constexpr DLGPROC YLPE_AnimationEvWndProc = DisplayWindow::Procedure<AnimationWindow>;

static bool YLPE_AnimationEvStart(YLPE_Event& event)
{
    return StartImageEvent(event, event.As<Animation>(), YLPE_AnimationEvWndProc);
}

static void YLPE_AnimationEvEditPosition(YLPE_Event& event)
{
    EditImagePosition(event, event.As<Animation>(), YLPE_AnimationEvWndProc);
}

static bool YLPE_AnimationEvStop(YLPE_Event& event)
{
    const bool hadWindow = event.state.window;
    event.state.isStopping = true;
    CloseEventWindow(event);
    return hadWindow;
}

static bool YLPE_AnimationEvIsComplete(YLPE_Event& event)
{
    return event.As<Animation>().isLoop || IsPastLastFrame(ImageOf(event));
}

static Animation lastUsed; // only the editor's thread uses it

static void TakeChoices(Animation& taking, const Animation& from)
{
    taking.isWait = from.isWait;
    taking.isTransparent = from.isTransparent;
    taking.transparentColor = from.transparentColor;
    taking.isLoop = from.isLoop;
}

static void Prepare(YLPE_Event& event)
{
    TakeChoices(event.As<Animation>(), lastUsed);
    event.As<Animation>().rect = InView({});
}

namespace {

class AnimationDialog : public ImageDialog {
public:
    AnimationDialog(HWND window, YLPE_Event& event)
        : ImageDialog(window, event)
    {
        BindImage(record, FileFilter::animations);
        BindCheck(loopBox, record.isLoop);
        BindNumber(timeField, record.timeBetweenFrames, frameTimes);
        BindNumber(frameField, previewFrame, { .lowest = 0 });
        BindSpin(frameSpin, frameField, { 1, 1 });
    }

private:
    enum { loopBox = 130, timeField, frameField, frameSpin, countField };

    // A loop has no end to wait for. Where a file has set both, either can be taken back.
    void Update() override
    {
        ImageDialog::Update();
        Enable({ waitBox }, !record.isLoop || record.isWait);
        Enable({ loopBox }, !record.isWait || record.isLoop);
        if (std::exchange(countedFile, record.fileName) == record.fileName)
            return;
        const int count = FrameCount(LoadGraphicsImage(MediaFile(record.fileName)).get());
        BindSpin(frameSpin, frameField, { 1, std::max(count, 1) });
        SetNumber(countField, count);
    }

    static void YLPE_AnimationEvReadDialog(HWND dialog, Animation& animation)
    {
        ReadFileAndRect(dialog, animation);
    }

    void Complete() override { YLPE_AnimationEvReadDialog(dialog, record); }
    void EditPosition() override { YLPE_AnimationEvEditPosition(working); }

    bool Validate() override
    {
        TakeChoices(lastUsed, record);
        return true;
    }

    Animation& record = working.As<Animation>();
    std::string countedFile;
};

}

constexpr DLGPROC YLPE_AnimationEvDlgProc = LessonDialog::Procedure<AnimationDialog>;

// The graphics event opens and closes the library for both.
const EventKind animationKind = {
    .code = YLPE_EventKind::animation,
    .name = "Animation",
    .element = "EVENT.ANIMATION",
    .record = recordOf<Animation>,
    .prepare = Prepare,
    .dialog = { "LPE_InsertAnimationDlg", YLPE_AnimationEvDlgProc },
    .start = YLPE_AnimationEvStart,
    .stopTest = YLPE_AnimationEvStop,
    .isDone
    = [](YLPE_Event& event) { return !event.As<Animation>().isWait || YLPE_AnimationEvIsComplete(event); },
    .isRebuilt = Always,
    .freeze = [](bool isFrozen) { isFrozen ? YLPE_AnimationEvPause() : YLPE_AnimationEvResume(); },
    .lessonEnded = YLPE_AnimationEvResume,
};
