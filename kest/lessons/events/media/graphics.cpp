#include "kest/lessons/events/media/graphics.h"

#include "kest/generic/include/toint32.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/events/media/imagewindow.h"

#include <algorithm>

using Graphics = YLPE_GraphicsEvData;

constexpr int showInterval = 100, hideInterval = 50; // ms between two steps

static void ListFields(LessonFields& fields, Graphics& graphics)
{
    auto field = [&](const char* words) -> LessonFields& { return fields.About(words), fields; };
    field("the Graphics file name").FileName("FILENAME", graphics.fileName);
    field("the Graphics window").Unused(4);
    field("the Graphics wait flag").Flag("IS_WAIT", graphics.isWait);
    field("the Graphics frame flag").Flag("IS_FRAME", graphics.isFrame);
    field("the Graphics X").X("LOCATION/X", graphics.rect.x);
    field("the Graphics Y").Y("LOCATION/Y", graphics.rect.y);
    field("the Graphics DX").X("SIZE/WIDTH", graphics.rect.width);
    field("the Graphics DY").Y("SIZE/HEIGHT", graphics.rect.height);
    field("the Graphics transparent flag").Flag("IS_TRANSPARENT", graphics.isTransparent);
    field("the Graphics transparent color").Color("TRANSPARENT/COLOR", graphics.transparentColor);
    field("the Graphics iShowEffectType").Int("GRAPHIC.EFFECT/SHOWTYPE", graphics.showType);
    field("the Graphics iHideEffectType").Int("GRAPHIC.EFFECT/HIDETYPE", graphics.hideType);
    field("the Graphics iShowEffectSpeed").Int("GRAPHIC.EFFECT/SHOWSPEED", graphics.showSpeed);
    field("the Graphics iHideEffectSpeed").Int("GRAPHIC.EFFECT/HIDESPEED", graphics.hideSpeed);
    field("the Graphics iTransparentColorTolerance").Int("TRANSPARENT/TOLERANCE", graphics.tolerance);
    field("the Graphics move flag").Flag("GRAPHIC.MOVE/IS_MOVE", graphics.isMove, 4);
    field("the Graphics move time").Int("GRAPHIC.MOVE/TIME", graphics.moveTime);
    field("the Graphics move X").X("GRAPHIC.MOVE/LOCATION/X", graphics.moveTarget.x);
    field("the Graphics move Y").Y("GRAPHIC.MOVE/LOCATION/Y", graphics.moveTarget.y);
    field("the Graphics move loop flag").Flag("GRAPHIC.MOVE/IS_LOOP", graphics.isLoop, 4);

    // Any other effect is none, as the dialog shows it.
    if (graphics.showType != fadeInEffect)
        graphics.showType = noEffect;
    if (graphics.hideType != fadeOutEffect)
        graphics.hideType = noEffect;
}

static std::atomic<bool> isPaused = false;

static void YLPE_GraphicsEvPause() { isPaused = true; }
static void YLPE_GraphicsEvResume() { isPaused = false; }
static bool YLPE_GraphicsEvIsPaused() { return isPaused; }

namespace {

class GraphicsWindow : public ImageWindow {
public:
    explicit GraphicsWindow(const Opening& opening)
        : ImageWindow(opening, opening.event.As<Graphics>())
    {
        keepsBackground = Runs();
        if (!Runs())
            erasesBackground = !record.isTransparent;
    }

private:
    bool Runs() const { return role != WindowRole::position; }
    bool IsMasked() const override { return record.isMove; }

    void Place() override
    {
        if (Runs() && record.isMove)
            YLPE_PlaceWindow(window, WholePath(), false);
        else
            DisplayWindow::Place();
    }

    // The rectangle over which the picture glides, as far as it is in view.
    LessonRect WholePath() const
    {
        struct Stretch {
            int32_t start, length;
        };
        auto along = [](int32_t from, int32_t to, double picture, int32_t limit) {
            const int32_t start = std::max(std::min(from, to), 0);
            return Stretch { start,
                std::max(std::min(ToInt32(std::abs(to - from) + picture), limit - start), 0) };
        };
        RECT simulator {};
        GetClientRect(sharedEngine.simulatorWindow, &simulator);
        const POINT view = sharedEngine.viewOffset;
        const Stretch across = along(record.rect.x, record.moveTarget.x,
            library.YLPE_GraphicsEvGetImageWidth(image) * CurrentScale().x, view.x + simulator.right);
        const Stretch down = along(record.rect.y, record.moveTarget.y,
            library.YLPE_GraphicsEvGetImageHeight(image) * CurrentScale().y, view.y + simulator.bottom);
        return { across.start, down.start, across.length, down.length };
    }

    void Opened() override
    {
        ImageWindow::Opened();
        if (Runs() && (record.showType == fadeInEffect || record.isMove))
            library.YLPE_GraphicsEvSetTimer(window, image, showInterval);
        if (Runs() && record.isMove) {
            const POINT view = sharedEngine.viewOffset;
            library.YLPE_GraphicsEvMoveInit(image, record.rect.x - view.x, record.rect.y - view.y,
                record.rect.width, record.rect.height, record.moveTarget.x - view.x,
                record.moveTarget.y - view.y, record.moveTime, record.isLoop, record.isTransparent,
                record.transparentColor, record.tolerance);
        }
    }

    bool IsFading() const
    {
        return (record.showType != noEffect || event->state.isStopping)
            && !library.YLPE_GraphicsEvEffectsComplete(image);
    }

    void Paint(HDC) override
    {
        if (Runs() && record.isMove)
            library.YLPE_GraphicsEvMove(image, true);
        else if (Runs() && IsFading())
            library.YLPE_GraphicsEvAlphaBlend(image, fadeAsItStands, false, 0, 0);
        else
            DrawFrame(0);
    }

    // False at its end.
    bool StepFade(int effect, int32_t rate)
    {
        library.YLPE_GraphicsEvAlphaBlend(
            image, effect, record.isTransparent, record.transparentColor, record.tolerance);
        return library.YLPE_GraphicsEvAddAlpha(image, std::max(rate, 1));
    }

    void Tick() override
    {
        if (YLPE_GraphicsEvIsPaused())
            return;
        if (event->state.isStopping) {
            if (!StepFade(record.hideType, record.hideSpeed))
                DestroyWindow(window);
            return;
        }
        if (record.showType == fadeInEffect && !StepFade(fadeInEffect, record.showSpeed)) {
            library.YLPE_GraphicsEvKillTimer(window, image);
            InvalidateRect(window, nullptr, FALSE); // soft edges have hardened under all the steps
        }
        if (record.isMove)
            library.YLPE_GraphicsEvMove(image, false);
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_LBUTTONUP && role == WindowRole::test) // so that it fades out
            return SendMessageA(engine.eventDialog, WM_COMMAND, EventDialog::testButton, 0);
        if (!Runs() && record.isTransparent && (message == WM_MOVE || message == WM_SIZE))
            RenewBeneath(window);
        return ImageWindow::Handle(message, wParam, lParam);
    }

    const Graphics& record = event->As<Graphics>();
};

}

constexpr DLGPROC YLPE_GraphicsEvWndProc = DisplayWindow::Procedure<GraphicsWindow>;

static bool YLPE_GraphicsEvStart(YLPE_Event& event)
{
    return StartImageEvent(event, event.As<Graphics>(), YLPE_GraphicsEvWndProc);
}

void YLPE_GraphicsEvEditPosition(YLPE_Event& event)
{
    EditImagePosition(event, event.As<Graphics>(), YLPE_GraphicsEvWndProc);
}

static bool YLPE_GraphicsEvStop(YLPE_Event& event)
{
    event.state.isStopping = true;
    if (!event.state.window)
        return false;
    if (event.As<Graphics>().hideType == noEffect)
        CloseEventWindow(event);
    else
        graphicsLibrary.YLPE_GraphicsEvSetTimer(event.state.window, ImageOf(event), hideInterval);
    return true;
}

// Whether its fade in, or its fade out, and its movement are over.
static bool YLPE_GraphicsEvIsComplete(YLPE_Event& event, bool isShowing)
{
    const Graphics& graphics = event.As<Graphics>();
    if (!graphics.isMove && (isShowing ? graphics.showType : graphics.hideType) == noEffect)
        return true;
    return !ImageOf(event) || graphicsLibrary.YLPE_GraphicsEvEffectsComplete(ImageOf(event));
}

static bool FadeOut(YLPE_Event& event)
{
    if (!event.state.isStopping)
        YLPE_GraphicsEvStop(event);
    return YLPE_GraphicsEvIsComplete(event, false);
}

const EventKind graphicsKind = {
    .code = YLPE_EventKind::graphics,
    .name = "Graphics",
    .element = "EVENT.GRAPHICS",
    .record = recordOf<Graphics>,
    .prepare = [](YLPE_Event& event) { event.As<Graphics>().rect = InView({}); },
    .dialog = { "LPE_InsertGraphicsDlg", YLPE_GraphicsEvDlgProc },
    .start = YLPE_GraphicsEvStart,
    .stopTest = YLPE_GraphicsEvStop,
    .isDone =
        [](YLPE_Event& event) {
            return !event.As<Graphics>().isWait || YLPE_GraphicsEvIsComplete(event, true);
        },
    .hasAppeared
    = [](YLPE_Event& event, const YLPE_Event&) { return YLPE_GraphicsEvIsComplete(event, true); },
    .fadeOut = FadeOut,
    .isRebuilt = Always,
    .open = OpenGraphicsLibrary,
    .close = CloseGraphicsLibrary,
    .freeze = [](bool isFrozen) { isFrozen ? YLPE_GraphicsEvPause() : YLPE_GraphicsEvResume(); },
    .lessonEnded = YLPE_GraphicsEvResume,
};
