#include "kest/ios/core/cios.h"

StationPart::StationPart(CIOS& station)
    : ios(station)
    , published(station.published)
    , config(station.config)
    , items(station.config.items)
    , inputs(station.inputs)
    , controls(station.controls)
    , countdown(station.countdown)
    , switches(station.switches)
    , entry(station.entry)
    , keys(station.keys)
    , host(station.host)
    , display(station.display)
    , activeCommand(station.activeCommand)
{
}
