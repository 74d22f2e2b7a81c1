// RTF on its way in and out, and where its text then stands.
#include <random>

#include "tests/platform/richtext/page.h"

using RichText = Page;

TEST_F(RichText, ReadsTheTextOfAPage)
{
    const struct {
        std::string_view source, text;
    } cases[] = {
        { R"({\rtf1 one\par two\par})", "one\r\ntwo" },
        { R"({\rtf1 one\par\par})", "one\r\n" },
        { "{\\rtf1 bro\r\nken\\\nnext}", "broken\r\nnext" },
        { R"({\rtf1\b  a\b0 b\tab\{\}\\\'e4\~\-\endash})", " ab\t{}\\ä\xA0–" },
        { R"({\rtf1 \u8364?5{\uc2\u228 ae}\u1234\'3f!})", "€5ä?!" },
        { R"({\rtf1 a{\*\new x{y}}{\info{\title t}}{\pict\bin3 }}{ff}{\v hidden}\unknown-5 b})", "ab" },
        { R"({\rtf1{\field{\*\fldinst X}{\fldrslt shown}}} behind)", "shown" },
        { R"({\rtf1 {\b cut off\)", "cut off" },
        { R"({\rtf1{\fonttbl{\f1\fcharset2 Wingdings;}}{\listtext\pard\f1 \'fc\tab}a §{\f1 \'fc}{\listtext 1.\tab}b})",
            "•\ta §ü1.\tb" },
        { R"({\rtf1\deff1{\fonttbl{\f0\fcharset0 A;}{\f1\fcharset238 A;}{\f2\fcharset162 A;}}\'b3\'f3d\'9f {\f2 \'fdl \'f6}\'e6\f0 \'e6})",
            "lódz il öcæ" },
        { R"({\rtf1 a{\deleted b}{\revised c}\uc0\u8232 d\u8233 e \u8805 75})", "ac\r\nd\r\ne >=75" },
        { std::string_view("{\\rtf1 a\0b}", 11), "a" },
        { "no {\\b RTF}\nat all", "no {\\b RTF}\r\nat all" },
    };
    OpenPage(ES_READONLY);
    for (const auto& [source, text] : cases) {
        Load(source);
        EXPECT_EQ(Saved(SF_TEXT), text) << source;
    }
}

TEST_F(RichText, KeepsItsFormatsThroughASave)
{
    OpenPage();
    Load(samplePage);
    Picture("sample");
    const std::string saved = Saved();
    EXPECT_EQ(saved.find('\0'), saved.size() - 1);
    EXPECT_NE(saved.find(" $MODE_NAME$ "), saved.npos) << saved;
    Load("{\\rtf1 other}");
    Load(saved);
    EXPECT_EQ(Saved(), saved);

    const CHARFORMATA title = FormatOf(0, 6), bug = FormatOf(24, 35), mixed = FormatOf(20, 30);
    EXPECT_STREQ(title.szFaceName, "Arial");
    EXPECT_EQ(title.bPitchAndFamily, FF_SWISS);
    EXPECT_EQ(title.yHeight, 360);
    EXPECT_EQ(title.crTextColor, RGB(0, 90, 200));
    EXPECT_EQ(bug.dwEffects, CFE_BOLD);
    EXPECT_EQ(bug.crTextColor, RGB(200, 0, 0));
    EXPECT_EQ(FormatOf(39, 43).dwEffects, CFE_UNDERLINE | CFE_AUTOCOLOR);
    EXPECT_EQ(mixed.dwMask & (CFM_BOLD | CFM_COLOR | CFM_SIZE), CFM_SIZE);

    PARAFORMAT2 paragraph = { sizeof paragraph };
    Send(page, EM_SETSEL, LONG_PTR(Marked().find("first line")), -1);
    Pass(EM_GETPARAFORMAT, 0, paragraph);
    EXPECT_EQ(paragraph.dxStartIndent, 0);
    EXPECT_EQ(paragraph.dxOffset, 360);
    EXPECT_EQ(paragraph.dwMask, PFM_STARTINDENT | PFM_RIGHTINDENT);
}

// Or 10 to the power of 3 reads 103.
TEST_F(RichText, RaisesAndLowersLettersWhateverStandsFirst)
{
    OpenPage();
    Load(R"({\rtf1\fs24 10{\super 3}{\super\fs36 3}H{\fs18\sub 2}O\super 1\nosupersub 4})");
    const struct {
        LONG position, size, offset;
    } letters[] = { { 0, 240, 0 }, { 2, 160, 80 }, { 3, 240, 120 }, { 5, 120, -60 }, { 6, 240, 0 },
        { 7, 160, 80 }, { 8, 240, 0 } };
    for (const auto& [position, size, offset] : letters) {
        const CHARFORMATA format = FormatOf(position, position + 1);
        EXPECT_EQ(format.yHeight, size) << position;
        EXPECT_EQ(format.yOffset, offset) << position;
    }
}

TEST_F(RichText, WrapsAndAlignsBetweenItsMargins)
{
    OpenPage(WS_DISABLED);
    RECT room = { 40, 30, 240, 280 };
    Pass(EM_SETRECT, 0, room);
    Send(page, EM_SETBKGNDCOLOR, 0, RGB(255, 255, 200));
    // Each letter is 12 pixels wide.
    Load(R"({\rtf1{\fonttbl\f0 Courier New;}{\colortbl\red255\green0\blue0;\red0\green0\blue255;}\fs30 )"
         R"(twelve chars and more\par\qc four\par\qr\cf1 HH\cf7\par\pard\tx1500 a\tab b\tab c\par )"
         R"(aWordThatIsLongerThanTheLine\par\li300\fi-150 hanging indent of two})");
    const struct {
        int position, x, line;
    } places[] = { { 0, 40, 0 }, { 13, 196, 0 }, { 17, 40, 1 }, { 22, 116, 2 }, { 27, 216, 3 },
        { 32, 140, 4 }, { 34, 184, 4 }, { 52, 40, 6 }, { 65, 50, 7 }, { 80, 60, 8 } };
    const int height = PointOf(17).y - PointOf(0).y;
    for (const auto& [position, x, line] : places) {
        EXPECT_EQ(PointOf(position).x, x) << position;
        EXPECT_EQ(PointOf(position).y, 30 + line * height) << position;
    }
    const RECT drawn = BoxOf(blue);
    EXPECT_NEAR(drawn.left, 217, 2);
    EXPECT_NEAR(drawn.right, 239, 2);
    EXPECT_EQ((drawn.top - 30) / height, 3);
    EXPECT_EQ(PixelAt(5, 5), RGB(255, 255, 200));

    MoveWindow(page, 0, 0, 440, 300, TRUE); // the margins stay
    EXPECT_EQ(PointOf(27).x, 256);
}

TEST_F(RichText, SurvivesDamage)
{
    OpenPage(WS_VSCROLL);
    std::string fonts = "{\\rtf1 ";
    for (int i = 0; i < 2000; i++)
        fonts += "\\up" + std::to_string(i % 1000) + " x";
    std::vector<std::string> sources = {
        "{\\rtf1 " + std::string(100'000, '{'), fonts,
        R"({\rtf1\fs99999999999\li-99999999\ri99999999\fi99999999\tx-5\dn-99999999\cf-1\f-1\uc-1\u-1 a\tab b\bin99999999 )"
    };
    std::minstd_rand random;
    for (int i = 0; i < 200; i++) {
        std::string& source = sources.emplace_back(samplePage.substr(0, 6 + random() % samplePage.size()));
        for (int hits = 0; hits < 8; hits++)
            source.insert(5 + random() % (source.size() - 5), 1, "{}\\';-*9 \xFF"[random() % 10]);
    }
    for (const std::string& source : sources) {
        Load(source);
        const std::string text = Saved(SF_TEXT);
        Send(page, EM_SETSEL, 0, -1);
        Load(Saved());
        ASSERT_EQ(Saved(SF_TEXT), text) << source;
    }
}

TEST_F(RichText, KeepsItsTextWhenAStreamFails)
{
    OpenPage();
    SetWindowTextA(page, "kept");
    EDITSTREAM stream = { 0, 0, [](DWORD_PTR, LPBYTE, LONG, LONG*) -> DWORD { return 5; } };
    Pass(EM_STREAMIN, SF_RTF, stream);
    EXPECT_EQ(stream.dwError, 5u);
    EXPECT_EQ(TextOf(page), "kept");
}

TEST_F(RichText, ClassIsThereWithItsLibraryAndCanBeDerivedFrom)
{
    WNDCLASSA derived;
    ASSERT_TRUE(GetClassInfoA(GetModuleHandleA(nullptr), "RichEdit", &derived));
    derived.lpszClassName = "Layer";
    ASSERT_TRUE(RegisterClassA(&derived));
    page = Add("Layer", "", ES_MULTILINE | WS_DISABLED, { 0, 0, 400, 300 });
    Load(R"({\rtf1\fs60 Sharp})");
    int black = 0;
    for (int x = 0; x < 100; x++) {
        black += PixelAt(x, 25) == 0;
        EXPECT_TRUE(PixelAt(x, 25) == 0 || PixelAt(x, 25) == white) << x; // fit for a mask
    }
    EXPECT_GT(black, 10);
    DestroyWindow(page);
    UnregisterClassA("Layer", derived.hInstance);
    FreeLibrary(library);
    EXPECT_FALSE(GetClassInfoA(nullptr, "RichEdit", &derived));
}
