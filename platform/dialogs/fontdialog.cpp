// The dialog in which the user chooses a face of platform/gdi/faces.cpp, its style, size, effects and colour.
#include <algorithm>
#include <commdlg.h>
#include <cstring>

#include "platform/dialogs/chooser.h"

namespace Layer {

static constexpr const char* faces[]
    = { "Arial", "Courier New", "MS Sans Serif", "Tahoma", "Times New Roman", "Verdana" };
static constexpr const char* styles[] = { "Regular", "Italic", "Bold", "Bold Italic" }; // 1: italic, 2: bold
static constexpr int sizes[] = { 8, 9, 10, 11, 12, 14, 16, 18, 20, 22, 24, 28, 36, 48, 72 };

static constexpr struct {
    const char* name;
    COLORREF color;
} colors[] = { { "Black", RGB(0, 0, 0) }, { "Maroon", RGB(128, 0, 0) }, { "Green", RGB(0, 128, 0) },
    { "Olive", RGB(128, 128, 0) }, { "Navy", RGB(0, 0, 128) }, { "Purple", RGB(128, 0, 128) },
    { "Teal", RGB(0, 128, 128) }, { "Gray", RGB(128, 128, 128) }, { "Silver", RGB(192, 192, 192) },
    { "Red", RGB(255, 0, 0) }, { "Lime", RGB(0, 255, 0) }, { "Yellow", RGB(255, 255, 0) },
    { "Blue", RGB(0, 0, 255) }, { "Fuchsia", RGB(255, 0, 255) }, { "Aqua", RGB(0, 255, 255) },
    { "White", RGB(255, 255, 255) } };

class FontDialog : public Chooser {
public:
    explicit FontDialog(const CHOOSEFONTA& request)
        : Chooser("Font", 420, 290)
        , color(request.Flags & CF_EFFECTS ? request.rgbColors : 0)
        , givenColor(color)
    {
        if (request.Flags & CF_INITTOLOGFONTSTRUCT)
            font = *request.lpLogFont;
        constexpr DWORD list = LBS_NOTIFY | LBS_NOINTEGRALHEIGHT | WS_VSCROLL | WS_TABSTOP;
        Add(-1, "Static", "&Font:", SS_LEFT, { 10, 8, 190, 23 });
        Add(faceList, "ListBox", "", list, { 10, 25, 190, 145 }, WS_EX_CLIENTEDGE);
        Add(-1, "Static", "Font st&yle:", SS_LEFT, { 200, 8, 330, 23 });
        Add(styleList, "ListBox", "", list, { 200, 25, 330, 145 }, WS_EX_CLIENTEDGE);
        Add(-1, "Static", "&Size:", SS_LEFT, { 340, 8, 410, 23 });
        Add(sizeField, "Edit", "", ES_NUMBER | WS_TABSTOP, { 340, 25, 410, 46 }, WS_EX_CLIENTEDGE);
        Add(sizeList, "ListBox", "", list, { 340, 48, 410, 145 }, WS_EX_CLIENTEDGE);
        if (!(request.Flags & CF_EFFECTS))
            return;
        Add(strikeOutBox, "Button", "Stri&keout", BS_AUTOCHECKBOX | WS_TABSTOP, { 10, 157, 190, 174 });
        Add(underlineBox, "Button", "&Underline", BS_AUTOCHECKBOX | WS_TABSTOP, { 10, 178, 190, 195 });
        Add(-1, "Static", "&Color:", SS_LEFT, { 10, 203, 190, 218 });
        Add(colorBox, "ComboBox", "", CBS_DROPDOWNLIST | WS_VSCROLL | WS_TABSTOP, { 10, 220, 190, 400 });
    }

    LOGFONTA font {};
    COLORREF color;
    int points = 0;

private:
    enum Id { // only tests know these numbers
        strikeOutBox = 1040,
        underlineBox,
        faceList = 1136,
        styleList,
        sizeList,
        colorBox,
        sizeField = 1152
    };
    static constexpr RECT sample = { 200, 157, 410, 243 };
    static constexpr int largest = 999;

    // A positive height is that of the whole line.
    int PointsOf(const LOGFONTA& given)
    {
        const HDC dc = GetDC(nullptr);
        const HGDIOBJ previous = SelectObject(dc, CreateFontIndirectA(&given));
        TEXTMETRICA metrics {};
        GetTextMetricsA(dc, &metrics);
        DeleteObject(SelectObject(dc, previous));
        pixelsPerInch = GetDeviceCaps(dc, LOGPIXELSY);
        ReleaseDC(nullptr, dc);
        const int pixels
            = given.lfHeight < 0 ? -given.lfHeight : metrics.tmHeight - metrics.tmInternalLeading;
        return MulDiv(pixels, 72, pixelsPerInch);
    }

    void Start() override
    {
        for (const char* face : faces)
            Send(faceList, LB_ADDSTRING, 0, face);
        for (const char* style : styles)
            Send(styleList, LB_ADDSTRING, 0, style);
        for (const int size : sizes)
            Send(sizeList, LB_ADDSTRING, 0, std::to_string(size).c_str());
        for (const auto& named : colors)
            Send(colorBox, CB_ADDSTRING, 0, named.name);

        font.lfFaceName[LF_FACESIZE - 1] = '\0';
        Send(faceList, LB_SETCURSEL,
            std::max<LRESULT>(Send(faceList, LB_FINDSTRINGEXACT, -1, font.lfFaceName), 0));
        Send(styleList, LB_SETCURSEL, (font.lfItalic ? 1 : 0) + (font.lfWeight >= FW_SEMIBOLD ? 2 : 0));
        SetDlgItemTextA(dialog, sizeField, std::to_string(PointsOf(font)).c_str());
        Send(strikeOutBox, BM_SETCHECK, font.lfStrikeOut != 0);
        Send(underlineBox, BM_SETCHECK, font.lfUnderline != 0);
        const auto named = std::ranges::find(colors, color, [](const auto& row) { return row.color; });
        if (named == std::end(colors))
            Send(colorBox, CB_ADDSTRING, 0, "Custom");
        Send(colorBox, CB_SETCURSEL, named - colors);
        OnCommand(sizeField, EN_CHANGE);
    }

    void OnCommand(int id, int code) override
    {
        auto chosen = [&](int list) { return std::max<LRESULT>(Send(list, LB_GETCURSEL), 0); };
        if (id == sizeList && code == LBN_SELCHANGE)
            SetDlgItemTextA(dialog, sizeField, std::to_string(sizes[chosen(sizeList)]).c_str());
        points = std::clamp(NumberIn(sizeField), 1, largest);
        if (id == sizeField && code == EN_CHANGE)
            Send(sizeList, LB_SETCURSEL,
                Send(sizeList, LB_FINDSTRINGEXACT, -1, std::to_string(points).c_str()));

        font = { .lfHeight = -MulDiv(points, pixelsPerInch, 72),
            .lfWeight = chosen(styleList) & 2 ? FW_BOLD : FW_NORMAL,
            .lfItalic = BYTE(chosen(styleList) & 1),
            .lfUnderline = BYTE(Send(underlineBox, BM_GETCHECK)),
            .lfStrikeOut = BYTE(Send(strikeOutBox, BM_GETCHECK)) };
        strcpy(font.lfFaceName, faces[chosen(faceList)]);
        const size_t line = Send(colorBox, CB_GETCURSEL);
        color = line < std::size(colors) ? colors[line].color : givenColor;
        InvalidateRect(dialog, &sample, FALSE);
    }

    void Paint(HDC dc) override
    {
        DrawWell(dc, sample, GetSysColor(COLOR_BTNFACE));
        RECT inside = sample;
        InflateRect(&inside, -3, -3);
        const HGDIOBJ previous = SelectObject(dc, CreateFontIndirectA(&font));
        SetTextColor(dc, color);
        SetBkMode(dc, TRANSPARENT);
        DrawTextA(dc, "AaBbYyZz", -1, &inside, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
        DeleteObject(SelectObject(dc, previous));
    }

    const COLORREF givenColor;
    int pixelsPerInch = 96;
};

}

BOOL ChooseFontA(CHOOSEFONTA* request)
{
    if (!request || request->lStructSize != sizeof *request || !request->lpLogFont)
        return FALSE;
    Layer::FontDialog dialog(*request);
    if (!dialog.Run(request->hwndOwner))
        return FALSE;
    *request->lpLogFont = dialog.font;
    request->iPointSize = dialog.points * 10;
    request->rgbColors = dialog.color;
    return TRUE;
}
