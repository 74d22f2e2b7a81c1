// The numbers that stand in the option words and in setup files: change none. A file may hold any other.
#pragma once

#include <cstdint>

constexpr int32_t optionOff = 1; // none, hidden; the single engine; the normal tapes
constexpr int32_t optionOn = 2; // installed, shown; the twin; the wide tapes

namespace Make {
enum : int32_t {
    unknown = 1,
    cirrus = 2,
    cirrusSrv = 3,
    lancairKit = 5,
    adam = 6,
    raytheon = 7,
    piper = 8,
    piperPa46 = 9,
    symphony = 10,
};
}

namespace Model {
enum : int32_t { // the order counts: many rules are for a range of models
    none = 1,
    sr20Plus,
    sr22Plus,
    sr20,
    sr22,
    srv,
    srvPlus,
    lc40,
    lc42,
    lc41,
    h90,
    saratogaHp,
    saratogaTc,
    piper6x,
    piper6xt,
    warrior,
    archer,
    arrow,
    seneca,
    seminole,
    mirage,
    meridian,
    a500,
    legacy,
    superEs,
    lancairIv,
    propJet,
    sai160,
};
static_assert(h90 == 11 && meridian == 22 && sai160 == 28);
}

namespace NavUnit {
enum : int32_t { none = 1, gpsWithVhf = 2, gpsAlone = 3 };
}

namespace AdfType {
enum : int32_t { none = 1, dfs43a = 2, kr87 = 3 };
}

namespace AutopilotType {
enum : int32_t { none = 1, stec55x = 2, stec55sr = 3, stec1500 = 6 };
}

namespace EngineDau {
enum : int32_t {
    none = 1,
    turbine = 2, // sends ARINC words; the fuel probes send their own frames
    piston = 3, // sends lines of text, the fuel included
};
}

namespace DualAdahrs {
enum : int32_t { two = 1, one = 2 }; // sensor units in the aircraft
}

namespace FuelUnit {
enum : int32_t { pounds = 1, kilograms = 2 };
}

namespace BaroUnit {
enum : int32_t { inHg = 1, mb = 2, hPa = 3 };
}

namespace ReferenceSymbol {
enum : int32_t { delta = 1, wings = 2 };
}

namespace InputDevice {
enum : int32_t {
    none = 1,
    kfc,
    tacan,
    dmeLeft,
    dmeRight,
    adf,
    radarAltimeter,
    engine,
    gps1,
    gps2,
    vhf1,
    vhf2
};
}
