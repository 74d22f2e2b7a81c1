#include "kest/display/instruments/hsi/mapprojection.h"

#include "kest/display/common/maths.h"
#include "kest/display/devices/navigation/navselection.h"
#include "kest/display/draw/layout.h"
#include "kest/display/instruments/hsi/inputs.h"
#include "kest/display/instruments/models/hsiviewmode.h"
#include "kest/display/setup/systemsetup.h"

MapProjection mapProjection;

const MapSide* FindMapSide()
{
    static const MapSide first { navClients.gps1Position, navClients.gps1Route };
    static const MapSide second { navClients.gps2Position, navClients.gps2Route };

    NavSourceIndex shown = cdiNavSelection.GetActiveSource().GetIndex();
    if (systemSetup.IsH90() || shown == SourceGps1 || shown == SourceVhf1)
        return &first;
    return shown == SourceGps2 || shown == SourceVhf2 ? &second : nullptr;
}

void MapProjection::Update()
{
    const MapSide* side = FindMapSide();
    source = side ? &side->position : nullptr;
    if (!source)
        return;
    cosLatitude = CosDeg(Finite(source->GetLatitude()));
    double heading = GetMagVariation() + MagneticHeading();
    cosHeading = CosDeg(heading);
    sinHeading = SinDeg(heading);
    scale = GetLayoutUnitY() / DegToRad(hsiViewMode.GetMapRange() / 60.0);
}

double MapProjection::GetMagVariation() const { return Finite(source->GetMagVariation()); }

MapPoint MapProjection::Offset(double east, double north) const
{
    return { (east * cosHeading - north * sinHeading) * scale,
        (north * cosHeading + east * sinHeading) * scale };
}

MapPoint MapProjection::Project(GeoPoint place) const
{
    double north = place.latitude - source->GetLatitude();
    double east = place.longitude - Finite(source->GetLongitude());
    east += east > 180 ? -360 : east < -180 ? 360 : 0;
    return Offset(DegToRad(east) * cosLatitude, DegToRad(north));
}

bool MapProjection::Project(double latitude, double longitude, double& x, double& y) const
{
    if (!source)
        return false;
    MapPoint point = Project({ latitude, longitude });
    x = point.x;
    y = point.y;
    return true;
}
