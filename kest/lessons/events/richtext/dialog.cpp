// The rich-text event's dialog. Its two tabs are dialogs of their own, on the same record.
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/engine/mailbox.h"
#include "kest/lessons/events/richtext/display.h"
#include "kest/lessons/events/richtext/streams.h"
#include "kest/lessons/events/richtext/window.h"

#include "kest/VIWIN/helpers.h"
#include "kest/generic/include/text.h"

#include <commctrl.h>
#include <commdlg.h>
#include <richedit.h>

using RichText = YLPE_RTextEvData;

constexpr int twipsPerInch = 1440;

static void DescribeFont(LOGFONTA& font, const CHARFORMATA& format, HWND editor)
{
    const HDC dc = GetDC(editor);
    font.lfHeight = format.yHeight * GetDeviceCaps(dc, LOGPIXELSY) / -twipsPerInch;
    ReleaseDC(editor, dc);
    font.lfWeight = format.dwEffects & CFE_BOLD ? FW_BOLD : FW_NORMAL;
    font.lfItalic = (format.dwEffects & CFE_ITALIC) != 0;
    font.lfUnderline = (format.dwEffects & CFE_UNDERLINE) != 0;
    font.lfStrikeOut = (format.dwEffects & CFE_STRIKEOUT) != 0;
    font.lfCharSet = DEFAULT_CHARSET;
    font.lfPitchAndFamily = format.bPitchAndFamily;
    SetText(font.lfFaceName, format.szFaceName);
}

static void TakeFont(CHARFORMATA& format, const CHOOSEFONTA& chosen)
{
    const LOGFONTA& font = *chosen.lpLogFont;
    format.dwMask = CFM_SIZE | CFM_FACE | CFM_CHARSET | CFM_OFFSET | CFM_COLOR | CFM_BOLD | CFM_ITALIC
        | CFM_UNDERLINE | CFM_STRIKEOUT;
    format.dwEffects = (font.lfWeight >= FW_BOLD ? CFE_BOLD : 0) | (font.lfItalic ? CFE_ITALIC : 0)
        | (font.lfUnderline ? CFE_UNDERLINE : 0) | (font.lfStrikeOut ? CFE_STRIKEOUT : 0);
    format.yHeight = chosen.iPointSize * 2; // tenths of a point, twips
    format.crTextColor = chosen.rgbColors;
    format.bCharSet = font.lfCharSet;
    format.bPitchAndFamily = font.lfPitchAndFamily;
    SetText(format.szFaceName, font.lfFaceName);
}

namespace {

// What the dialog shares with its tabs.
struct Draft {
    RichText& record;
    int currentPage = 0;
    std::vector<int> oldPages {}; // the earlier index of each page; -1 for a new one
    std::string text {}, shownText {}; // the current page's own, and what the page editor makes of that
};

// The page editor knows no tables, pictures and links, so a text that nobody has changed stays as it is.
void SavePage(HWND tab, Draft& draft)
{
    YLPE_RTextPage& page = draft.record.pages[draft.currentPage];
    YLPE_RTextPageSave(tab, page);
    if (page.text == draft.shownText)
        page.text = draft.text;
}

class GeneralTab : public LessonDialog {
public:
    GeneralTab(HWND window, Draft& draft)
        : LessonDialog(window)
        , record(draft.record)
    {
        BindRadios({ noneChoice, coloredChoice, transparentChoice, semitransparentChoice }, record.style);
        BindCheck(frameBox, record.isFrame);
        BindFile(fileField, browseButton, record.backgroundFile, FileFilter::bitmaps);
        BindNumber(EventDialog::xField, record.rect.x, coordinates);
        BindNumber(EventDialog::yField, record.rect.y, coordinates);
        BindNumber(EventDialog::widthField, record.rect.width, coordinates);
        BindNumber(EventDialog::heightField, record.rect.height, coordinates);
    }

private:
    enum Id {
        noneChoice = 120, // it has no control
        coloredChoice,
        transparentChoice,
        semitransparentChoice,
        frameBox,
        fileField,
        browseButton,
    };

    void Update() override { Enable({ frameBox }, record.style == RichText::colored); }

    RichText& record;
};

class PagesTab : public LessonDialog {
public:
    PagesTab(HWND window, Draft& draft)
        : LessonDialog(window)
        , draft(draft)
        , record(draft.record)
        , current(draft.currentPage)
    {
        BindRadios({ leftChoice, centerChoice, rightChoice }, record.alignment);
        BindButton(fontButton, [this] { ChooseFont(); });
        BindButton(textColorButton, [this] { ChooseTextColor(); });
        BindButton(backgroundButton, [this] {
            if (ChooseColor(record.background))
                ShowBackground();
        });
        BindButton(insertButton, [this] { InsertPage(); });
        BindButton(deleteButton, [this] { DeletePage(); });
        for (const int field : { leftField, rightField, topField, bottomField })
            BindSpin(field - leftField + firstMarginSpin, field, { 0, 1000 });

        CHARFORMATA format = SelectionFormat();
        format.dwMask = CFM_FACE;
        ::SetText(format.szFaceName, record.font.lfFaceName);
        FormatSelection(format);
        Align(); // for a first page that has no text yet
        if (record.style == RichText::colored)
            ShowBackground();
        Load();
    }

private:
    enum Id {
        pageField = 106,
        countField,
        pageSpin,
        leftChoice = 120,
        centerChoice,
        rightChoice,
        fontButton = 130,
        textColorButton,
        backgroundButton,
        insertButton,
        deleteButton,
        firstMarginSpin = 150,
        textSwatch = 1001,
        backgroundSwatch,
    };

    void OnCommand(int id, int code) override
    {
        if (code == BN_CLICKED && id >= leftChoice && id <= rightChoice) {
            Align();
            if (id == centerChoice)
                SetFocus(Item(pageEditor));
        }
        if (code != EN_CHANGE || id == pageEditor || isLoading)
            return;
        Save();
        if (const int index = std::max(Number(id), 0) - 1; id == pageField && YLPE_RTextPageAt(record, index))
            current = index;
        LoadPage();
    }

    void Paint(HDC dc) override
    {
        YLPE_DrawColorSwatch(dialog, dc, textSwatch, record.color);
        YLPE_DrawColorSwatch(dialog, dc, backgroundSwatch, record.background);
    }

    void Save() { SavePage(dialog, draft); }

    void LoadPage()
    {
        isLoading = true;
        YLPE_RTextPageLoad(dialog, record, current);
        YLPE_RTextPage shown;
        YLPE_RTextPageSave(dialog, shown);
        draft.text = record.pages[current].text;
        draft.shownText = shown.text;
        isLoading = false;
    }

    void Load()
    {
        isLoading = true;
        SetNumber(pageField, current + 1);
        SetNumber(countField, YLPE_RTextPageCount(record));
        BindSpin(pageSpin, pageField, { 1, YLPE_RTextPageCount(record) });
        LoadPage();
    }

    void InsertPage()
    {
        if (record.pages.size() == RichText::mostPages)
            return;
        Save();
        record.pages.emplace(record.pages.begin() + ++current);
        draft.oldPages.insert(draft.oldPages.begin() + current, -1);
        Load();
        draft.shownText.clear(); // the new page begins with the text that still shows
    }

    void DeletePage()
    {
        if (record.pages.size() == 1)
            return;
        record.pages.erase(record.pages.begin() + current);
        draft.oldPages.erase(draft.oldPages.begin() + current);
        current = std::max(current - 1, 0);
        Load();
    }

    void ShowBackground() { Send(pageEditor, EM_SETBKGNDCOLOR, 0, record.background); }

    void Align()
    {
        constexpr WORD alignments[] = { PFA_LEFT, PFA_CENTER, PFA_RIGHT };
        PARAFORMAT2 format = {};
        format.cbSize = sizeof format;
        format.dwMask = PFM_ALIGNMENT;
        format.wAlignment = alignments[record.alignment];
        Send(pageEditor, EM_SETPARAFORMAT, 0, &format);
    }

    CHARFORMATA SelectionFormat() const
    {
        CHARFORMATA format = { .cbSize = sizeof format };
        Send(pageEditor, EM_GETCHARFORMAT, SCF_SELECTION, &format);
        return format;
    }

    void FormatSelection(const CHARFORMATA& format)
    {
        Send(pageEditor, EM_SETCHARFORMAT, SCF_SELECTION, &format);
    }

    void ChooseTextColor()
    {
        if (ChooseColor(record.color))
            FormatSelection(
                { .cbSize = sizeof(CHARFORMATA), .dwMask = CFM_COLOR, .crTextColor = record.color });
    }

    void ChooseFont()
    {
        CHARFORMATA format = SelectionFormat();
        LOGFONTA font = record.font;
        DescribeFont(font, format, Item(pageEditor));
        CHOOSEFONTA request = { .lStructSize = sizeof request,
            .hwndOwner = GetParent(dialog),
            .lpLogFont = &font,
            .Flags = CF_SCREENFONTS | CF_EFFECTS | CF_INITTOLOGFONTSTRUCT,
            .rgbColors = format.crTextColor };
        if (ChooseFontA(&request)) {
            TakeFont(format, request);
            FormatSelection(format);
            record.font = font;
            record.color = request.rgbColors;
            Repaint();
        }
        SetFocus(Item(pageEditor));
    }

    Draft& draft;
    RichText& record;
    int& current;
    bool isLoading = false; // meanwhile nothing is saved: the margins may still be the old page's
};

class RichTextDialog : public EventDialogOf<RichText> {
public:
    RichTextDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        BindRect(record.rect);
        for (int index = 0; index < YLPE_RTextPageCount(record); index++)
            draft.oldPages.push_back(index);
        for (int index = 0; index < tabCount; index++) {
            const TCITEMA item = { .mask = TCIF_TEXT, .pszText = const_cast<char*>(tabTypes[index].text) };
            Send(tabControl, TCM_INSERTITEM, index, &item);
        }
        ShowTab(general);
    }

private:
    enum Id { tabFrame = 102, tabControl };
    enum TabIndex { general, pages, tabCount };

    static constexpr struct {
        const char *text, *name;
        DLGPROC procedure;
    } tabTypes[tabCount] = {
        { "General", "LPE_RTextTabGeneral", Procedure<GeneralTab, Draft> },
        { "Text pages", "LPE_RTextTabPages", Procedure<PagesTab, Draft> },
    };

    void ShowTab(int index)
    {
        for (const HWND tab : tabs)
            ShowWindow(tab, SW_HIDE);
        if (!tabs[index])
            tabs[index] = HWND(
                YLPE_LoadDialog(tabTypes[index].name, dialog, tabTypes[index].procedure, &draft, false));
        RECT frame {};
        GetWindowRect(Item(tabFrame), &frame);
        ScreenToClientRect(dialog, &frame);
        SetWindowPos(tabs[index], HWND_TOP, frame.left + 1, frame.top + 1, 0, 0,
            SWP_NOSIZE | SWP_NOACTIVATE | SWP_SHOWWINDOW);
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_NOTIFY && reinterpret_cast<NMHDR*>(lParam)->code == TCN_SELCHANGE)
            ShowTab(int(Send(tabControl, TCM_GETCURSEL)));
        if (message == refreshMessage)
            SendMessageA(tabs[general], refreshMessage, 0, 0);
        if (message == testEndedMessage) // its window may have given the record a size that no field shows
            record.rect = triedRect;
        return EventDialog::Handle(message, wParam, lParam);
    }

    void Complete() override
    {
        if (tabs[pages])
            SavePage(tabs[pages], draft);
        SetTestedPage(working, draft.currentPage);
    }

    void EditPosition() override
    {
        YLPE_RTextEvEditPlace(working);
        SendMessageA(tabs[general], refreshMessage, 0, 0);
    }

    bool Validate() override
    {
        LastText() = { record.font, record.color, record.background, triedRect };
        MoveDisplayedPages(edited, draft.oldPages);
        return true;
    }

    Draft draft = { record };
    HWND tabs[tabCount] = {};
};

}

const DLGPROC YLPE_RTextEvDlgProc = LessonDialog::Procedure<RichTextDialog>;
