#include "tools/navdbgen/world.h"

#include "kest/components/nav/greatcircle.h"

#include <algorithm>

Place Place::Moved(double course, double nm) const
{
    Place moved = *this;
    MovePositionD(course, nm, &moved.latitude, &moved.longitude);
    return moved;
}

template <typename Record>
static const Record* FindIn(const std::vector<Record>& records, const std::string& ident)
{
    auto found = std::ranges::find(records, ident, &Record::ident);
    return found == records.end() ? nullptr : &*found;
}

const Runway* Airport::FindRunway(const std::string& number) const { return FindIn(runways, "RW" + number); }

char World::KindOf(const std::string& ident) const
{
    if (FindIn(vors, ident))
        return 'D';
    if (FindIn(fixes, ident))
        return 'E';
    if (FindIn(beacons, ident))
        return 'B';
    return FindIn(airports, ident) ? 'A' : 0;
}

const Named* World::Find(const std::string& ident) const
{
    switch (KindOf(ident)) {
    case 'D':
        return FindIn(vors, ident);
    case 'E':
        return FindIn(fixes, ident);
    case 'B':
        return FindIn(beacons, ident);
    case 'A':
        return FindIn(airports, ident);
    }
    return nullptr;
}
