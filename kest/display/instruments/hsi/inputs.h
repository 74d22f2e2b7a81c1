// What several widgets of the HSI ask of the navigation display's clients. These throw as the clients do.
#pragma once

#include "kest/display/devices/navigation/navclients.h"
#include "kest/display/instruments/tasks/readers.h"

inline float MagneticHeading() { return Finite(navClients.ahrs1.GetMagHeading()); }

// From the first GPS, or else from the second.
template <typename Read> auto FromEitherGps(Read read)
{
    try {
        return read(navClients.gps1Position);
    } catch (const Bel::Client::Exception&) {
        return read(navClients.gps2Position);
    }
}
