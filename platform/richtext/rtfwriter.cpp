#include <algorithm>
#include <cstdio>
#include <functional>

#include "platform/richtext/rtf.h"

namespace Layer::Rich {

static std::string Escaped(char code)
{
    if (code == '\\' || code == '{' || code == '}')
        return { '\\', code };
    if (uint8_t(code) >= ' ' && uint8_t(code) < 0x7F)
        return { code };
    char escaped[5];
    snprintf(escaped, sizeof escaped, "\\'%02x", uint8_t(code));
    return escaped;
}

static std::string Word(std::string_view word, auto number)
{
    return '\\' + std::string(word) + std::to_string(number);
}

static std::string FontEntry(const CharFormat& format)
{
    const size_t family = format.pitchAndFamily >> 4;
    std::string entry = '\\' + std::string(familyWords[family < std::size(familyWords) ? family : 0]);
    if (const int pitch = format.pitchAndFamily & 3)
        entry += Word("fprq", pitch);
    entry += Word("fcharset", format.charSet) + ' ';
    for (const char code : format.face)
        entry += Escaped(code);
    return entry;
}

static std::string ParagraphWords(const ParaFormat& paragraph)
{
    std::string words = "\\pard";
    if (paragraph.alignment != PFA_LEFT)
        words += paragraph.alignment == PFA_CENTER ? "\\qc" : "\\qr";
    for (const auto& [word, twips] :
        { std::pair { "li", paragraph.left }, { "ri", paragraph.right }, { "fi", paragraph.firstLine } }) {
        if (twips)
            words += Word(word, twips);
    }
    for (const int tab : paragraph.tabs)
        words += Word("tx", tab);
    return words;
}

static int HalfPoints(int twips) { return (twips + twipsInHalfPoint / 2) / twipsInHalfPoint; }

// The fonts and colours, numbered as they turn up.
class RtfTables {
public:
    std::string LetterWords(const CharFormat& format)
    {
        std::string words
            = "\\plain" + Word("f", NumberIn(fonts, FontEntry(format))) + Word("fs", HalfPoints(format.size));
        if (format.color)
            words += Word("cf", NumberIn(colors, *format.color) + 1); // 0 is the automatic one
        for (const auto& entry : effectWords) {
            if (format.effects & entry.effect)
                words += '\\' + std::string(entry.word);
        }
        if (format.offset)
            words += Word(format.offset > 0 ? "up" : "dn", HalfPoints(std::abs(format.offset)));
        return words;
    }

    std::string Written() const
    {
        std::string tables = "{\\fonttbl";
        for (size_t i = 0; i < fonts.size(); i++)
            tables += '{' + Word("f", i) + fonts[i] + ";}";
        tables += "}\r\n";
        if (colors.empty())
            return tables;
        tables += "{\\colortbl ;";
        for (const COLORREF color : colors) {
            tables += Word("red", GetRValue(color)) + Word("green", GetGValue(color))
                + Word("blue", GetBValue(color)) + ';';
        }
        return tables + "}\r\n";
    }

private:
    template <typename Entry> static size_t NumberIn(std::vector<Entry>& table, const Entry& entry)
    {
        const auto number = size_t(std::ranges::find(table, entry) - table.begin());
        if (number == table.size())
            table.push_back(entry);
        return number;
    }

    std::vector<std::string> fonts;
    std::vector<COLORREF> colors;
};

static std::string Written(char code)
{
    switch (code) {
    case paragraphMark:
        return "\\par\r\n";
    case lineBreak:
        return "\\line ";
    case '\t':
        return "\\tab ";
    }
    return Escaped(code);
}

std::string WriteRtf(const Text& text)
{
    RtfTables tables;
    std::string body;
    const ParaFormat* paragraph = nullptr;
    for (auto letter = text.begin(); letter != text.end(); ++letter) {
        const bool isFirst = letter == text.begin();
        std::string words;
        if (isFirst || letter[-1].IsMark()) {
            const auto mark = std::find_if(letter, text.end(), std::mem_fn(&Letter::IsMark));
            if (mark != text.end() && (!paragraph || *paragraph != *mark->paragraph)) {
                paragraph = mark->paragraph.get();
                words = ParagraphWords(*paragraph);
            }
        }
        if (isFirst || !letter->LooksLike(letter[-1]))
            words += tables.LetterWords(*letter->format);
        if (!words.empty())
            body += words + ' ';
        body += Written(letter->code);
    }
    return "{\\rtf1\\ansi\\ansicpg1252\\deff0" + tables.Written() + body + "}\r\n";
}

}
