// The events' numbers in the log, where 2 is EventRecord::logCleared. The display has no texts for them.
#pragma once

namespace EventCode {
enum : int {
    started = 1,
    attitudeFailed = 3,
    airDataFailed = 4,
    directorTimedOut = 5,
    navigator1TimedOut = 6,
    navigator2TimedOut = 7,
    directorInvalid = 8,
    gps1Invalid = 9,
    gps2Invalid = 10,
    vhf1Invalid = 11,
    vhf2Invalid = 12,
    companionLost = 13,
    engineStale = 14,
    rightEngineStale = 15,
    leftFuelStale = 17,
    rightFuelStale = 18,
    firstAttitudeBit = 19, // one for each bit of the telegram's validity
    lastAttitudeBit = 26,
    firstAirDataBit = 27,
    lastAirDataBit = 31,
    adcEngineeringFault = 32,
    hxbSilent = 33, // behind each board's silence come the events of its status word
    bnrwSilent = 47,
    dlntSilent = 63,
    firstLinkStatus = 68,
};
}
