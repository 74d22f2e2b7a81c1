#include "kest/navdb/load/reference.h"

#include "kest/navdb/lookups.h"

NdbAirport* NdbReference::Airport() const
{
    return index == -1 ? NDBfindAirport(ident, Region()) : NDBairportByIndex(ident[0], index);
}

bool NdbReference::NamesAirport() const
{
    const NdbAirport* airport = Airport();
    return airport && airport->type && std::string_view(ident).starts_with(airport->ident);
}

NdbFacility* NdbReference::Find(char kind, const NdbPlace* near) const
{
    auto find = [&](auto byIndex, auto byIdent, auto byPlace) -> NdbFacility* {
        if (index != -1)
            return byIndex(ident[0], index);
        return near ? byPlace(ident, Region(), near->latitude, near->longitude) : byIdent(ident, Region());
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
