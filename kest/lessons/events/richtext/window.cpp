#include "kest/lessons/events/richtext/window.h"

#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/pictures.h"
#include "kest/lessons/events/richtext/libraries.h"
#include "kest/lessons/events/richtext/streams.h"

#include <richedit.h>
#include <utility>

using RichText = YLPE_RTextEvData;

namespace {

// What lies behind the text. It stays with the event while a new window replaces the old one.
struct Backdrop {
    ~Backdrop() { DeleteObject(below); }

    LoadedImage image;
    HBITMAP below = nullptr; // a copy of what lies below a transparent window
    int testedPage = 0;
};

}

static Backdrop& BackdropOf(YLPE_Event& event) { return event.state.Own<Backdrop>(); }

static std::string AsRichText(const std::string& value)
{
    std::string escaped;
    for (const char character : value) {
        if (character == '\\' || character == '{' || character == '}')
            escaped += '\\';
        escaped += character;
    }
    return escaped;
}

static std::string InBlack(const std::string& rtf)
{
    constexpr std::string_view table = "{\\colortbl";
    const size_t start = rtf.find(table), end = rtf.find('}', start);
    if (end == rtf.npos)
        return rtf;
    std::string black = rtf.substr(0, start + table.size());
    for (size_t at = start; (at = rtf.find("green", at + 1)) < end;)
        black += "\\red0\\green0\\blue0;";
    return black + rtf.substr(end);
}

namespace {

class RichTextWindow : public DisplayWindow {
public:
    using DisplayWindow::DisplayWindow;

    static RichTextWindow& Of(YLPE_Event& event)
    {
        return static_cast<RichTextWindow&>(*DisplayWindow::Of(event.state.window));
    }

    bool HasControl() const { return bool(control); }

    void ShowPage(const YLPE_RTextPage& shown)
    {
        const RichText& text = Record();
        page = shown;
        if (!control)
            CreateLayers();
        SetMargins();
        if (mask)
            StreamIn(mask, YLPE_ExpandParams(InBlack(page.text), AsRichText));
        if (text.style == RichText::colored && text.backgroundFile.empty())
            SendMessageA(textWindow, EM_SETBKGNDCOLOR, 0, text.background);
        StreamIn(textWindow, YLPE_ExpandParams(page.text, AsRichText));
        Repaint();
    }

    // Panels don't paint below a display window, so a transparent one keeps a copy of what lies there.
    // Outside the view there is nothing to copy: it tries again once the view has scrolled to it.
    void SaveBackground()
    {
        HBITMAP& below = BackdropOf(*event).below;
        if (below || !IsSeenThrough() || !IsSeen())
            return;
        RenewBeneath(window);
        const auto [width, height] = SavedSize();
        const HDC dc = GetDC(window), memory = CreateCompatibleDC(dc);
        below = CreateCompatibleBitmap(dc, width, height);
        SelectObject(memory, below);
        BitBlt(memory, 0, 0, width, height, dc, 0, 0, SRCCOPY);
        DeleteDC(memory);
        ReleaseDC(window, dc);
    }

    void RestoreBackground(HDC dc)
    {
        const HBITMAP below = BackdropOf(*event).below;
        if (!below)
            return;
        const auto [width, height] = SavedSize();
        const HDC memory = CreateCompatibleDC(dc);
        SelectObject(memory, below);
        BitBlt(dc, 0, 0, width, height, memory, 0, 0, SRCCOPY);
        DeleteDC(memory);
    }

private:
    RichText& Record() { return event->As<RichText>(); }
    LessonRect& Rect() override { return Record().rect; }

    // A slip in the size must not cost gigabytes.
    SIZE SavedSize() const
    {
        constexpr LONG largest = 4096;
        const RECT client = ClientRect();
        return { std::min(client.right, largest), std::min(client.bottom, largest) };
    }

    bool IsSeen() const
    {
        const HDC dc = GetDC(window);
        RECT seen {};
        GetClipBox(dc, &seen);
        ReleaseDC(window, dc);
        return !IsRectEmpty(&seen);
    }

    // A picture may be smaller than its window.
    bool IsSeenThrough()
    {
        const RichText& text = Record();
        return text.style == RichText::transparent || !text.backgroundFile.empty()
            || (text.style == RichText::semitransparent && !control);
    }

    void Opened() override
    {
        RichText& text = Record();
        if (!text.rect.HasSize()) {
            text.rect.width = ContentSize().cx;
            text.rect.height = ContentSize().cy;
        }
        YLPE_PlaceOkButton(window, text.isOk);
        if (control.Create(window, text.style == RichText::transparent || !text.backgroundFile.empty()))
            textWindow = window;
        else // the layers need the background below them
            SetWindowLongA(window, GWL_STYLE, GetWindowLongA(window, GWL_STYLE) & ~WS_CLIPCHILDREN);
    }

    void CreateLayers()
    {
        if (Record().style == RichText::transparent)
            mask = CreateTextLayer(window, Layering::mask);
        textWindow = CreateTextLayer(window, IsSeenThrough() ? Layering::blendingText : Layering::opaqueText);
        SetWindowPos(
            GetDlgItem(window, okButton), HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    }

    void SetMargins()
    {
        for (const HWND layer : { mask, textWindow })
            YLPE_RTextSetMargins(layer, page);
    }

    void Repaint() { RedrawWindow(window, nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN); }

    void FollowPosition()
    {
        YLPE_PlaceOkButton(window, Record().isOk);
        if (!control) {
            FitTextLayer(mask);
            FitTextLayer(textWindow);
        }
        SetMargins();
        DeleteObject(std::exchange(BackdropOf(*event).below, nullptr));
        SaveBackground();
        Repaint();
    }

    void Paint(HDC dc) override
    {
        RestoreBackground(dc);
        if (const LoadedImage& image = BackdropOf(*event).image; Record().style != RichText::none)
            YLPE_DrawBitmap(0, 0, image.width, image.height, 0, 0, image, dc);
        control.Send(window, WM_PAINT, WPARAM(dc), 0);
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_COMMAND && LOWORD(wParam) == okButton && role != WindowRole::position)
            return DestroyWindow(window);
        if (message == WM_PAINT)
            SaveBackground();
        else if (message != WM_ERASEBKGND)
            control.Send(window, message, wParam, lParam);
        if ((message == WM_MOVE || message == WM_SIZE) && role == WindowRole::position && textWindow)
            FollowPosition();
        return {};
    }

    void Closing() override
    {
        control.Destroy();
        if (event->state.window == window) // else another one has replaced it
            event->state.DropOwn();
    }

    WindowlessText control;
    HWND textWindow = nullptr; // the text layer or, with the control, the window itself
    HWND mask = nullptr;
    YLPE_RTextPage page;
};

}

constexpr DLGPROC YLPE_RTextWndProc = DisplayWindow::Procedure<RichTextWindow>;

static void YLPE_RTextShowPage(YLPE_Event& event, const YLPE_RTextPage& page)
{
    RichTextWindow::Of(event).ShowPage(page);
}

static void YLPE_RTextRestoreBackground(YLPE_Event& event)
{
    const HDC dc = GetDC(event.state.window);
    RichTextWindow::Of(event).RestoreBackground(dc);
    ReleaseDC(event.state.window, dc);
}

static bool HasText(const YLPE_RTextPage* page)
{
    if (page && !page->text.empty())
        return true;
    YLPE_ErrorBox("No text was entered");
    return false;
}

// A window that is being replaced keeps its picture for the new one.
static bool LoadBackground(YLPE_Event& event)
{
    std::string& file = event.As<RichText>().backgroundFile;
    return file.empty() || event.state.window || LoadImageOrSay(file, BackdropOf(event).image);
}

static bool OpenWindow(YLPE_Event& event)
{
    const RichText& text = event.As<RichText>();
    const char* name = text.style == RichText::colored && text.isFrame ? framedWindow : plainWindow;
    if (!LoadBackground(event))
        return false;
    if (!OpenDisplayWindow(event, name, YLPE_RTextWndProc)) {
        YLPE_ErrorBox("Can't create Test Event window");
        return false;
    }
    RichTextWindow::Of(event).SaveBackground();
    return true;
}

void SetTestedPage(YLPE_Event& event, int index) { BackdropOf(event).testedPage = index; }

static const YLPE_RTextPage* OpeningPage(YLPE_Event& event)
{
    return YLPE_RTextPageAt(event.As<RichText>(), BackdropOf(event).testedPage);
}

bool YLPE_RTextEvStart(YLPE_Event& event, bool createOnly)
{
    if (YLPE_IsWindowShown(event.state.window))
        return false;
    if (createOnly)
        return OpenWindow(event);
    const YLPE_RTextPage* page = OpeningPage(event);
    if (!HasText(page) || !OpenWindow(event))
        return false;
    YLPE_RTextShowPage(event, *page);
    return true;
}

void YLPE_RTextEvEditPlace(YLPE_Event& event)
{
    const YLPE_RTextPage* page = OpeningPage(event);
    if (!HasText(page))
        return;
    if (!LoadBackground(event)) {
        event.As<RichText>().backgroundFile.clear();
    } else if (OpenPositionWindow(event, positionWindow, YLPE_RTextWndProc)) {
        RichTextWindow::Of(event).SaveBackground();
        YLPE_RTextShowPage(event, *page);
    }
}

// Text layers can't change their page, so a new window opens before the old one closes, without flicker.
static bool ReplaceWindow(YLPE_Event& event, const YLPE_RTextPage& page)
{
    const HWND old = event.state.window;
    if (!HasText(&page) || !OpenWindow(event))
        return false;
    YLPE_RTextShowPage(event, page);
    DestroyWindow(old);
    return true;
}

bool TurnToPage(YLPE_Event& event, const YLPE_RTextPage& page)
{
    const HWND window = event.state.window;
    if (!(window ? RichTextWindow::Of(event).HasControl() : WindowlessText::IsAvailable()))
        return ReplaceWindow(event, page);
    if (window || YLPE_RTextEvStart(event, true)) {
        YLPE_RTextRestoreBackground(event);
        YLPE_RTextShowPage(event, page);
    }
    return event.state.window;
}
