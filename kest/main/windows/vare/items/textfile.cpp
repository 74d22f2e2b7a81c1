// Texts in panel files:
//     @TEXT_012:{name}:text,x,y,@FONT_000,colour,left,top,right,bottom
#include "kest/components/print.h"
#include "kest/main/windows/vare/core/panel.h"
#include "kest/main/windows/vare/draw/colors.h"
#include "kest/main/windows/vare/files/record.h"

struct Escape {
    std::string_view plain, written;
};

constexpr Escape escapes[] = { { "\r\n", "\\r\\n" }, { "\r", "\\r" }, { "\n", "\\n" }, { ",", "\\<" },
    { ":", "\\;" }, { "\t", "\\t" } };

// "\r" or "\n" alone isn't turned back: in a path it is where a folder's name begins.
static bool ReadsBack(const Escape& escape) { return escape.plain != "\r" && escape.plain != "\n"; }

std::string IBISescapeText(std::string_view text)
{
    constexpr size_t longest = 255;
    std::string written;
    while (!text.empty()) {
        auto escape
            = std::ranges::find_if(escapes, [&](const Escape& e) { return text.starts_with(e.plain); });
        bool isPlain = escape == std::end(escapes);
        std::string_view piece = isPlain ? text.substr(0, 1) : escape->written;
        if (written.size() + piece.size() > longest)
            break;
        written += piece;
        text.remove_prefix(isPlain ? 1 : escape->plain.size());
    }
    return written;
}

std::string IBISunescapeText(std::string_view text)
{
    std::string plain;
    while (!text.empty()) {
        auto escape = std::ranges::find_if(
            escapes, [&](const Escape& e) { return ReadsBack(e) && text.starts_with(e.written); });
        bool isPlain = escape == std::end(escapes);
        plain += isPlain ? text.substr(0, 1) : escape->plain;
        text.remove_prefix(isPlain ? 1 : escape->written.size());
    }
    return plain;
}

static std::string_view WithoutQuotes(std::string_view text)
{
    if (!text.starts_with('"'))
        return text;
    return text.size() < 2 ? "" : text.substr(1, text.size() - 2);
}

// Clipping needs all four edges, and an area.
static void ReadClip(PanelRecord& record, VARE_TEXT& text)
{
    RECT clip {};
    text.isClipped = record.Read(clip.left) && record.Read(clip.top) && record.Read(clip.right)
        && record.Read(clip.bottom) && (clip.left != clip.right || clip.top != clip.bottom);
    if (text.isClipped)
        text.clip.Set(clip);
}

void IBISfileLoadText(PanelRecord& record, VARE_TEXT& text, VARE_PANEL& panel)
{
    constexpr auto separators = ":,{}";
    text = {};
    text.name = Cut(record.Next(separators), 29);
    text.text = Cut(IBISunescapeText(WithoutQuotes(record.Next(separators))), 255);
    POINT position {};
    record.Read(position.x, separators) && record.Read(position.y, separators);
    text.position.Set(position);
    text.font = FontNamedBy(record.Next(separators), panel);
    if (!text.font && !panel.fonts.empty())
        text.font = &panel.fonts[0];
    text.color = IBIScolorFromName(record.Next());
    ReadClip(record, text);
}

void IBISfileSaveTexts(std::string& file, const VARE_PANEL& panel)
{
    file += "//Text\n//@TEXT_nnn:{name}:description,x,y,@FONT_nnn,color,rcClip.left,rcClip.top,rcClip.right,"
            "rcClip.bottom\n";
    for (const VARE_TEXT& text : panel.texts) {
        std::string written = IBISescapeText(text.text);
        if (written.empty() || written[0] == '"')
            written = '"' + written + '"';
        const RECT& clip = text.clip.design;
        Print(file, "@TEXT_%03d:{%s}:%s,%d,%d,@FONT_%03d,%s,%d,%d,%d,%d\n", NumberOf(&text, panel.texts),
            text.name.c_str(), written.c_str(), text.position.design.x, text.position.design.y,
            NumberOf(text.font, panel.fonts), IBIScolorToName(text.color).c_str(), clip.left, clip.top,
            clip.right, clip.bottom);
    }
}
