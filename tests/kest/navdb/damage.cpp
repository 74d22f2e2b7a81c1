// Files that are missing, foreign, cut off or hostile.
#include "kest/navdb/lookups.h"
#include "kest/navdb/queries.h"
#include "tests/kest/navdb/fixture.h"

class Damage : public Navdb { };

static std::string Buckets(const char* kCount, const char* vCount = "0")
{
    std::string lines;
    for (char letter = '@'; letter <= 'Z'; letter++)
        lines += std::string(1, letter) + ": "
            + (letter == 'K'        ? kCount
                    : letter == 'V' ? vCount
                                    : "0")
            + "\n";
    return lines;
}

static const std::string airport = "KAAA,K2,N37000000,W122000000,13.5,100,18000,18000,9000\n";

TEST_F(Damage, IsReportedAndNeverLoaded)
{
    struct {
        std::string content;
        NdbLoaded result;
        int airports;
        const char* message;
    } cases[] = {
        { "", ndbFailed, 0, "Error: invalid airport header file" },
        { "QXVNDBv3.0\n@VHF 1\n", ndbFailed, 0, "Error: invalid airport header file" },
        { "QXVNDBv3.0\n@APT -5\n", ndbFailed, 0, "Error: invalid airport header file" },
        { "QXVNDBv9.9\n@APT 1\n", ndbFailed, 0, "Error: invalid header format in aprt ndb file" },
        { "QXVNDBv3.0\n@APT 1\n" + Buckets("-1") + airport, ndbFailed, 0,
            "Not enough memory for Airport Data Base." },
        { "QXVNDBv3.0\n@APT 1\n" + Buckets("2000000000") + airport, ndbFailed, 0,
            "Not enough memory for Airport Data Base." },
        { "QXVNDBv3.0\n@APT 2\n" + Buckets("2") + airport, ndbComplete, 2,
            "Reached end of file before all aprts read." },
        { "QXVNDBv1.1\n@APT 2\n" + Buckets("1") + airport + airport, ndbComplete, 1, "" },
        { "QXVNDBv3.0\n@APT 1\n" + Buckets("500") + airport, ndbComplete, 500, "" },
        { "QXVNDBv1.1\n@APT 0\n", ndbComplete, 0, "" },
    };
    for (const auto& [content, result, airports, message] : cases) {
        NDBclearStore();
        NoteWarning("%s", "");
        Write("aprt.ndb", content);
        EXPECT_EQ(NDBloadAirports("aprt.ndb"), result) << content;
        EXPECT_EQ(ndb.airports.Bucket('K').size(), airports) << content;
        EXPECT_EQ(LastWarning(), message) << content;
    }
}

TEST_F(Damage, MissingFilesAreNamed)
{
    EXPECT_EQ(NDBloadVhf("vhf.ndb"), ndbFailed);
    EXPECT_EQ(LastWarning(), "Error: Unable to open vhf.ndb");
    EXPECT_EQ(NDBloadCompanyRoutes("crte.ndb"), ndbComplete);
    EXPECT_EQ(LastWarning(), "Error: Unable to open crte.ndb");
    EXPECT_EQ(NDBloadMarkers("mrkr.ndb"), ndbComplete);
    EXPECT_EQ(LastWarning(), "Error: Unable to open crte.ndb") << "markers are optional";
}

TEST_F(Damage, AFileThatEndsEarlySaysWhere)
{
    WriteTable("aprt.ndb", "v3.0", "@APT", airport);
    NDBloadAirports("aprt.ndb");
    auto sids = [](const char* name) { return NDBloadProcedures(name, "SID"); };
    const std::string group = " 2\nKAAA,K2,-1,1\n";
    struct {
        NdbLoaded (*load)(const char*);
        std::string content;
        NdbLoaded result;
        const char* message;
    } cases[] = {
        { NDBloadIls, "QXVNDBv1.1\n@ILS 1\n", ndbEndedEarly,
            "Warning: reached end of file before all ils's read" },
        { NDBloadIls, "QXVNDBv3.0\n@ILS" + group, ndbEndedEarly, "Reached end of file before all ils read" },
        { NDBloadIls, "QXVNDBv1.7\n@ILS 1\n", ndbEndedEarly,
            "Warning: reached end of file before all ILS's read" },
        { sids, "QXVNDBv1.1\n@SID" + group + "@KAAA,ONE,1\n", ndbEndedEarly,
            "Warning: reached end of file before all trans read" },
        { sids, "QXVNDBv3.0\n@SID" + group + "@KAAA,ONE,1\n", ndbEndedEarly,
            "Reached end of file before all awys read" },
        { sids, "QXVNDBv3.0\n@SID 1\nKAAA,K2,-1,70000\n", ndbFailed,
            "Not enough memory[70000,23] for SID Data Base." },
        { sids, "QXVNDBv3.0\n@SID 1\nKAAA,K2,-1,1\n@KAAA,ONE,70000\n", ndbComplete,
            "Not enough mem for SID trans Data Base." },
        { sids, "QXVNDBv3.0\n@APP 1\n", ndbFailed, "Error: Invalid SID header file x.ndb" },
        { NDBloadCompanyRoutes, "QXVNDBv3.0\n@RTE 1\nR,KAAA,K2,-1,KAAA,K2,-1,0,1\n", ndbFailed,
            "Warning: reached end of file before all Co. Routes read" },
        { NDBloadMarkers, "QXVNDBv3.0\n@MKR 1\n", ndbFailed,
            "Warning: reached end of file before all Markers read" },
    };
    for (const auto& [load, content, result, message] : cases) {
        Write("x.ndb", content);
        EXPECT_EQ(load("x.ndb"), result) << content;
        EXPECT_EQ(LastWarning(), message) << content;
    }
}

// Two groups stand in every file; lines of the first one are damaged, or blank lines stand before and behind
// it.
TEST_F(Damage, ALineOfAGroupCostsNoOtherGroup)
{
    const std::string second = "KBBB,K2,N38000000,W121000000,13.5,100,18000,18000,9000\n";
    const std::string ils
        = "@,I27,K2,110.30,RW27,N37000000,W122000000,257,N37000000,W122000000,3.0,13.5,1,270\n";
    struct {
        const char* what;
        NdbLoaded (*load)(const char*);
        std::string tag, firstGroup, line, secondGroup;
        bool (*hasSecond)();
    } cases[] = {
        { "runways", NDBloadRunways, "@RWY", "KAAA,K2,-1,3\n",
            "@,RW27,N37000000,W121590000,9000,257.0,95,0,50,150,270\n", "KBBB,K2,-1,1\n",
            [] { return NDBfindAirport("KBBB")->runways.size() == 1; } },
        { "gates", NDBloadGates, "@GAT", "KAAA,K2,-1,3\n", "@,A1,N37000000,W121590000\n", "KBBB,K2,-1,1\n",
            [] { return NDBfindAirport("KBBB")->gates.size() == 1; } },
        { "ils", NDBloadIls, "@ILS", "KAAA,K2,-1,3\n", ils, "KBBB,K2,-1,1\n",
            [] { return NDBfindIls("I27", "KBBB") != nullptr; } },
        { "sids", [](const char* name) { return NDBloadProcedures(name, "SID"); }, "@SID", "KAAA,K2,-1,3\n",
            "@KAAA,WEST1,0\n", "KBBB,K2,-1,1\n@KBBB,EAST1,0\n",
            [] { return NDBfindProcedure("EAST1", ndbSid, NDBfindAirport("KBBB")) != nullptr; } },
        { "airways", NDBloadAirways, "@AWY", "V1,3\n", "@,A,KAAA,K2,-1\n", "V2,1\n",
            [] { return NDBfindAirway("V2") && NDBcountAirwaySegments("V2") == 1 && !NDBfindAirway("?"); } },
        { "routes", NDBloadCompanyRoutes, "@RTE", "ONE,KAAA,K2,-1,KBBB,K2,-1,25,3,9000\n",
            "@,D,DIRECT,A,KBBB\n", "TWO,KBBB,K2,-1,KAAA,K2,-1,25,1,9000\n",
            [] { return NDBfindCompanyRoute("TWO") != nullptr; } },
        { "markers", NDBloadMarkers, "@MKR", "KAAA,K2,3\n", "@,OM27,N37000000,W121540000,O\n", "KBBB,K2,1\n",
            [] { return ndb.markerGroups.size() == 2; } },
    };
    for (const auto& [what, load, tag, firstGroup, line, secondGroup, hasSecond] : cases) {
        const std::string wrong = "?" + line.substr(1);
        const std::string lines[] = { "\n", wrong, line.substr(2), "", "\n" + wrong + line + "\n" + wrong,
            "KBBB,K2\n", "K2,-1\n", "A,KBBB,C,10\n" }; // the last ones nearly begin a group
        for (const std::string& damaged : lines) {
            NDBclearStore();
            WriteTable("aprt.ndb", "v3.0", "@APT", airport + second);
            NDBloadAirports("aprt.ndb");
            const std::string buckets = tag == "@AWY" ? Buckets("0", "2") : "";
            const std::string start = "QXVNDBv3.0\n" + tag + " 2\n" + buckets;
            const std::string files[] = { start + firstGroup + line + damaged + line + secondGroup + line,
                start + "\n" + firstGroup + line + line + line + "\n\r\n" + secondGroup + line };
            for (const std::string& file : files) {
                Write("x.ndb", file);
                EXPECT_EQ(load("x.ndb"), ndbComplete) << what << ": " << file;
                EXPECT_TRUE(hasSecond()) << what << ": " << file;
            }
        }
    }
}

TEST_F(Damage, ABlankLineCostsNoRecord)
{
    const std::string second = "KBBB" + airport.substr(4);
    Write("aprt.ndb", "QXVNDBv3.0\n@APT 2\n" + Buckets("2") + airport + "\n" + second);
    EXPECT_EQ(NDBloadAirports("aprt.ndb"), ndbComplete);
    EXPECT_TRUE(NDBfindAirport("KAAA") && NDBfindAirport("KBBB"));
}

TEST_F(Damage, NeitherDoesOneBelowAnUnknownAirport)
{
    WriteTable("aprt.ndb", "v3.0", "@APT", airport);
    NDBloadAirports("aprt.ndb");
    const std::string runway = "@,RW27,N37000000,W121590000,9000,257.0,95,0,50,150,270\n";
    Write("rwy.ndb",
        "QXVNDBv3.0\n@RWY 3\nKXXX,K2,-1,2\n\n" + runway + "\n" + runway + "KYYY,K2,-1,1\n" + runway
            + "KAAA,K2,-1,1\n" + runway);
    EXPECT_EQ(NDBloadRunways("rwy.ndb"), ndbComplete);
    EXPECT_TRUE(NDBfindRunway("RW27", "KAAA"));
    EXPECT_EQ(LastWarning(), "");
}
