#include "kest/lessons/events/media/imagewindow.h"

#include "kest/generic/include/toint32.h"
#include "kest/lessons/files/lessonfile.h"

YLPE_GraphicsEvImage* ImageOf(YLPE_Event& event) { return event.state.Own<GraphicsImage>().get(); }

ImageWindow::ImageWindow(const Opening& opening, ImageRecord& record)
    : DisplayWindow(opening)
    , image(ImageOf(opening.event))
    , common(record)
{
    erasesBackground = role == WindowRole::position; // it may be dragged larger than its picture
}

SIZE ImageWindow::ContentSize()
{
    const LessonScale scale = CurrentScale();
    return { ToInt32(library.YLPE_GraphicsEvGetImageWidth(image) * scale.x + 0.5),
        ToInt32(library.YLPE_GraphicsEvGetImageHeight(image) * scale.y + 0.5) };
}

void ImageWindow::FitGraphics()
{
    library.YLPE_GraphicsEvCreateGraphics(window, image, common.transparentColor, IsMasked());
}

void ImageWindow::Opened() { FitGraphics(); }

void ImageWindow::Closing()
{
    library.YLPE_GraphicsEvKillTimer(window, image);
    event->state.DropOwn();
}

std::optional<LRESULT> ImageWindow::Handle(UINT message, WPARAM, LPARAM)
{
    if (message == WM_SIZE) {
        FitGraphics();
    } else if (message == WM_ERASEBKGND && keepsBackground) {
        RECT place = YLPE_RectClientToScreen(window, ClientRect());
        library.YLPE_GraphicsEvCreateBackgroundImage(image, &place);
    } else if (message == WM_TIMER) {
        Tick();
        return 0;
    }
    return {};
}

void ImageWindow::DrawFrame(int frame)
{
    library.YLPE_GraphicsEvUpdateImage(common.isTransparent, common.transparentColor, common.tolerance, image,
        nullptr, 0, 0, nullptr, 0, frame);
}

static bool Refuse(const std::string& reason)
{
    YLPE_ErrorBox(reason);
    return false;
}

static bool Load(YLPE_Event& event, const std::string& file)
{
    if (file.empty())
        return Refuse("No image file was defined");
    if (!YLPE_OpenLessonFile(MediaFile(file), "rb"))
        return Refuse("Unable to open " + file + " file");
    GraphicsImage image = LoadGraphicsImage(LocalLessonFile(MediaFile(file)));
    if (!image || graphicsLibrary.YLPE_GraphicsEvGetImageWidth(image.get()) <= 0)
        return Refuse(
            "Unable to load the image into memory\n" + file + "\nThe trainer shows BMP, JPEG, PNG and GIF.");
    graphicsLibrary.YLPE_GraphicsEvSetImageScale(image.get(), CurrentScale().x, CurrentScale().y);
    CloseEventWindow(event); // a hidden one would be left with a picture that is gone
    event.state.Own<GraphicsImage>() = std::move(image);
    return true;
}

bool StartImageEvent(YLPE_Event& event, const ImageRecord& record, DLGPROC procedure)
{
    if (YLPE_IsWindowShown(event.state.window) || !Load(event, record.fileName))
        return false;
    // The new window copies its background from the screen, so earlier changes are painted first.
    if (engine.player)
        RedrawWindow(sharedEngine.simulatorWindow, nullptr, nullptr, RDW_ALLCHILDREN | RDW_UPDATENOW);
    const HWND window = OpenDisplayWindow(event, record.isFrame ? framedWindow : plainWindow, procedure);
    if (window)
        UpdateWindow(window);
    else
        event.state.DropOwn();
    return HasOpened(window);
}

void EditImagePosition(YLPE_Event& event, const ImageRecord& record, DLGPROC procedure)
{
    if (Load(event, record.fileName))
        OpenPositionWindow(event, positionWindow, procedure);
}
