// What binary records begin with. The type is the reader's own: others trust it.
#pragma once

#include "kest/navdb/load/file.h"

inline void ReadPlace(NdbBinaryFile& file, NdbPlace& place)
{
    file.Skip(1);
    file.Text(place.ident, 8);
    file.Position(place.latitude, place.longitude);
}

inline void ReadFacility(NdbBinaryFile& file, NdbFacility& facility)
{
    ReadPlace(file, facility);
    facility.faults = file.Letter();
    file.Skip(4);
    file.Text(facility.region, 3);
}
