#include "tests/temporaryfolder.h"

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sstream>

namespace fs = std::filesystem;

class WrongLines : public testing::Test {
protected:
    void SetUp() override
    {
        fs::copy(SOURCE_FOLDER "/data", folder + "/data", fs::copy_options::recursive);
        fs::create_directories(folder + "/made");
    }

    static std::string Content(const std::string& path)
    {
        std::ostringstream content;
        content << std::ifstream(path, std::ios::binary).rdbuf();
        return content.str();
    }

    // What the tool says, without the folder; nothing when it is content.
    std::string Run(const std::string& tool, const std::string& input, const std::string& output)
    {
        const std::string said = folder + "/said";
        const int status = std::system((TOOLS_FOLDER "/" + tool + "/" + tool + " '" + folder + "/data/"
            + input + "' '" + folder + "/made" + output + "' >'" + said + "' 2>&1")
                                           .c_str());
        std::string text = Content(said);
        EXPECT_EQ(status == 0, text.empty()) << text;
        const std::string start = folder + "/data/";
        return text.starts_with(start) ? text.substr(start.size()) : text;
    }

    TemporaryFolder folder;
};

struct Tool {
    const char *name, *input, *output;
};
constexpr Tool navdbgen = { "navdbgen", "navdb", "" },
               aerotable = { "aerotable", "aircraft/single.txt", "/aero.csv" },
               displaysetup = { "displaysetup", "display/setup.txt", "/setup.bin" },
               weathergen = { "weathergen", "weather/day.txt", "" },
               panellist = { "panellist", "panels/cockpit.cfg", "/cockpit.cfg" },
               panelslist = { "panellist", "panels/cockpit.ibs", "/cockpit.ibs" },
               panelart = { "panelart", "panels/own.panel", "" };

// Each line is added at the end of its file, or takes the place of the one that begins like it.
TEST_F(WrongLines, AreAnsweredWithFileLineAndReason)
{
    const struct {
        Tool tool;
        const char *file, *replaced, *line, *reason;
    } cases[] = {
        { navdbgen, "navdb/fixes.txt", "", "MUCFX 39,80000 -105,20000", "'39,80000'" },
        { navdbgen, "navdb/fixes.txt", "", "MUCFX 105.2 39.8", "between -90 and 90" },
        { navdbgen, "navdb/fixes.txt", "", "MUCFX 39.8 105.2W", "'105.2W'" },
        { navdbgen, "navdb/fixes.txt", "", "MUCFX 39.8", "a longitude is missing" },
        { navdbgen, "navdb/fixes.txt", "", "MUCFX 39.8 -105.2 5", "'5' is too much" },
        { navdbgen, "navdb/stations.txt", "", "vor MUN 1154 VTHW 48 11 1300 3 Munich",
            "between 108 and 117.95" },
        { navdbgen, "navdb/stations.txt", "", "vro MUN 115.4 VTHW 48 11 1300 3 Munich", "no 'vro'" },
        { navdbgen, "navdb/stations.txt", "", "vor MUN 115.4 DVOR 48 11 1300 3 Munich", "'DVOR'" },
        { navdbgen, "navdb/airports.txt", "", "KSFO 37.6 -122.4 13 Again", "KSFO is there already" },
        { navdbgen, "navdb/airports.txt", "", "edmo 48.1 11.3 1947 Small letters", "'edmo'" },
        { navdbgen, "navdb/airports.txt", "  runway 10R/28L", "  runway 10R/28L 37.62 122.37 118 11870 200",
            "more than 20 nm" },
        { navdbgen, "navdb/airports.txt", "  runway 10L/28R", "  runway 10L-28R 37.62 -122.37 118 11870 200",
            "'10L-28R'" },
        { navdbgen, "navdb/airports.txt", "  runway 10R/28L", "  runway 10L/28R 37.62 -122.37 118 11870 200",
            "has its runway 10L already" },
        { navdbgen, "navdb/airports.txt", "  runway 10R/28L", "  runway 10R/28L 37.62 -122.37 298 11870 200",
            "can't be 298" },
        { navdbgen, "navdb/airports.txt", "  ils 28L", "  ils 28L ISFO 109.65 3", "odd number" },
        { navdbgen, "navdb/airports.txt", "", "  gate Apron12 37.6 -122.4", "at most 5" },
        { navdbgen, "navdb/airports.txt", "", "EDDF 50.03 8.57 364 Frankfurt, Main", "no comma" },
        { navdbgen, "navdb/config.ndb", "@REGION_1", "@REGION_1=EDDM", "two letters" },
        { navdbgen, "navdb/airports.txt", "",
            "NZAP -38.74 176.08 1335 Taupo\n  runway 17/35 -38.74 176.08 174 4547 98",
            "174 magnetic is 196" },
        { navdbgen, "navdb/stations.txt", "", "vor AP 112.6 VDHW -38.74 176.08 1335 -21 Taupo",
            "north is 22" },
        { navdbgen, "navdb/fixes.txt", "", "SUNOL/K2 37.6 -121.8", "SUNOL is there already" },
        { navdbgen, "navdb/fixes.txt", "", "SUNOL/NZ1 37.6 -121.8", "'NZ1'" },
        { navdbgen, "navdb/procedures.txt", "", "  SSTIK SSTIK@3OOO", "'3OOO'" },
        { navdbgen, "navdb/routes.txt", "", "rout A KSFO KOAK 20 9000 DIRECT OAK", "'rout'" },
        { navdbgen, "navdb/routes.txt", "", "route A KSFO KOAK 20 9000 V999 OAK", "no V999" },
        { navdbgen, "navdb/routes.txt", "", "route A KSFO KOAK 20 9000 V6 SUNOL",
            "V6 doesn't lead to SUNOL" },
        { navdbgen, "navdb/routes.txt", "", "hold OAK 135 X 1min 210", "'X'" },
        { aerotable, "aircraft/single.txt", "WEIGHT", "WEIGHT = 3,400", "'3,400'" },
        { aerotable, "aircraft/single.txt", "WING_AREA", "WING_AREA = 0", "isn't 0" },
        { aerotable, "aircraft/single.txt", "POWER", "POWR = 310", "no POWR in [ENGINE]" },
        { displaysetup, "display/setup.txt", "MODEL", "MODEL = SR20", "'SR20'" },
        { weathergen, "weather/day.txt", "", "hail 38 -121", "'hail'" },
        { weathergen, "weather/day.txt", "drift", "drift 60 18kt", "'18kt'" },
        { weathergen, "weather/day.txt", "", "wind 5000 250 10 10", "and not at 5000" },
        { weathergen, "weather/day.txt", "", "tfr 38 -121 39 -121 : Two corners", "and not 2" },
        { panelslist, "panels/cockpit.ibs", "@QXVIBIS", "// Our flying school", "is @QXVIBISv1.0" },
        { panelart, "panels/own.panel", "panel", "panel OWN 100 1O0", "'1O0'" },
        { panelart, "panels/okcancel.part", "", "label \"Fuel 10 10 5 5", "Fuel 10" },
        { panelart, "panels/okcancel.part", "", "button K:6 10 10 40 25 A", "'K:6'" },
        { panelart, "panels/okcancel.part", "", "button A 380 10 40 25 A", "from 380,10 to 420,35" },
        { panelart, "panels/okcancel.part", "", "button A 10 10 40 25 START ENGINE \"Start it\"",
            "'Start it'" },
        { panelart, "panels/okcancel.part", "", "lamp A 10 10 40 25 FUEL LOW", "'LOW'" },
        { panelart, "panels/okcancel.part", "", "include okcancel.part 0 0", "includes itself" },
        { panelart, "panels/okcancel.part", "", "lable Fuel 10 10 5 5", "no part \"lable\"" },
    };
    std::ofstream(folder + "/data/panels/own.panel") << "panel OWN 400 300\ninclude okcancel.part 0 0\n";
    for (const Tool& tool : { navdbgen, aerotable, displaysetup, weathergen, panelart })
        ASSERT_EQ(Run(tool.name, tool.input, tool.output), "");
    for (const auto& [tool, file, replaced, line, reason] : cases) {
        const std::string path = folder + "/data/" + file, before = Content(path);
        std::string text = before;
        const size_t start = *replaced ? ("\n" + text).find("\n" + std::string(replaced)) : text.size();
        ASSERT_NE(start, text.npos) << line;
        const size_t end = *replaced ? text.find('\n', start) : start;
        text.replace(start, end - start, line);
        std::ofstream(path, std::ios::binary) << text;
        const auto number = 1 + std::count(text.begin(), text.begin() + start + strlen(line), '\n');
        const std::string said = Run(tool.name, tool.input, tool.output);
        EXPECT_TRUE(said.starts_with(file + (":" + std::to_string(number) + ": "))) << line << "\n" << said;
        EXPECT_NE(said.find(reason), said.npos) << line << "\n" << said;
        std::ofstream(path, std::ios::binary) << before;
    }
}

TEST_F(WrongLines, OfTheSettingsAreNamed)
{
    const std::string check
        = TOOLS_FOLDER "/settings/checksettings " SOURCE_FOLDER "/tools/settings/keys.txt " + folder
        + "/data/program/data/options.dat" + " " + folder + "/made/options.dat 2>" + folder + "/said";
    EXPECT_EQ(std::system(check.c_str()), 0) << Content(folder + "/said");
    std::ofstream(folder + "/data/program/data/options.dat", std::ios::app)
        << "\n[BULKCONV12]\nPATHNAME=a.cfg\n[A/C DEFAULTS]\nDEFAULT_LON=174,811\nDEFAULT_HDG=\xC2\xA0"
           "256\nDEFUALT_LAT=-41.3 ; "
           "Wellington\n[ARO]\n[BULKCONV13]\nPATHNAME=b.cfg\nPATHNAME=c.cfg\n[AERO\nMAX_CAS=150\n";
    EXPECT_NE(std::system(check.c_str()), 0);
    const std::string said = Content(folder + "/said");
    EXPECT_EQ(std::ranges::count(said, '\n'), 7) << said;
    for (const char* wrong : { "'174,811'", "DEFAULT_HDG is a number", "no DEFUALT_LAT in [A/C DEFAULTS]",
             "no section [ARO]", "[A/C DEFAULTS] has begun above", "PATHNAME stands in [BULKCONV13] already",
             "missing behind [AERO" })
        EXPECT_NE(said.find(wrong), said.npos) << wrong << "\n" << said;
}

// One start of the tool tells them all, and nothing that only follows from them.
TEST_F(WrongLines, AreToldTogether)
{
    std::ofstream(folder + "/data/navdb/airports.txt", std::ios::app)
        << "EDMO 48,1 11.3 1947 Oberpfaffenhofen\n  runway 04/22 48.1 11.3 43 7503 148\n  ils 22 OBW 111.75 "
           "1\n"
           "edny 47.7 9.5 1367 Friedrichshafen\n  runway 06/24 47.7 9.5 60 7730 148\n"
           "EDDM 48.4 11.8 1487 Munich\n  runway 08L/26 48.4 11.8 83 13123 197\n  gate A1 48.4\n";
    std::ofstream(folder + "/data/navdb/stations.txt", std::ios::app) << "ndb MNE 3695 48.4 11.9 Munich\n";
    const std::string said = Run("navdbgen", "navdb", "");
    EXPECT_EQ(std::ranges::count(said, '\n'), 5) << said;
    for (const char* wrong : { "'48,1'", "'edny'", "'08L/26'", "a longitude is missing", "isn't 3695" })
        EXPECT_NE(said.find(wrong), said.npos) << wrong << "\n" << said;
}

// What is wrong in a row, the trainer says itself.
TEST_F(WrongLines, ASchoolsOwnPanelsAreCounted)
{
    const struct {
        Tool tool;
        const char *added, *made;
    } cases[] = {
        { panelslist, "  @VARE_nnn:Gauge.ibs,\\\r\n  {\xC3\x96ldruck}0,0,9,9\r",
            "\n@VARE_001:Gauge.ibs,\\\n{\xD6ldruck}0,0,9,9\n" },
        { panellist, "\t@VAREnnn:\xC3\x96ldruck,0,0,9,9 // by hand",
            "\n@VARE001:\xD6ldruck,0,0,9,9 // by hand\n" },
    };
    for (const auto& [tool, added, made] : cases) {
        std::ofstream(folder + "/data/" + tool.input, std::ios::binary)
            << "\xEF\xBB\xBF@QXVIBISv1.0\n@VAREnnn:PFD,0,0,9,9\n"
            << added << '\n';
        EXPECT_EQ(Run(tool.name, tool.input, tool.output), "");
        EXPECT_NE(Content(folder + "/made" + tool.output).find(made), std::string::npos) << made;
    }
}

TEST_F(WrongLines, RealFiguresAreNone)
{
    const struct {
        Tool tool;
        const char *file, *added;
    } cases[] = {
        { navdbgen, "navdb/airports.txt", R"(
LLMZ 31.32817 35.38861 -1266 Bar Yehuda
  runway 01/19 31.32817 35.38861 9 3937 98
ZUDC 29.32306 100.05333 14472 Daocheng Yading
  runway 15/33 29.32306 100.05333 150 13780 148
TNCS 17.64540 -63.22060 138 Saba
  runway 12/30 17.64540 -63.22060 107 1312 60
KEDW 34.90542 -117.88374 2312 Edwards
  runway 17L/35R 34.90 -117.83 170 39097 900
  runway 18C/36C 34.85 -117.85 180 23100 900
EDNY 47.67131 9.51149 1367 Friedrichshafen
  runway 06/24 47.67131 9.51149 60 7730 148
  ils 24 OFH 111.75 1
)" },
        { navdbgen, "navdb/stations.txt", R"(
vor DVI 116.10 _DHW 48.1 8.5 2200 2 A DME alone
vor DVI 116.10 V_HW 48.1 8.5 2200 2 The VOR beside it
ndb MNE 369.5 48.4 11.9 Munich
ndb L 1650 -48.4 178.9 A rig
)" },
        { navdbgen, "navdb/fixes.txt", "N 48.4 11.8\nD234M 48.4 11.7\nSUNOL/NZ -38.7 176.1\n" },
        { navdbgen, "navdb/airways.txt", "V6 SUNOL/NZ SUNOL\n" },
        { navdbgen, "navdb/airports.txt", "KZZZ/K1 44.1 -121.2 3080 Over the border\n" },
        { navdbgen, "navdb/routes.txt", "route OWN KSFO KZZZ/K1 20 9000 DIRECT KZZZ/K1\n" },
    };
    for (const auto& [tool, file, added] : cases) {
        std::ofstream(folder + "/data/" + file, std::ios::app) << added;
        EXPECT_EQ(Run(tool.name, tool.input, tool.output), "") << file;
    }
    const std::pair<const char*, const char*> aircraft[]
        = { { "WEIGHT = 1213", "POWER = 20" }, { "WEIGHT = 164000", "POWER = 18364" } }; // a motor glider
    for (const auto& [weight, power] : aircraft) {
        std::string text = Content(SOURCE_FOLDER "/data/aircraft/single.txt");
        text.replace(text.find("WEIGHT"), 13, weight).replace(text.find("POWER"), 11, power);
        std::ofstream(folder + "/data/aircraft/single.txt") << text;
        EXPECT_EQ(Run("aerotable", aerotable.input, aerotable.output), "") << weight;
    }
    EXPECT_NE(Content(folder + "/made/adf.ndb").find("MNE,K2,369.5,"), std::string::npos);
}

// As an editor on another system saves it.
TEST_F(WrongLines, AMarkWindowsLineEndsAndUmlautsAreNone)
{
    const std::string path = folder + "/data/navdb/airports.txt";
    std::string text = "\xEF\xBB\xBF" + Content(path)
        + "EDDM 48.35378\xC2\xA0"
          "11.78609 1487 M\xC3\xBCnchen\n  runway 08L/26R 48.36282 11.76762 83.2 13123 197\n";
    for (size_t at = 0; (at = text.find('\n', at)) != text.npos; at += 2)
        text.insert(at, "\r");
    std::ofstream(path, std::ios::binary) << text;
    EXPECT_EQ(Run("navdbgen", "navdb", ""), "");
    EXPECT_NE(Content(folder + "/made/aprtnm.ndb").find("EDDM,M\xFCnchen\n"), std::string::npos);
}

TEST_F(WrongLines, ReportsAreNone)
{
    std::ofstream(folder + "/data/weather/metar2.txt", std::ios::binary)
        << "# as the service lists them\r\nMETAR KSFO 152153Z 28014KT\r\n     CLR\r\n \r\nKSJC 152153Z "
           "32008KT";
    ASSERT_EQ(Run("weathergen", "weather/day.txt", ""), "");
    EXPECT_EQ(
        Content(folder + "/made/metar2.txt"), "METAR KSFO 152153Z 28014KT\n     CLR\nKSJC 152153Z 32008KT\n");
}
