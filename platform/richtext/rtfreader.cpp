#include <algorithm>
#include <cctype>
#include <charconv>
#include <map>
#include <set>
#include <utility>

#include "platform/base/codepage.h"
#include "platform/base/spelling.h"
#include "platform/richtext/rtf.h"

namespace Layer::Rich {

constexpr size_t deepestBraces = 200, mostColors = 1000;
constexpr size_t mostFonts = 256; // by face, size and effects: each stays in memory once it has been used

// The code pages of fonts for other alphabets. Their letters become the nearest ones of code page 1252.
constexpr struct {
    int charSet;
    const char* codePage;
} otherAlphabets[] = {
    { 161, "CP1253" }, // Greek
    { 162, "CP1254" }, // Turkish
    { 186, "CP1257" }, // Baltic
    { 204, "CP1251" }, // Russian
    { 238, "CP1250" }, // Eastern Europe
};

// Groups that hold no text of the page.
constexpr std::string_view skippedGroups[] = { "stylesheet", "info", "pict", "object", "header", "headerl",
    "headerr", "headerf", "footer", "footerl", "footerr", "footerf", "footnote", "fldinst", "filetbl",
    "listtable", "revtbl", "nonshppict", "shp", "xe", "tc" };

// A table becomes text, with tabs between its cells.
constexpr struct {
    std::string_view word;
    char code;
} letterWords[] = { { "par", paragraphMark }, { "line", lineBreak }, { "tab", '\t' },
    { "page", paragraphMark }, { "sect", paragraphMark }, { "row", paragraphMark }, { "cell", '\t' },
    { "emdash", '—' }, { "endash", '–' }, { "bullet", '•' }, { "lquote", '‘' }, { "rquote", '’' },
    { "ldblquote", '“' }, { "rdblquote", '”' }, { "emspace", ' ' }, { "enspace", ' ' } };

// Groups with the bullet or number before a paragraph of a list.
constexpr std::string_view listMarkGroups[] = { "listtext", "pntext" };

constexpr char16_t lineSeparator = 0x2028, paragraphSeparator = 0x2029; // some editors end lines with them

constexpr std::string_view otherUnderlines[] = { "uld", "uldash", "uldb", "ulth", "ulw", "ulwave" };

static bool IsAmong(std::string_view word, const auto& words)
{
    return std::ranges::find(words, word) != std::end(words);
}

class RtfReader {
public:
    RtfReader(std::string_view source, const std::string& face)
        : rest(source)
    {
        plain.face = face;
        group.format = plain;
    }

    ReadText Read()
    {
        while (!rest.empty() && read.letters.size() < mostLetters) {
            const char code = Take();
            if (code == '{' && outer.size() < deepestBraces)
                outer.push_back(group);
            else if (code == '{' || (code == '}' && outer.size() <= 1))
                break;
            else if (code == '}')
                CloseGroup();
            else if (code == '\\')
                ReadControl();
            else
                PutByte(code);
        }
        read.lastMark = read.letters.empty() ? NextLetter() : read.letters.back();
        read.lastMark.code = paragraphMark;
        return std::move(read);
    }

private:
    enum class Target { page, fonts, colors, nowhere };

    // What a closing brace brings back.
    struct Group {
        Target target = Target::page;
        CharFormat format;
        ParaFormat paragraph;
        int fullSize = CharFormat().size, level = 0; // superscript (1) and subscript (-1) are smaller
        bool isHidden = false, isListMark = false;
        int fontNumber = 0;
        int standIns = 1; // the bytes behind a Unicode letter, for readers that don't know it
    };

    struct Font {
        std::string face;
        BYTE charSet = ANSI_CHARSET, pitchAndFamily = DEFAULT_PITCH;
        std::u16string upperHalf; // of another alphabet's code page
        bool isComplete = false;
    };

    char Take()
    {
        const char code = rest.front();
        rest.remove_prefix(1);
        return code;
    }

    std::string_view TakeWhile(int (*fits)(int))
    {
        const auto end = std::ranges::find_if_not(rest, [&](char code) { return fits(uint8_t(code)); });
        const std::string_view taken(rest.begin(), end);
        rest.remove_prefix(taken.size());
        return taken;
    }

    std::optional<int> TakeNumber()
    {
        constexpr int largest = 99'999'999;
        const bool isNegative = rest.size() > 1 && rest[0] == '-' && isdigit(uint8_t(rest[1]));
        rest.remove_prefix(isNegative);
        const std::string_view digits = TakeWhile(isdigit);
        if (digits.empty())
            return {};
        int number = 0;
        for (const char digit : digits)
            number = std::min(number * 10 + digit - '0', largest);
        return isNegative ? -number : number;
    }

    void CloseGroup()
    {
        const bool endsFonts = group.target == Target::fonts && outer.back().target != Target::fonts;
        group = std::move(outer.back());
        outer.pop_back();
        standInsLeft = 0;
        if (endsFonts) {
            ChooseFont(plain, defaultFont);
            ChooseFont(group.format, defaultFont);
            group.fontNumber = defaultFont;
        }
    }

    void ReadControl()
    {
        const std::string_view word = TakeWhile(isalpha);
        if (word.empty()) {
            if (!rest.empty())
                ReadSymbol(Take());
            return;
        }
        const std::optional<int> number = TakeNumber();
        rest.remove_prefix(rest.starts_with(' '));
        if (word == "bin")
            rest.remove_prefix(std::min(size_t(std::max(number.value_or(0), 0)), rest.size()));
        else if (IsAmong(word, skippedGroups))
            group.target = Target::nowhere;
        else if (group.target == Target::fonts)
            ObeyInFonts(word, number.value_or(0));
        else if (group.target == Target::colors)
            ObeyInColors(word, number.value_or(0));
        else if (group.target == Target::page)
            ObeyOnPage(word, number);
    }

    void ReadSymbol(char symbol)
    {
        switch (symbol) {
        case '\'': {
            const std::string_view digits = rest.substr(0, 2);
            uint8_t code = 0;
            rest.remove_prefix(
                size_t(std::from_chars(digits.begin(), digits.end(), code, 16).ptr - digits.begin()));
            return PutCode(code);
        }
        case '*':
            group.target = Target::nowhere;
            return;
        case '\\':
        case '{':
        case '}':
            return PutByte(symbol);
        case '~':
            return PutByte('\xA0');
        case '_':
            return PutByte('-');
        case '\r':
        case '\n':
            return Put(paragraphMark);
        }
    }

    void ObeyInFonts(std::string_view word, int number)
    {
        if (word == "f") {
            font = &(fonts[number] = {});
            return;
        }
        if (!font)
            return;
        if (word == "fcharset")
            ChooseAlphabet(*font, number);
        else if (word == "fprq")
            font->pitchAndFamily |= number & 3;
        else if (IsAmong(word, familyWords))
            font->pitchAndFamily |= BYTE((std::ranges::find(familyWords, word) - familyWords) << 4);
    }

    static void ChooseAlphabet(Font& font, int charSet)
    {
        const auto other
            = std::ranges::find(otherAlphabets, charSet, [](const auto& entry) { return entry.charSet; });
        if (other == std::end(otherAlphabets))
            font.charSet = BYTE(charSet);
        else
            font.upperHalf = UpperHalfOf(other->codePage);
    }

    void ObeyInColors(std::string_view word, int number)
    {
        const int part = std::clamp(number, 0, 255);
        color = color.value_or(0)
            | RGB(word == "red" ? part : 0, word == "green" ? part : 0, word == "blue" ? part : 0);
    }

    void ObeyOnPage(std::string_view word, std::optional<int> number)
    {
        for (const auto& entry : letterWords) {
            if (entry.word == word)
                return Put(entry.code);
        }
        if (word == "fonttbl") {
            group.target = Target::fonts;
        } else if (word == "colortbl") {
            group.target = Target::colors;
        } else if (word == "deff") {
            defaultFont = number.value_or(0);
        } else if (IsAmong(word, listMarkGroups)) {
            group.isListMark = true;
        } else if (word == "uc") {
            group.standIns = std::max(number.value_or(1), 0);
        } else if (word == "u") {
            standInsLeft = 0;
            PutUnicode(char16_t(number.value_or('?')));
            standInsLeft = group.standIns;
        } else {
            ChangeLetters(word, number);
            ChangeParagraph(word, std::clamp(number.value_or(0), -longestDistance, longestDistance));
        }
    }

    void ChangeLetters(std::string_view word, std::optional<int> number)
    {
        CharFormat& format = group.format;
        const bool isOn = number != 0;
        auto twips
            = [&](int usual) { return std::min(number.value_or(usual) * twipsInHalfPoint, largestSize); };
        for (const auto& entry : effectWords) {
            if (entry.word == (IsAmong(word, otherUnderlines) ? "ul" : word))
                format.effects = isOn ? format.effects | entry.effect : format.effects & ~entry.effect;
        }
        if (word == "plain") {
            format = plain;
            group.fontNumber = defaultFont;
            group.fullSize = plain.size;
            group.level = 0;
            group.isHidden = false;
        } else if (word == "ulnone") {
            format.effects &= ~CFE_UNDERLINE;
        } else if (word == "f") {
            group.fontNumber = number.value_or(0);
            ChooseFont(format, group.fontNumber);
        } else if (word == "fs" && number > 0) {
            SizeLetters(std::max(twips(0), smallestSize), group.level);
        } else if (word == "super" || word == "sub" || word == "nosupersub") {
            SizeLetters(group.fullSize, !isOn || word == "nosupersub" ? 0 : word == "super" ? 1 : -1);
        } else if (word == "cf") {
            const auto index = size_t(number.value_or(0));
            format.color = index < colors.size() ? colors[index] : std::nullopt;
        } else if (word == "up" || word == "dn") {
            format.offset = std::max(twips(6), 0) * (word == "up" ? 1 : -1);
        } else if (word == "v" || word == "deleted") {
            group.isHidden = isOn;
        }
    }

    void SizeLetters(int fullSize, int level)
    {
        CharFormat& format = group.format;
        format.size = level == 0 ? fullSize : std::max(fullSize * 2 / 3, smallestSize);
        if (level != 0 || group.level != 0)
            format.offset = level * fullSize / 3;
        group.fullSize = fullSize;
        group.level = level;
    }

    void ChangeParagraph(std::string_view word, int twips)
    {
        ParaFormat& paragraph = group.paragraph;
        if (word == "pard")
            paragraph = {};
        else if (word == "ql" || word == "qj")
            paragraph.alignment = PFA_LEFT;
        else if (word == "qc")
            paragraph.alignment = PFA_CENTER;
        else if (word == "qr")
            paragraph.alignment = PFA_RIGHT;
        else if (word == "li")
            paragraph.left = twips;
        else if (word == "ri")
            paragraph.right = twips;
        else if (word == "fi")
            paragraph.firstLine = twips;
        else if (word == "tx" && paragraph.tabs.size() < MAX_TAB_STOPS)
            paragraph.tabs.insert(std::ranges::upper_bound(paragraph.tabs, twips), twips);
    }

    void ChooseFont(CharFormat& format, int number) const
    {
        const auto found = fonts.find(number);
        if (found == fonts.end())
            return;
        format.face = found->second.face;
        format.charSet = found->second.charSet;
        format.pitchAndFamily = found->second.pitchAndFamily;
    }

    void PutCode(uint8_t code)
    {
        const auto found = fonts.find(group.fontNumber);
        const bool isOther = code >= 0x80 && standInsLeft == 0 && group.target == Target::page
            && found != fonts.end() && !found->second.upperHalf.empty();
        if (isOther)
            PutUnicode(found->second.upperHalf[code - 0x80]);
        else
            PutByte(char(code));
    }

    void PutByte(char code)
    {
        if (uint8_t(code) < ' ' && code != '\t')
            return;
        if (standInsLeft > 0)
            standInsLeft--;
        else if (group.target == Target::fonts)
            PutInFonts(code);
        else if (group.target == Target::colors && code == ';' && colors.size() < mostColors)
            colors.push_back(std::exchange(color, {}));
        else
            Put(code);
    }

    void PutUnicode(char16_t letter)
    {
        if (letter == lineSeparator)
            return Put(lineBreak);
        if (letter == paragraphSeparator)
            return Put(paragraphMark);
        const std::optional<std::string_view> spelling = SpellingOf(letter);
        for (const char code : spelling.value_or(""))
            PutByte(code);
        if (!spelling)
            PutByte(NearestLetter(letter));
    }

    void PutInFonts(char code)
    {
        if (!font || font->isComplete)
            return;
        if (code == ';')
            font->isComplete = true;
        else if (font->face.size() < LF_FACESIZE - 1 && (code != ' ' || !font->face.empty()))
            font->face += code;
    }

    void Put(char code)
    {
        if (group.target != Target::page || group.isHidden)
            return;
        read.letters.push_back(NextLetter());
        read.letters.back().code = IsDrawnMark(code) ? '•' : code;
    }

    // Bullets are often letters of a symbol font, which any other font would show as "§" or "ü".
    bool IsDrawnMark(char code) const
    {
        return group.isListMark && group.format.charSet == SYMBOL_CHARSET && uint8_t(code) > ' ';
    }

    const Letter& NextLetter()
    {
        if (!next.format || *next.format != group.format) {
            KeepFontsFew();
            next.format = std::make_shared<CharFormat>(group.format);
        }
        if (!next.paragraph || *next.paragraph != group.paragraph)
            next.paragraph = std::make_shared<ParaFormat>(group.paragraph);
        return next;
    }

    // Once there are too many fonts, text goes on in the one before.
    void KeepFontsFew()
    {
        CharFormat wanted = group.format;
        wanted.color.reset();
        if (usedFonts.size() < mostFonts)
            usedFonts.insert(wanted);
        else if (!usedFonts.contains(wanted))
            group.format = *next.format;
    }

    std::string_view rest;
    Group group;
    std::vector<Group> outer;
    int standInsLeft = 0;

    std::map<int, Font> fonts;
    Font* font = nullptr; // that is being read
    int defaultFont = 0;
    CharFormat plain;
    std::set<CharFormat> usedFonts;
    std::vector<std::optional<COLORREF>> colors;
    std::optional<COLORREF> color; // that is being read

    Letter next;
    ReadText read;
};

ReadText ReadRtf(std::string_view source, const std::string& face) { return RtfReader(source, face).Read(); }

}
