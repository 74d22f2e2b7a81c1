#include "kest/lessons/events/show/text.h"

#include "kest/generic/include/text.h"
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/pictures.h"
#include "kest/lessons/model/fields.h"

using Text = YLPE_TextEvData;

static void ListFields(LessonFields& fields, Text& text)
{
    fields.About("the Text event structure");
    fields.String("TEXTSTRUCT/DESCRIPTION", text.text, Text::longestText);
    fields.Look("STYLE", text.style, { 0, 255 });
    fields.Flag("IS_OK", text.isOk);
    fields.Font("TEXTSTRUCT/LOGFONT", text.font);
    fields.Color("TEXTSTRUCT/COLOR", text.color);
    fields.Color("BACKGROUND/COLOR", text.background);
    fields.Rect("TEXTSTRUCT", text.rect);
    fields.Unused(4);
    fields.Look("TEXTSTRUCT/ALIGNMENT", text.alignment, { alignLeft, alignRight });
    fields.Flag("TEXTSTRUCT/IS_WRAP", text.isWrap);
    fields.FileName("BACKGROUND/FILENAME", text.backgroundFile);
}

namespace {

class TextWindow : public DisplayWindow {
public:
    using DisplayWindow::DisplayWindow;

private:
    Text& Record() { return event->As<Text>(); }
    LessonRect& Rect() override { return Record().rect; }

    LONG ButtonHeight() const
    {
        RECT button {};
        GetClientRect(GetDlgItem(window, okButton), &button);
        return button.bottom;
    }

    SIZE TextSize()
    {
        LONG lines = 0, longest = 0;
        for (std::string_view rest = Record().text; !rest.empty(); lines++)
            longest = std::max(longest, LONG(TakeLine(rest).size()));
        const TEXTMETRICA metrics = MetricsOf(Record().font);
        return { longest * metrics.tmAveCharWidth, lines * metrics.tmHeight };
    }

    SIZE ContentSize() override
    {
        constexpr int margins = 20, marginsWithButton = 30;
        const auto [width, height] = TextSize();
        return { width + margins, height + (Record().isOk ? ButtonHeight() + marginsWithButton : margins) };
    }

    // The author may have fixed the size before the button came. At the foot of the screen it grows upwards.
    void MakeRoomForButton(LessonRect& rect)
    {
        constexpr int margins = 15;
        const int missing = int(TextSize().cy + ButtonHeight()) + margins - rect.height;
        if (!Record().isOk || missing <= 0)
            return;
        RECT screen {};
        GetClientRect(sharedEngine.simulatorWindow, &screen);
        const int foot = sharedEngine.viewOffset.load().y + screen.bottom;
        rect.height += missing;
        rect.y -= std::clamp(rect.y + rect.height - foot, 0, missing);
    }

    void Place() override
    {
        LessonRect rect = Rect();
        if (!rect.HasSize()) {
            const SIZE size = ContentSize();
            rect = { rect.x, TopInEditor(rect), size.cx, size.cy };
        }
        MakeRoomForButton(rect);
        YLPE_PlaceWindow(window, rect, IsWindowVisible(window));
    }

    void Opened() override { YLPE_PlaceOkButton(window, Record().isOk); }

    void Passed() override
    {
        Place();
        ShowWindow(GetDlgItem(window, okButton), SW_HIDE);
        YLPE_PlaceOkButton(window, Record().isOk);
    }

    void Paint(HDC dc) override
    {
        const Text& text = Record();
        const RECT client = ClientRect();
        if (text.style == Text::none)
            return;
        if (text.style == Text::framed) {
            const HGDIOBJ previous = SelectObject(dc, CreateSolidBrush(text.background));
            Rectangle(dc, 0, 0, client.right, client.bottom);
            DeleteObject(SelectObject(dc, previous));
        }
        const LoadedImage& image = event->state.Own<LoadedImage>();
        YLPE_DrawBitmap(0, 0, image.width, image.height, 0, 0, image, dc);
        YLPE_DrawTextBox(dc, client, text.text, text.color, text.font, text.alignment);
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM) override
    {
        const bool isOk = message == WM_COMMAND && LOWORD(wParam) == okButton && role != WindowRole::position;
        if (isOk || (message == WM_CHAR && wParam == VK_ESCAPE))
            return DestroyWindow(window);
        // What lies below is painted anew: else earlier letters, and what has covered the text, would stay.
        if (message == WM_PAINT && Record().style == Text::transparent)
            RenewBeneath(window);
        if (message == WM_MOVE || message == WM_SIZE) {
            InvalidateRect(window, nullptr, FALSE);
            YLPE_PlaceOkButton(window, Record().isOk);
        }
        return {};
    }
};

}

constexpr DLGPROC YLPE_TextEvWndProc = DisplayWindow::Procedure<TextWindow>;

static bool HasText(const Text& text)
{
    if (text.text.empty())
        YLPE_ErrorBox("No text was entered");
    return !text.text.empty();
}

static bool LoadBackground(YLPE_Event& event, bool isWanted)
{
    std::string& file = event.As<Text>().backgroundFile;
    event.state.DropOwn();
    return !isWanted || file.empty() || LoadImageOrSay(file, event.state.Own<LoadedImage>());
}

static bool SharesWindow(const YLPE_Event& one, const YLPE_Event& other)
{
    const Text &first = one.As<Text>(), &second = other.As<Text>();
    return first.rect == second.rect && first.style == second.style;
}

bool YLPE_TextEvStart(YLPE_Event& event)
{
    const Text& text = event.As<Text>();
    if (YLPE_IsWindowShown(event.state.window) || (text.style == Text::none && engine.player))
        return false;
    if (!HasText(text) || !LoadBackground(event, text.style != Text::none))
        return false;
    if (TakeOverWindow(event, SharesWindow))
        return true;
    if (text.style == Text::framed || text.style == Text::transparent)
        OpenDisplayWindow(
            event, text.style == Text::framed ? framedWindow : "LPE_TransparentTextDlg", YLPE_TextEvWndProc);
    if (!event.state.window)
        YLPE_ErrorBox("Can't create Test Event window");
    return event.state.window;
}

void YLPE_TextEvEditPosition(YLPE_Event& event)
{
    Text& text = event.As<Text>();
    if (!HasText(text))
        return;
    if (LoadBackground(event, text.style == Text::framed))
        OpenPositionWindow(event, positionWindow, YLPE_TextEvWndProc);
    else
        text.backgroundFile.clear();
}

// A text with an OK button may have closed its window by that, which is no error.
static bool StopTest(YLPE_Event& event)
{
    return (event.As<Text>().isOk && !event.state.window) || StopWindowTest(event);
}

// The text's first words, by which an author finds it.
static std::string Line(const YLPE_Event& event)
{
    constexpr size_t longest = 50;
    std::string words = event.As<Text>().text.substr(0, longest + 1);
    std::ranges::replace_if(
        words, [](char sign) { return sign == '\r' || sign == '\n'; }, ' ');
    if (words.size() > longest)
        words = words.substr(0, words.rfind(' ')) + " ...";
    return YLPE_EventIdLabel(event) + " - " + words;
}

const EventKind textKind = {
    .code = YLPE_EventKind::text,
    .name = "Text",
    .element = "EVENT.TEXT",
    .record = recordOf<Text>,
    .prepare = TakeLastUsedText<Text>,
    .dialog = { "LPE_InsertTextDlg", YLPE_TextEvDlgProc },
    .line = Line,
    .start = YLPE_TextEvStart,
    .stopTest = StopTest,
    .isDone = [](YLPE_Event& event) { return !event.As<Text>().isOk || !event.state.window; },
    .isRebuilt = [](const YLPE_Event& event, size_t) { return !event.As<Text>().isOk; },
};
