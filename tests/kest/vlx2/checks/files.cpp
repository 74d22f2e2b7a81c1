#include "kest/vlx2/instruments/bitmaps.h"
#include "tests/kest/vlx2/checks/drawing.h"
#include "tests/temporaryfolder.h"

#include <openfile.h>
#include <random>

using Loader = std::function<int(const char*)>;

class Files : public Drawing {
protected:
    explicit Files(BackEnd backEnd = withGDI)
        : Drawing(backEnd)
    {
    }

    int Load(const Loader& load, const std::string& content) const
    {
        EXPECT_TRUE(ReplaceWholeFile(path, content));
        return load(path.c_str());
    }

    void Expect(
        const Loader& load, const std::string& opening, std::vector<std::pair<std::string, int>> cases)
    {
        for (const auto& [content, result] : cases)
            EXPECT_EQ(Load(load, "<?xml version='1.0'?>\r\n" + opening + content), result) << content;
    }

    void DrawAll()
    {
        DrawTables(library, { 5, 5 });
        for (const VLXCommandList* object : library.Objects())
            object->DrawAngle({ 100, 100 }, 10);
        font.Draw({ 5, 170 }, vlxSizeM, 0, vlxTop, vlxLeft, ".ACILOT[^p");
    }

    const TemporaryFolder folder;
    const std::string path = folder + "/file.xml";
    VLXObjectLibrary& library = sheet.library;
    VLXFont font;
    const Loader loadLibrary = [this](const char* file) { return VLXloadObjectLibrary(&library, file); };
    const Loader saveLibrary = [this](const char* file) { return VLXsaveObjectLibrary(&library, file); };
    const Loader loadFont = [this](const char* file) { return font.Load(file); };
    const Loader loadColors = [this](const char* file) { return VLXloadColorTable(&library, file); };
    const Loader loadVectors = [this](const char* file) { return VLXloadVectorTable(&library, file); };

    struct Kind {
        const char* sample;
        Loader load, save;
    };
    const Kind kinds[4] = {
        { "round.fnt", loadFont, [this](const char* file) { return font.Save(file); } },
        { "terrain.clr", loadColors, [this](const char* file) { return VLXsaveColorTable(&library, file); } },
        { "airspace.vct", loadVectors,
            [this](const char* file) { return VLXsaveVectorTable(&library, file); } },
        { "cockpit.olb", loadLibrary, saveLibrary },
    };
};

TEST_F(Files, ComeBackAsTheyWereSaved)
{
    for (const auto& [sample, load, save] : kinds) {
        SCOPED_TRACE(sample);
        std::vector<std::string> contents { *ReadWholeFile(Sample(sample)) };
        std::vector<Pixels> pictures;
        for (int copy = 0; copy < 2; copy++) {
            library.Clear();
            font.Clear();
            ASSERT_EQ(Load(load, contents.back()), xmlComplete);
            pictures.push_back(Picture([&] { DrawAll(); }));
            ASSERT_EQ(save(path.c_str()), xmlComplete);
            contents.push_back(*ReadWholeFile(path));
        }
        EXPECT_EQ(contents[1], contents[2]);
        EXPECT_EQ(std::ranges::count(contents[1], '\r'), std::ranges::count(contents[1], '\n'));
        EXPECT_GT(Lit([&] { DrawAll(); }), 100);
        EXPECT_EQ(Differences(pictures[0], pictures[1]), 0);

        EXPECT_EQ(load((folder + "/none").c_str()), xmlCannotOpen);
        EXPECT_EQ(Load(load, "<!-- nothing -->"), xmlEndOfFile);
        EXPECT_EQ(Load(load, "<html>"), xmlNotXml);
        EXPECT_EQ(save((folder + "/none/file").c_str()), xmlFailed);
    }
}

TEST_F(Files, AreWrittenInTheirOwnForm)
{
    Expect(loadLibrary, "<OBJECT_LIBRARY REL='7' NAME='5\" dial' VER = \"1\">",
        { { "<OBJECT NAME='a'><TEXT SIZE='XL' FONT='F0' ANGLE='270' PENWIDTH='3' X='1'><STRING>A\nB</STRING>"
            "<VERTEX YPOS='2' XPOS='1'/></TEXT><FILLED_RECTANGLE ROTATABLE='no'><SIZE WIDTH='-4' HEIGHT='6'/>"
            "<VERTEX X='10' Y='10'/></RECTANGLE></OBJECT><GROUP NAME='b'></GROUP>",
            xmlComplete } });
    EXPECT_EQ(library.FirstObject()->First()->GetPenWidth(), 3);
    ASSERT_EQ(saveLibrary(path.c_str()), xmlComplete);
    std::string text = *ReadWholeFile(path);
    std::erase(text, '\r');
    EXPECT_EQ(text, R"(<?xml version="1.0" encoding="ISO-8859-1"?>
<!DOCTYPE OBJECT_LIBRARY SYSTEM "olb.dtd">
<OBJECT_LIBRARY NAME='5" dial' VER="1" REL="7">
<COLORTABLE>
</COLORTABLE>
<VECTORTABLE>
</VECTORTABLE>
<GROUP NAME="b">
</GROUP>
<OBJECT NAME="a">
<TEXT FONT="F0" PENWIDTH="3.000000" ROTATABLE="Y" ANGLE="-90.000000" VERT_ALIGN="TOP" LAT_ALIGN="LEFT" SIZE="XL" VERTICAL="N" ALTERNATE="N">
<VERTEX X="1.000000" Y="2.000000"/>
<STRING>
AB</STRING>
</TEXT>
<FILLED_RECTANGLE ROTATABLE="N">
<VERTEX X="6.000000" Y="10.000000"/>
<SIZE WIDTH="4.000000" HEIGHT="6.000000"/>
</FILLED_RECTANGLE>
</OBJECT>
</OBJECT_LIBRARY>
)");
    EXPECT_EQ(loadLibrary(Sample("cockpit.olb").c_str()), xmlTooNew) << "after one of version 1";
}

TEST_F(Files, StayWhenTheNewOneWouldNotReadBack)
{
    auto text = [&] { return dynamic_cast<VLXText*>(library.FindObject("Label")->First()); };
    const Draw spoilers[] = {
        [&] { library.NewObject("\"'"); },
        [&] { library.NewGroup("a>b"); },
        [&] { library.SetName(""); },
        [&] { text()->SetString("a<b"); },
        [&] { text()->SetString(std::string(512, 'x').c_str()); },
        [&] {
            text()->SetAnchor({ 1e200, 0 });
        },
        [&] { text()->Release(); },
        [&] { library.AddVector({ .name = std::string(128, 'x'), .stipple = "10" }); },
        [&] { library.FirstObject()->AddCommand(new VLXPolygon); },
        [&] {
            while (library.AddColor({ "more" }) != -1) { }
        },
    };
    for (const Draw& spoil : spoilers) {
        ASSERT_EQ(loadLibrary(Sample("cockpit.olb").c_str()), xmlComplete);
        text()->SetString(std::string(511, 'x').c_str());
        ASSERT_EQ(saveLibrary(path.c_str()), xmlComplete);
        ASSERT_EQ(loadLibrary(path.c_str()), xmlComplete);
        const auto before = ReadWholeFile(path);
        spoil();
        EXPECT_EQ(saveLibrary(path.c_str()), xmlFailed) << &spoil - spoilers;
        EXPECT_EQ(ReadWholeFile(path), before);
    }
}

TEST_F(Files, KeepALineBreakAndACopyWithoutText)
{
    auto* text = new VLXText;
    text->SetString("A\nB");
    VLXCommandList* object = library.NewObject("label");
    object->AddCommand(text);
    object->AddCommand(VLXText().Clone());
    library.SetName("labels");
    ASSERT_EQ(saveLibrary(path.c_str()), xmlComplete);
    EXPECT_NE(ReadWholeFile(path)->find("A\nB</STRING>"), std::string::npos);
    ASSERT_EQ(loadLibrary(path.c_str()), xmlComplete);
    auto stringOf = [](VLXObject* loaded) { return dynamic_cast<VLXText*>(loaded)->GetString(); };
    EXPECT_STREQ(stringOf(library.FirstObject()->First()), "AB");
    EXPECT_STREQ(stringOf(library.FirstObject()->Last()), "");
}

TEST_F(Files, OfAFontStayWhenItsNameWouldBeCut)
{
    ASSERT_EQ(loadFont(Sample("round.fnt").c_str()), xmlComplete);
    ASSERT_EQ(font.Save(path.c_str()), xmlComplete);
    const auto before = ReadWholeFile(path);
    font.SetName(std::string(128, 'x').c_str());
    EXPECT_EQ(font.Save(path.c_str()), xmlFailed);
    EXPECT_EQ(ReadWholeFile(path), before);
}

class RecordedFiles : public Files {
protected:
    RecordedFiles()
        : Files(withGL)
    {
    }
};

// The copy of a recorded library only replays its call lists.
TEST_F(RecordedFiles, StayWhenTheirDrawingsAreNotThere)
{
    ASSERT_EQ(loadLibrary(Sample("cockpit.olb").c_str()), xmlComplete);
    ASSERT_EQ(saveLibrary(path.c_str()), xmlComplete);
    const auto before = ReadWholeFile(path);
    VLXObjectLibrary copy;
    copy.Assign(&library);
    EXPECT_EQ(VLXsaveObjectLibrary(&copy, path.c_str()), xmlFailed);
    EXPECT_EQ(ReadWholeFile(path), before);
}

TEST_F(Files, OfLibrariesNameTheirFault)
{
    std::string deep;
    for (int depth = 0; depth < 100; depth++)
        deep += "<GROUP NAME='g'>";
    const std::string vertex = "<VERTEX X='1' Y='2'/>";
    Expect(loadLibrary, "",
        {
            { "<SYMBOL>", xmlUnknownElement },
            { "<OBJECT_LIBRARY NAME='a' VER='2' REL='1'>", xmlTooNew },
            { "<OBJECT_LIBRARY NAME='a' VER='2'>", xmlMissingAttribute },
            { "<OBJECT_LIBRARY NAME='a' VER='2' REL='0' X=''>", xmlExtraAttribute },
            { "<OBJECT name='a'>", xmlExtraAttribute },
            { "<GROUP>", xmlMissingAttribute },
            { "<GROUP NAME=a>", xmlUnknownElement },
            { "<GROUP NAME='a'>\n  <GROUP NAME='b'>", xmlMisplaced },
            { deep, xmlEndOfFile },
            { deep + "<GROUP NAME='g'>", xmlMisplaced },
            { "<FONTTABLE><FONT INDEX='F1'>", xmlMissingAttribute },
            { "<FONTTABLE></X><FONTSIZE SIZE='LARGE' WIDTH='7' HEIGHT='8' SPACE='9'/></FONTTABLE>",
                xmlComplete },
        });
    EXPECT_EQ(VLXgetFont(0)->GetSpace(vlxSizeL), 9);
    Expect(loadLibrary, "<OBJECT NAME='a'>",
        {
            { "<GROUP NAME='b'>", xmlReopened },
            { "<ELLIPSE><FILLED_ELLIPSE>", xmlReopened },
            { "<LINE ROTATABLE='T' PENALPHA='2'>", xmlBadValue },
            { "<LINE PENALPHA='1.5'>", xmlBadAlpha },
            { "<TEXT>", xmlMissingAttribute },
            { "<TEXT SIZE='M' VERT_ALIGN='center'>", xmlBadValue },
            { "<TEXT SIZE='M'>" + vertex + "</TEXT>", xmlMissingChild },
            { "<ARC STARTANGLE='-999' SWEEPANGLE='5'>", xmlMissingAttribute },
            { "<LINE><VERTEX X='1'/>", xmlExtraAttribute },
            { "<LINE><VERTEX X='1' XPOS='2'/>", xmlMissingAttribute },
            { "<LINE>" + vertex + vertex + vertex, xmlMisplaced },
            { "<LINE>" + vertex + "</LINE>", xmlMissingChild },
            { "<RECTANGLE><SIZE WIDTH='-1' HEIGHT='2'/>", xmlMissingAttribute },
            { "<RECTANGLE>" + vertex, xmlMissingChild },
            { "<POLYGON>" + vertex + "</POLYGON>", xmlMissingChild },
            { "<POLYGON>" + vertex + vertex, xmlEndOfFile },
        });
    EXPECT_EQ(library.FindObject("a")->GetBounds(), (VLXrect { 1, 2, 1, 2 })) << "what was read stays";
    EXPECT_EQ(VLXloadObjectLibraryInView(&library, "no view", path.c_str()), xmlCannotOpen);
    EXPECT_TRUE(library.FirstObject());
}

TEST_F(Files, OfFontsAndTablesNameTheirFault)
{
    Expect(loadFont, "",
        {
            { "<FONT WIDTH='1' HEIGHT='1'>", xmlFailed },
            { "<FONT WIDTH='-1' HEIGHT='1' SPACE='1'><OTHER>", xmlFailed },
            { "<FONT WIDTH='-2' HEIGHT='1' SPACE='1'><OTHER>", xmlComplete },
            { "<CHARACTER VALUE='256'>", xmlBadValue },
            { "<CHARACTER VALUE='65' COLOR='1'>", xmlExtraAttribute },
            { "<CHARACTER VALUE='65'><FONT>", xmlReopened },
            { "<CHARACTER VALUE='65'><FONTPOLYGON CLOSED='maybe'>", xmlBadValue },
            { "<CHARACTER VALUE='65'><FONTARC STARTANGLE='1'>", xmlMissingAttribute },
            { "<CHARACTER VALUE='65'><FONTRECTANGLE></FONTLINE>", xmlMisplaced },
        });
    Expect(loadColors, "<COLORTABLE><COLOR INDEX='1' NAME='a' GREEN='0' BLUE='0' ",
        {
            { "/>", xmlMissingAttribute },
            { "RED='-1'/>", xmlMissingAttribute },
            { "RED='256'/>", xmlBadChannel },
            { "RED='0' ALPHA='1.5'/>", xmlBadAlpha },
            { "HUE='0'/>", xmlExtraAttribute },
            { "RED='0'></COLOR>", xmlMisplaced },
        });
    Expect(loadVectors, "<VECTORTABLE><VECTOR INDEX='1' NAME='a' ",
        {
            { "STIPPLE=''/>", xmlMissingAttribute },
            { "STIPPLE='1' X=''/>", xmlExtraAttribute },
            { "STIPPLE='1'></VECTOR></VECTORTABLE><COLORTABLE>", xmlUnknownElement },
        });

    while (VLXloadFont("none") != -1) { }
    EXPECT_EQ(loadLibrary(Sample("cockpit.olb").c_str()), xmlComplete);
    EXPECT_EQ(library.FirstFont().index + std::to_string(library.FirstFont().fontIndex), "F1-1");
    EXPECT_EQ(VLXgetFont(0)->GetWidth(vlxSizeS), 10) << "its sizes go nowhere";
}

// Cuts it, changes some bytes, or gives some attributes values that nobody expects.
static std::string Damaged(std::string file, std::mt19937& random)
{
    const char* values[] = { "1e308", "-1e308", "3e9", "-3e9", "1e5", "1e-300", "-5", "0", "nan", "inf", "" };
    const int way = random() % 4;
    if (way == 0)
        return file.substr(0, random() % file.size());
    for (int i = 0; i < 3; i++) {
        const size_t at = random() % file.size(), value = file.find("=\"", at);
        if (way == 1 || value == file.npos)
            file[at] = char(random());
        else
            file.replace(
                value + 2, file.find('"', value + 2) - value - 2, values[random() % std::size(values)]);
    }
    return file;
}

class DamagedFiles : public Files, public testing::WithParamInterface<BackEnd> {
protected:
    DamagedFiles()
        : Files(GetParam())
    {
    }
};

TEST_P(DamagedFiles, HangNothing)
{
    std::mt19937 random(GetParam());
    for (const auto& [sample, load, save] : kinds) {
        int refused = 0;
        const int rounds = 100;
        for (int round = 0; round < rounds; round++) {
            library.Clear();
            library.SetVersion(2);
            VLXbuildStandardFont();
            const int result = Load(load, Damaged(*ReadWholeFile(Sample(sample)), random));
            EXPECT_TRUE(result >= xmlFailed && result <= xmlMissingChild) << result;
            refused += result != xmlComplete;
            sheet.Begin();
            DrawAll();
            VLXdrawView();
            save(path.c_str());
        }
        EXPECT_TRUE(refused > 0 && refused < rounds) << sample << ": " << refused;
        font.Clear();
    }
    for (int round = 0; round < 200; round++) {
        std::string bitmap = MakeBitmapFile(round % 2 ? 8 : 24);
        bitmap[random() % 60] = char(random());
        ReplaceWholeFile(path, round % 5 ? bitmap : Damaged(bitmap, random));
        VLXaddBitmap(path.c_str(), 0, 0);
        VLXdrawBitmap(path.c_str(), 5, 5, 1 + round % 3, 1);
    }
}

INSTANTIATE_TEST_SUITE_P(, DamagedFiles, testing::Values(withGDI, withGL));
