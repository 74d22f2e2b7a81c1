// The instructor's wind: it turns and grows from the surface up to the altitude of the wind aloft.
#pragma once

#include "kest/blocks/ios.h"

struct Wind {
    double speed = 0, direction = 0; // kt, degrees true
};

Wind WindAtAltitude(const IOSInterface& ios, double altitude);
