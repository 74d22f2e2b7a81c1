// The station is made of small subjects. Each derives from this, and so has the shared records at hand.
#pragma once

#include "kest/ios/core/commands.h"
#include "kest/ios/core/configuration.h"
#include "kest/ios/core/controls.h"
#include "kest/ios/core/hostslots.h"
#include "kest/ios/core/keypresses.h"
#include "kest/ios/core/panelitems.h"
#include "kest/ios/core/state.h"

class CIOS;
class PanelDisplay;

class StationPart {
public:
    explicit StationPart(CIOS& station);
    StationPart(const StationPart&) = delete;

protected:
    CIOS& ios; // for the other subjects
    IOSInterface& published;
    IOSConfiguration& config;
    IOSItems& items;
    IOSInputs& inputs;
    IOSControls& controls;
    Countdowns& countdown;
    Switches& switches;
    EntryState& entry;
    KeyPresses& keys;
    const HostSlots& host;
    PanelDisplay& display;
    int& activeCommand;
};
