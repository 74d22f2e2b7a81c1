#include "kest/navdb/load/file.h"

#include "kest/components/warning.h"
#include "kest/navdb/config.h"
#include "kest/navdb/load/tables.h"
#include "kest/navdb/lookups.h"
#include "kest/navdb/settings.h"

#include <cmath>
#include <new>
#include <openfile.h>

struct Header {
    std::string_view version, tag, body;
    int count;
};

static std::string_view TakeLine(std::string_view& text)
{
    size_t length = text.find('\n');
    std::string_view line = text.substr(0, length);
    text.remove_prefix(length == text.npos ? text.size() : length + 1);
    return line.substr(0, line.find_last_not_of('\r') + 1);
}

static Header ReadHeader(std::string_view content)
{
    Header header {};
    header.version = TakeLine(content);
    header.tag = TakeLine(content);
    header.body = content;
    size_t digits = header.tag.find_first_of("-0123456789");
    header.count = digits == header.tag.npos ? 0 : NDBreadInteger(header.tag.substr(digits));
    return header;
}

static const std::string_view newerText = "QXVNDBv3.0";

static std::string Wording(const char* text, bool newer)
{
    const char* colon = newer ? strstr(text, ": ") : nullptr;
    std::string wording = colon ? colon + 2 : text;
    wording[0] = toupper(wording[0]);
    return wording;
}

static NdbLoaded ReadBody(const Header& header, const NdbFileKind& kind)
{
    auto read = [&]<typename File>(NdbLoaded (*reader)(File&), bool newer = false) {
        File file(header.body, header.count, newer, kind);
        return reader(file);
    };
    if (header.version == "QXVNDBv1.1")
        return read(kind.readText);
    if (header.version == newerText)
        return read(kind.readText, true);
    if (header.version == "QXVNDBv2.0" && kind.readBinary)
        return read(kind.readBinary);
    if (header.version == "QXVNDBv1.7" && kind.readFlatText)
        return read(kind.readFlatText);
    if (header.version == "QXVNDBv2.7" && kind.readFlatBinary)
        return read(kind.readFlatBinary);
    ShowError("%s", kind.wrongForm);
    return ndbFailed;
}

NdbLoaded NDBloadFile(const char* fileName, const NdbFileKind& kind, NdbAbsence absence)
{
    NDBinit(ndbStandardFiles);
    if (!ndbConfig.wasRead)
        NDBreadConfig();

    std::optional<std::string> content = ReadWholeFile(ndbSettings.folder + "\\" + fileName);
    if (!content) {
        if (absence != NdbAbsence::IsSilent)
            ShowError("Error: Unable to open %s", fileName);
        return absence == NdbAbsence::Fails ? ndbFailed : ndbComplete;
    }

    Header header = ReadHeader(*content);
    if (!header.tag.starts_with(kind.tag) || header.count < 0) {
        ShowError("%s", kind.wrongTag);
        return ndbFailed;
    }
    if (header.count == 0)
        return ndbComplete;

    try {
        return ReadBody(header, kind);
    } catch (const std::bad_alloc&) {
        ShowError("%s", Wording(kind.noMemory, header.version == newerText).c_str());
        return ndbFailed;
    }
}

NdbAirport* NdbReference::Airport() const
{
    return index == -1 ? NDBfindAirport(ident, region) : NDBairportByIndex(ident[0], index);
}

NdbFacility* NdbReference::Find(char kind, const NdbPlace* near) const
{
    auto find = [&](auto byIndex, auto byIdent, auto byPlace) -> NdbFacility* {
        if (index != -1)
            return byIndex(ident[0], index);
        return near ? byPlace(ident, region, near->latitude, near->longitude) : byIdent(ident, region);
    };
    switch (kind) {
    case 'A':
        return Airport();
    case 'B':
        return find(NDBadfByIndex, NDBfindAdf, NDBfindAdfNearest);
    case 'D':
        return find(NDBvhfByIndex, NDBfindVhf, NDBfindVhfNearest);
    case 'E':
    case 'P':
        return find(NDBwaypointByIndex, NDBfindWaypoint, NDBfindWaypointNearest);
    }
    return nullptr;
}

// No honest record takes less, however short its line.
constexpr int leastBytes = 8;

NdbInput::NdbInput(std::string_view body, int count, bool newer, const NdbFileKind& kind)
    : count(count)
    , newer(newer)
    , kind(kind)
    , rest(body)
    , mayHold(body.size() / leastBytes + ndbBuckets)
{
}

void NdbInput::Claim(int records)
{
    mayHold -= records;
    if (records < 0 || mayHold < 0)
        throw std::bad_alloc();
}

void NdbInput::Warn(const char* text, const char* detail)
{
    if (!text || std::ranges::count(shown, text) > 0)
        return;
    shown.push_back(text);
    ShowWarning(Wording(text, newer).c_str(), detail);
}

void NdbInput::EndedEarly()
{
    endedEarly = true;
    Warn(kind.endedEarly);
}

void NdbInput::LogSurplus()
{
    if (loggedSurplus)
        return;
    loggedSurplus = true;
    OutputDebugStringA(
        (std::string(kind.tag) + ": more records than the file announces were dropped\n").c_str());
}

void NdbTextFile::NextLine()
{
    line = TakeLine(rest);
    line.remove_prefix(std::min(line.find_first_not_of(','), line.size()));
}

bool NdbTextFile::NextRecord()
{
    if (kind.strayLine && rest.starts_with('@')) {
        Warn(kind.strayLine);
        PassLinesBelow();
    }
    if (rest.empty()) {
        EndedEarly();
        return false;
    }
    NextLine();
    return true;
}

bool NdbTextFile::NextLineBelow(std::string_view parent, const char* missingLines)
{
    if (rest.starts_with('@') && rest.substr(1).starts_with(parent)) {
        NextLine();
        Field();
        return true;
    }
    if (rest.empty())
        EndedEarly();
    else
        Warn(missingLines ? missingLines : kind.missingLines);
    return false;
}

void NdbTextFile::PassLinesBelow()
{
    while (rest.starts_with('@'))
        NextLine();
}

int NdbTextFile::BucketCount()
{
    NextLine();
    return NDBreadInteger(line.substr(std::min<size_t>(3, line.size())));
}

std::string_view NdbTextFile::Field()
{
    std::string_view field = line.substr(0, line.find(','));
    line.remove_prefix(field.size());
    line.remove_prefix(std::min(line.find_first_not_of(','), line.size()));
    return field;
}

char NdbTextFile::Letter(char absent)
{
    std::string_view field = Field();
    return field.empty() ? absent : field[0];
}

int NdbTextFile::Integer(int absent)
{
    std::string_view field = Field();
    return IsAbsent(field) ? absent : NDBreadInteger(field);
}

float NdbTextFile::Number()
{
    std::string_view field = Field();
    return newer && IsAbsent(field) ? noValue : NDBreadNumber(field);
}

float NdbTextFile::MarkedNumber(float absent)
{
    std::string_view field = Field();
    bool isAbsent = newer ? IsAbsent(field) : field.size() <= 1;
    return isAbsent ? absent : NDBreadNumber(field);
}

float NdbTextFile::OptionalNumber(float absent)
{
    std::string_view field = Field();
    if (!IsAbsent(field))
        return NDBreadNumber(field);
    if (!newer)
        line = {};
    return absent;
}

float NdbTextFile::Length()
{
    std::string_view field = Field();
    if (field.starts_with('T'))
        return -NDBreadNumber(field.substr(1));
    return newer && field.starts_with('_') ? noValue : NDBreadNumber(field);
}

void NdbTextFile::Region(char (&region)[4]) { Text(region, newer || ndbConfig.HasLongRegions() ? 3 : 2); }

void NdbTextFile::Position(float& latitude, float& longitude)
{
    for (float* degrees : { &latitude, &longitude }) {
        std::string_view field = Field();
        bool isAbsent = field.size() <= 1 || IsAbsent(field);
        *degrees = isAbsent ? noValue : NDBparseLatLon(field);
    }
    if (latitude == noValue || longitude == noValue)
        latitude = longitude = noValue;
}

NdbReference NdbTextFile::Reference()
{
    NdbReference reference;
    Text(reference.ident);
    Region(reference.region);
    reference.index = Integer(-1);
    return reference;
}

float NdbBinaryFile::Number()
{
    float value = Take<float>();
    return value == -99999 || !std::isfinite(value) ? noValue : value;
}

void NdbBinaryFile::Position(float& latitude, float& longitude)
{
    latitude = Number();
    longitude = Number();
    if (latitude <= -200 || longitude <= -200)
        latitude = longitude = noValue;
}

bool NdbBinaryFile::Holds(size_t bytes)
{
    if (rest.size() >= bytes)
        return true;
    EndedEarly();
    return false;
}

void NdbBinaryFile::Skip(size_t bytes) { rest.remove_prefix(std::min(bytes, rest.size())); }

NdbReference NdbBinaryFile::Reference(size_t identWidth)
{
    NdbReference reference;
    Text(reference.ident, identWidth);
    Text(reference.region, 4);
    reference.index = Int32();
    return reference;
}

NdbLoaded PassBinaryNames(NdbBinaryFile&)
{
    OutputDebugStringA("A names file in a binary form was passed over\n");
    return ndbComplete;
}
