#include "kest/navdb/load/binaryfile.h"

#include <cmath>

float NdbBinaryFile::Number()
{
    float value = Take<float>();
    return value == noData || !std::isfinite(value) ? noValue : value;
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
    EndedEarly(kind.endedEarly);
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

void ReadPlace(NdbBinaryFile& file, NdbPlace& place)
{
    file.Skip(1);
    file.Text(place.ident, 8);
    file.Position(place.latitude, place.longitude);
}

void ReadFacility(NdbBinaryFile& file, NdbFacility& facility)
{
    ReadPlace(file, facility);
    facility.faults = file.Letter();
    file.Skip(4);
    file.Text(facility.region, 3);
}
