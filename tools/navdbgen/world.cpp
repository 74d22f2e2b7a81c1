#include "tools/navdbgen/world.h"

#include "kest/components/nav/greatcircle.h"

#include <algorithm>

Place Place::Moved(double course, double nm) const
{
    Place moved = *this;
    MovePositionD(course, nm, &moved.latitude, &moved.longitude);
    return moved;
}

const Runway* Airport::FindRunway(const std::string& number) const
{
    const auto found = std::ranges::find(runways, "RW" + number, &Runway::ident);
    return found == runways.end() ? nullptr : &*found;
}

Fix World::Find(const std::string& name) const
{
    const size_t slash = std::min(name.find('/'), name.size());
    const std::string ident = name.substr(0, slash),
                      wanted = slash < name.size() ? name.substr(slash + 1) : "";
    Fix own, other;
    auto look = [&](char kind, const auto& records) {
        records.EachCalled(ident, [&](const Named& record) {
            const std::string& its = RegionOf(record);
            if (its == (wanted.empty() ? region : wanted))
                own = own.record ? own : Fix { kind, &record };
            else if (!other.record)
                other = { kind, &record };
            else
                other.isDoubtful |= its != RegionOf(*other.record);
        });
    };
    look('D', vors);
    look('E', fixes);
    look('B', beacons);
    look('A', airports);
    return own.record || !wanted.empty() ? own : other;
}
