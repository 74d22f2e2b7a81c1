#include "kest/navdb/load/textfile.h"

#include "kest/generic/include/leadingnumber.h"
#include "kest/navdb/config.h"
#include "kest/navdb/store.h"

#include <cctype>

void NdbTextFile::NextLine()
{
    line = TakeLine(rest);
    line.remove_prefix(std::min(line.find_first_not_of(','), line.size()));
}

bool NdbTextFile::NextRecord()
{
    do {
        if (kind.strayLine.older && rest.starts_with('@')) {
            Warn(kind.strayLine);
            PassLinesBelow();
        }
        if (rest.empty()) {
            if (lines + damaged < count)
                EndedEarly(kind.endedEarly);
            return false;
        }
        NextLine();
        lines++;
    } while (IsEmpty());
    return true;
}

bool NdbTextFile::NextLineBelow(std::string_view parent)
{
    return NextLineBelow(parent, kind.missingLines, kind.endedInGroup);
}

bool NdbTextFile::NextLineBelow(
    std::string_view parent, const NdbMessage& missingLines, const NdbMessage& endedEarly)
{
    if (rest.starts_with('@') && rest.substr(1).starts_with(parent)) {
        NextLine();
        Field();
        return true;
    }
    if (rest.empty()) {
        EndedEarly(endedEarly);
        return false;
    }
    Warn(missingLines);
    PassDamagedLines();
    return false;
}

// Skips up to the next group or line with an '@'. A line skipped here may have been a group that the header
// counts, so its lack is no early end of the file.
void NdbTextFile::PassDamagedLines()
{
    while (!rest.empty() && !rest.starts_with('@')) {
        std::string_view before = rest;
        NextLine();
        if (!IsEmpty() && kind.beginsGroup(*this)) {
            rest = before;
            return;
        }
        damaged += !IsEmpty();
    }
}

void NdbTextFile::PassLinesBelow()
{
    if (!kind.strayLine.older)
        return; // no record has any
    PassDamagedLines();
    while (rest.starts_with('@')) {
        NextLine();
        PassDamagedLines();
    }
}

// A remark may follow the count; a name or a number with decimals is none.
bool NdbTextFile::HasCountAt(int place)
{
    for (int i = 0; i < place; i++)
        Field();
    std::string_view field = Field();
    field.remove_prefix(std::min(field.find_first_not_of(" +"), field.size()));
    const size_t digits = std::min(field.find_first_not_of("0123456789"), field.size());
    const char behind = digits < field.size() ? field[digits] : ' ';
    return digits > 0 && behind != '.' && !std::isalnum(uint8_t(behind));
}

int NdbTextFile::BucketCount()
{
    NextLine();
    return LeadingNumber<int>(line.substr(std::min<size_t>(3, line.size())));
}

std::string_view NdbTextFile::Field()
{
    std::string_view field = line.substr(0, line.find(','));
    line.remove_prefix(field.size());
    line.remove_prefix(std::min(line.find_first_not_of(','), line.size()));
    return field;
}

char NdbTextFile::Letter(char missing)
{
    std::string_view field = Field();
    return field.empty() ? missing : field[0];
}

char NdbTextFile::OptionalLetter(char absent)
{
    std::string_view field = Field();
    return IsAbsent(field) ? absent : field[0];
}

int NdbTextFile::Integer(int absent)
{
    std::string_view field = Field();
    return IsAbsent(field) ? absent : LeadingNumber<int>(field);
}

float NdbTextFile::Number()
{
    std::string_view field = Field();
    return newer && IsAbsent(field) ? noValue : LeadingNumber<float>(field);
}

float NdbTextFile::MarkedNumber(float absent)
{
    std::string_view field = Field();
    bool isAbsent = newer ? IsAbsent(field) : field.size() <= 1;
    return isAbsent ? absent : LeadingNumber<float>(field);
}

float NdbTextFile::OptionalNumber(float absent)
{
    std::string_view field = Field();
    if (!IsAbsent(field))
        return LeadingNumber<float>(field);
    if (!newer)
        line = {};
    return absent;
}

float NdbTextFile::Length()
{
    std::string_view field = Field();
    if (field.starts_with('T'))
        return -LeadingNumber<float>(field.substr(1));
    return newer && field.starts_with('_') ? noValue : LeadingNumber<float>(field);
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

NdbReference NdbTextFile::Name()
{
    NdbReference name;
    Text(name.ident);
    Region(name.region);
    for (char* text : { name.ident, name.region }) {
        if (text[0] == '_')
            text[0] = 0;
    }
    return name;
}

NdbReference NdbTextFile::Reference()
{
    NdbReference reference = Name();
    reference.index = Integer(-1);
    return reference;
}

bool NDBbeginsAirportGroup(NdbTextFile& line)
{
    return line.Reference().NamesAirport() && line.HasCountAt(0);
}
