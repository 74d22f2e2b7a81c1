#include "kest/lessons/engine/textbox.h"

#include "kest/lessons/engine/engine.h"

void YLPE_DrawTextBox(
    HDC dc, RECT rect, std::string_view text, COLORREF color, const LOGFONTA& font, int alignment)
{
    rect = { rect.left + 5, rect.top + 3, rect.right - 5, rect.bottom - 5 }; // margins; callers leave room
    const UINT side = alignment == alignCenter ? DT_CENTER : alignment == alignRight ? DT_RIGHT : DT_LEFT;
    const HGDIOBJ previous = SelectObject(dc, CreateFontIndirectA(&font));
    SetTextColor(dc, color);
    SetBkMode(dc, TRANSPARENT);
    DrawTextA(dc, YLPE_ExpandParams(text).c_str(), -1, &rect, side | DT_NOCLIP | DT_NOPREFIX);
    DeleteObject(SelectObject(dc, previous));
}

std::string YLPE_ExpandParams(std::string_view text, std::string (*spell)(const std::string& value))
{
    std::string expanded;
    while (engine.lesson) {
        const size_t open = text.find('$'), close = open == text.npos ? open : text.find('$', open + 1);
        if (close == text.npos)
            break;
        const int index = YLPE_ParamFind(*engine.lesson, text.substr(open + 1, close - open - 1));
        if (index < 0) { // the second '$' may open a reference
            expanded += text.substr(0, close);
            text.remove_prefix(close);
            continue;
        }
        const std::string& value = engine.lesson->parameters[index].value;
        expanded += text.substr(0, open);
        expanded += spell ? spell(value) : value;
        text.remove_prefix(close + 1);
    }
    return expanded += text;
}

LOGFONTA SystemFont()
{
    LOGFONTA font {};
    GetObjectA(GetStockObject(SYSTEM_FONT), sizeof font, &font);
    return font;
}

TEXTMETRICA MetricsOf(const LOGFONTA& font)
{
    TEXTMETRICA metrics {};
    const HDC dc = CreateCompatibleDC(nullptr);
    const HGDIOBJ previous = SelectObject(dc, CreateFontIndirectA(&font));
    GetTextMetricsA(dc, &metrics);
    DeleteObject(SelectObject(dc, previous));
    DeleteDC(dc);
    return metrics;
}

LastUsedText& LastText()
{
    static LastUsedText last;
    return last;
}
