#include "kest/lessons/events/media/imagedialog.h"

#include "kest/VIWIN/helpers.h"
#include "kest/lessons/events/media/graphicslibrary.h"

#include <utility>

ImageDialog::~ImageDialog()
{
    if (isPicking)
        ClipCursor(nullptr);
}

void ImageDialog::BindImage(ImageRecord& record, FileFilter filter)
{
    constexpr Limits tolerances = { 0, 255 };
    common = &record;
    BindFile(fileField, browseButton, record.fileName, filter);
    BindCheck(frameBox, record.isFrame);
    BindCheck(waitBox, record.isWait);
    OfferRect(record.rect);
    BindCheck(transparentBox, record.isTransparent);
    BindButton(colorButton, [this] { BeginPicking(); });
    BindNumber(toleranceField, record.tolerance, tolerances);
    BindSpin(toleranceSpin, toleranceField, tolerances);
}

void ImageDialog::ReadFileAndRect(HWND dialog, ImageRecord& record)
{
    record.fileName = FieldText(dialog, fileField);
    record.rect = RectInFields(dialog);
}

void ImageDialog::Update()
{
    Enable({ colorButton }, common->isTransparent);
    const std::pair wanted(common->fileName, previewFrame);
    if (const RECT place = PreviewRect(); std::exchange(previewed, wanted) != wanted)
        InvalidateRect(dialog, &place, TRUE);
}

RECT ImageDialog::PreviewRect() const
{
    RECT place {};
    GetWindowRect(Item(preview), &place);
    ScreenToClientRect(dialog, &place);
    return place;
}

void ImageDialog::Paint(HDC dc)
{
    if (const RECT place = PreviewRect(); graphicsLibrary.IsLoaded()) {
        FillRect(dc, &place, GetSysColorBrush(COLOR_BTNFACE)); // soft edges would darken with each paint
        graphicsLibrary.YLPE_GraphicsEvDisplayImage(
            MediaFile(common->fileName).c_str(), dc, &place, 0, previewFrame - 1);
    }
    YLPE_DrawColorSwatch(dialog, dc, swatch, common->transparentColor);
}

void ImageDialog::BeginPicking()
{
    const RECT onScreen = YLPE_RectClientToScreen(dialog, PreviewRect());
    isPicking = ClipCursor(&onScreen);
}

void ImageDialog::EndPicking(POINT released)
{
    isPicking = false;
    ClipCursor(nullptr);
    if (const RECT place = PreviewRect(); !PtInRect(&place, released))
        return;
    const HDC dc = GetDC(dialog);
    if (const COLORREF color = GetPixel(dc, released.x, released.y); color != CLR_INVALID)
        common->transparentColor = color;
    YLPE_DrawColorSwatch(dialog, dc, swatch, common->transparentColor);
    ReleaseDC(dialog, dc);
}

std::optional<LRESULT> ImageDialog::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (isPicking && message == WM_LBUTTONUP)
        EndPicking({ SHORT(LOWORD(lParam)), SHORT(HIWORD(lParam)) });
    else if (isPicking && message == WM_ACTIVATE && LOWORD(wParam) == WA_INACTIVE)
        EndPicking({ -1, -1 }); // the keyboard has begun a test or opened a box
    return EventDialog::Handle(message, wParam, lParam);
}
