#include "kest/lessons/events/richtext/richtext.h"

#include "kest/generic/include/leadingnumber.h"
#include "kest/generic/include/toint32.h"
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/events/richtext/libraries.h"
#include "kest/lessons/events/richtext/window.h"
#include "kest/lessons/model/fields.h"

using RichText = YLPE_RTextEvData;

constexpr int32_t longestPage = 16'000'000;
constexpr Limits margins = { -YLPE_RTextPage::widestMargin, YLPE_RTextPage::widestMargin };

YLPE_RTextPage* YLPE_RTextPageAt(RichText& record, int index)
{
    return index >= 0 && index < YLPE_RTextPageCount(record) ? &record.pages[index] : nullptr;
}

int YLPE_RTextPageCount(const RichText& record) { return int(record.pages.size()); }

// Sizes are in half points. The result is the nearest even one, a whole number of points.
static int32_t ScaledFontSize(int32_t size, double factor)
{
    const double exact = size * factor;
    const int32_t rounded = std::max(ToInt32(std::floor(exact + 0.5)), 2);
    if (rounded % 2 == 0)
        return rounded;
    return rounded > exact ? rounded - 1 : rounded + 1;
}

static std::string WithScaledFonts(std::string_view text, double factor)
{
    constexpr std::string_view word = "\\fs";
    constexpr size_t longestNumber = 7;
    std::string scaled;
    for (size_t at; (at = text.find(word)) != text.npos;) {
        scaled += text.substr(0, at + word.size());
        text.remove_prefix(at + word.size());
        const size_t end = text.find_first_not_of("0123456789", text.starts_with('+'));
        const std::string_view number = text.substr(0, std::min(end, longestNumber));
        if (const int32_t size = LeadingNumber<int32_t>(number); size > 0) {
            scaled += std::to_string(ScaledFontSize(size, factor));
            text.remove_prefix(number.size());
        }
    }
    return scaled += text;
}

void YLPE_RTextScaleFontSize(RichText& record, double factor)
{
    if (factor == 1.0)
        return;
    for (YLPE_RTextPage& page : record.pages)
        page.text = WithScaledFonts(page.text, factor);
}

static void ListMargins(LessonFields& fields, YLPE_RTextPage& page)
{
    fields.About("a left margin for the Rich Text event");
    fields.Int("LEFT", page.left, margins);
    fields.About("a right margin for the Rich Text event");
    fields.Int("RIGHT", page.right, margins);
    fields.About("a top margin for the Rich Text event");
    fields.Int("TOP", page.top, margins);
    fields.About("a bottom margin for the Rich Text event");
    fields.Int("BOTTOM", page.bottom, margins);
}

// With the zero behind the text: a page without text has size 1, for 0 would end the list.
static int32_t StoredSize(const YLPE_RTextPage& page) { return int32_t(page.text.size() + 1); }

// A page begins with its size, which is negative when another page follows. The list may also end with a 0.
static void ListBinaryPages(LessonFields& fields, std::vector<YLPE_RTextPage>& pages)
{
    if (fields.isReading)
        pages.clear();
    for (size_t index = 0;; index++) {
        int32_t size = fields.isReading ? 0 : StoredSize(pages[index]) * (index + 1 < pages.size() ? -1 : 1);
        fields.About("a text length for the Rich Text event");
        fields.Int(nullptr, size, { -longestPage - 1, longestPage + 1 });
        fields.FailUnless(size == 0 || index < RichText::mostPages);
        if (size == 0 || fields.Failed())
            return;

        YLPE_RTextPage& page = fields.isReading ? pages.emplace_back() : pages[index];
        ListMargins(fields, page);
        fields.About("a text string for the Rich Text event");
        std::string bytes = page.text + '\0';
        fields.Bytes(bytes, std::abs(size));
        page.text = bytes.c_str();
        if (size > 0)
            return;
    }
}

static void ListXmlPages(LessonFields& fields, std::vector<YLPE_RTextPage>& pages)
{
    fields.About("the Rich Text event structure");
    fields.List(nullptr, "RTEXT.PAGES/RTEXT.PAGE", pages, RichText::mostPages, [&](YLPE_RTextPage& page) {
        ListMargins(fields, page);
        fields.About("a text string for the Rich Text event");
        int32_t size = StoredSize(page);
        fields.Int(fields.isReading ? nullptr : "PAGESIZE", size);
        fields.String("DESCRIPTION", page.text, longestPage);
        if (fields.isReading) // a page written by hand may begin on a line of its own
            page.text.erase(0, page.text.find_first_not_of(" \t\r\n"));
    });
}

static void ListFields(LessonFields& fields, RichText& text)
{
    if (fields.form == LessonFields::lpn)
        ListBinaryPages(fields, text.pages);
    else
        ListXmlPages(fields, text.pages);
    if (text.pages.empty())
        text.pages.emplace_back();
    YLPE_RTextScaleFontSize(text, fields.scaleX);

    fields.About("the Rich Text event structure");
    fields.Look("STYLE", text.style, { 0, 255 });
    fields.Flag("IS_OK", text.isOk);
    fields.Font("TEXTSTRUCT/LOGFONT", text.font);
    fields.Color("TEXTSTRUCT/COLOR", text.color);
    fields.Color("BACKGROUND/COLOR", text.background);
    fields.Rect("TEXTSTRUCT", text.rect);
    fields.Unused(16);
    fields.Look("TEXTSTRUCT/ALIGNMENT", text.alignment, { alignLeft, alignRight });
    fields.Flag("TEXTSTRUCT/IS_WRAP", text.isWrap);
    fields.FileName("BACKGROUND/FILENAME", text.backgroundFile);
    fields.Unused(4);

    const bool isNegated = fields.form == LessonFields::lpn; // there 1 means no frame
    bool stored = text.isFrame != isNegated;
    fields.Flag("IS_FRAME", stored);
    text.isFrame = stored != isNegated;
    fields.Unused(250);
}

const EventKind richTextKind = {
    .code = YLPE_EventKind::richText,
    .name = "Rich Text",
    .element = "EVENT.RTEXT",
    .record = recordOf<RichText>,
    .prepare = TakeLastUsedText<RichText>,
    .dialog = { "LPE_InsertRTextDlg", YLPE_RTextEvDlgProc },
    .start = [](YLPE_Event& event) { return YLPE_RTextEvStart(event, false); },
    .stopTest = StopWindowTest,
    .isRebuilt = Always,
    .open = OpenRichTextLibraries,
    .close = CloseRichTextLibraries,
};
