#include "kest/navdb/load/loaders.h"
#include "kest/navdb/load/tables.h"

#include <cmath>

static void TakeMissingPosition(NdbPlace& place, float latitude, float longitude)
{
    if (place.latitude != noValue)
        return;
    place.latitude = latitude;
    place.longitude = longitude;
}

static void ReadListed(NdbTextFile& line, NdbIls& ils)
{
    line.Text(ils.ident, 5);
    line.Region(ils.region);
    ils.frequency = line.Number();
    line.Text(ils.runway, 5);
    line.Position(ils.latitude, ils.longitude);
    ils.course = line.Number();
    line.Position(ils.glideSlopeLatitude, ils.glideSlopeLongitude);
    ils.glideSlopeAngle = line.MarkedNumber(3);
    ils.variation = line.MarkedNumber();
    ils.category = line.newer ? line.OptionalLetter('0') : line.Letter('0');
    ils.trueCourse = line.OptionalNumber();
    TakeMissingPosition(ils, ils.glideSlopeLatitude, ils.glideSlopeLongitude);
}

static void Read(NdbTextFile& line, NdbIls& ils)
{
    ReadListed(line, ils);
    ils.course = std::round(ils.course);
}

static void Read(NdbBinaryFile& file, NdbIls& ils)
{
    ReadFacility(file, ils);
    ils.frequency = file.Number();
    file.Text(ils.runway, 6);
    ils.course = file.Number();
    file.Position(ils.glideSlopeLatitude, ils.glideSlopeLongitude);
    ils.glideSlopeAngle = file.Number();
    file.Skip(4);
    ils.variation = file.Number();
    ils.category = file.Letter();
    ils.trueCourse = file.Number();
    file.Skip(4);
    TakeMissingPosition(ils, ils.glideSlopeLatitude, ils.glideSlopeLongitude);
}

static void Read(NdbTextFile& line, NdbVhf& vhf)
{
    line.Text(vhf.ident, 5);
    line.Region(vhf.region);
    vhf.frequency = line.Number();
    line.Text(vhf.station, 5);
    line.Position(vhf.latitude, vhf.longitude);
    line.Text(vhf.dmeIdent, 5);
    line.Position(vhf.dmeLatitude, vhf.dmeLongitude);
    vhf.variation = line.MarkedNumber();
    vhf.elevation = line.MarkedNumber(0);
    vhf.dmeBias = line.OptionalNumber(line.newer ? 0 : -1);
    TakeMissingPosition(vhf, vhf.dmeLatitude, vhf.dmeLongitude);
}

static void Read(NdbBinaryFile& file, NdbVhf& vhf)
{
    ReadFacility(file, vhf);
    vhf.frequency = file.Number();
    file.Text(vhf.station, 6);
    file.Text(vhf.dmeIdent, 5);
    file.Position(vhf.dmeLatitude, vhf.dmeLongitude);
    vhf.variation = file.Number();
    vhf.elevation = file.Number();
    vhf.dmeBias = file.Number();
    TakeMissingPosition(vhf, vhf.dmeLatitude, vhf.dmeLongitude);
}

// Only newer text files (v3.0) give whole kHz.
static void Read(NdbTextFile& line, NdbAdf& adf)
{
    line.Text(adf.ident, 5);
    line.Region(adf.region);
    if (line.newer)
        adf.region[2] = 0; // look-ups allow for regions of two characters
    adf.frequency = line.newer ? line.Number() : line.Number() * 10;
    line.Text(adf.station, 5);
    line.Position(adf.latitude, adf.longitude);
    adf.variation = line.MarkedNumber();
}

static void Read(NdbBinaryFile& file, NdbAdf& adf)
{
    ReadFacility(file, adf);
    adf.frequency = file.Number() * 10;
    file.Text(adf.station, 6);
    adf.variation = file.Number();
}

// Files of this form don't group the ILS by airport.
template <typename File> static NdbLoaded ReadFlat(File& file, void (*read)(File&, NdbIls&))
{
    ndb.listedIls = file.template MakeArray<NdbIls>(file.count);
    for (NdbIls& ils : ndb.listedIls) {
        if (!file.NextRecord())
            break;
        ils.type = 'I';
        read(file, ils);
    }
    return file.Result();
}

static const NdbFileKind ils = {
    .type = 'I',
    .tag = "@ILS",
    .wrongTag = "Error: invalid ILS header file",
    .wrongForm = "Error: invalid header format in ils ndb file",
    .noMemory = { "ERROR: Not enough memory for ils Data Base.", "Not enough memory for ils Data Base.",
        "ERROR: Not enough memory for ILS Data Base." },
    .endedEarly = { .older = "Warning: reached end of file before all ils's read",
        .newer = "Reached end of file before all ils's read",
        .flat = "Warning: reached end of file before all ILS's read" },
    .endedInGroup
    = { "Warning: reached end of file before all ils read", "Reached end of file before all ils read" },
    .strayLine = { "WARNING: encountered an ils record before an aprt header",
        "Encountered an ils record before an aprt header" },
    .unknownAirport = { .binary = "ERROR: Loading ILS's. Airport %s not found." },
    .missingLines = { "Warning: Could not find all the ils records", "Could not find all the ils records" },
    .keepsWhatIsThere = true,
    .readText = [](NdbTextFile& file) { return ReadBelowAirports(file, &NdbAirport::ils); },
    .readBinary = [](NdbBinaryFile& file) { return ReadBelowAirports(file, &NdbAirport::ils); },
    .readFlatText = [](NdbTextFile& file) { return ReadFlat(file, ReadListed); },
    .readFlatBinary = [](NdbBinaryFile& file) { return ReadFlat<NdbBinaryFile>(file, Read); },
    .recordSize = 68,
};

static const NdbFileKind vhf = {
    .type = 'D',
    .tag = "@VHF",
    .wrongTag = "Error: invalid vhf header file",
    .wrongForm = "Error: invalid vhf header file",
    .noMemory = { "ERROR: Not enough memory for VHF Data Base.", "Not enough memory for VHF Data Base." },
    .endedEarly = { "Warning: reached end of file before all VHF navaids read",
        "Reached end of file before all VHF navaids read" },
    .readText = [](NdbTextFile& file) { return ReadTable(file, ndb.vhfs); },
    .readBinary = [](NdbBinaryFile& file) { return ReadTable(file, ndb.vhfs); },
    .recordSize = 60,
};

static const NdbFileKind vhfNames = {
    .type = 'D',
    .tag = "@VHFNM",
    .wrongTag = "Error: invalid vhf names header file",
    .wrongForm = "Error: invalid vhf names header file",
    .noMemory = { "ERROR: Not enough memory for VHF Names Data Base." },
    .endedEarly = { "Warning: reached end of file before all VHF names read" },
    .readText = [](NdbTextFile& file) { return ReadNames(file, ndb.vhfs); },
    .readBinary = PassBinaryNames,
    .hasNewerForm = false,
};

static const NdbFileKind adf = {
    .type = 'B',
    .tag = "@ADF",
    .wrongTag = "Error: invalid ndb header file",
    .wrongForm = "Error: invalid ndb header file",
    .noMemory = { "ERROR: Not enough memory for NDB Data Base.", "Not enough memory for NDB Data Base.",
        "ERROR: Not enough memory for ADF Data Base." },
    .endedEarly = { "Warning: reached end of file before all NDB navaids read",
        "Reached end of file before all NDB navaids read" },
    .readText = [](NdbTextFile& file) { return ReadTable(file, ndb.adfs); },
    .readBinary = [](NdbBinaryFile& file) { return ReadTable(file, ndb.adfs); },
    .recordSize = 39,
};

static const NdbFileKind adfNames = {
    .type = 'B',
    .tag = "@ADFNM",
    .wrongTag = "Error: invalid ndb names header file",
    .wrongForm = "Error: invalid ndb header file",
    .noMemory = { "ERROR: Not enough memory for ADF Names Data Base." },
    .endedEarly = { "Warning: reached end of file before all ADF names read" },
    .readText = [](NdbTextFile& file) { return ReadNames(file, ndb.adfs); },
    .readBinary = PassBinaryNames,
    .hasNewerForm = false,
};

NdbLoaded NDBloadIls(const char* fileName) { return NDBloadFile(fileName, ils); }
NdbLoaded NDBloadVhf(const char* fileName) { return NDBloadFile(fileName, vhf); }
NdbLoaded NDBloadVhfNames(const char* fileName)
{
    return NDBloadFile(fileName, vhfNames, NdbAbsence::IsSilent);
}
NdbLoaded NDBloadAdf(const char* fileName) { return NDBloadFile(fileName, adf); }
NdbLoaded NDBloadAdfNames(const char* fileName)
{
    return NDBloadFile(fileName, adfNames, NdbAbsence::IsSilent);
}
