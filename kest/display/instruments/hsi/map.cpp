#include "kest/display/instruments/hsi/map.h"

#include "kest/display/common/maths.h"
#include "kest/display/draw/layout.h"
#include "kest/display/instruments/areas.h"
#include "kest/display/instruments/hsi/inputs.h"
#include "kest/display/instruments/hsi/maplegs.h"
#include "kest/display/instruments/hsi/mapsymbol.h"
#include "kest/display/instruments/models/hsiviewmode.h"
#include "kest/display/setup/systemsetup.h"

constexpr double earthRadius = 6378137; // metres

// The map is clipped to this, clear of the sources' text blocks.
constexpr Edges window { hsiArea.left + 115, hsiArea.right - 10, hsiArea.bottom + 10, hsiArea.top - 10 };

void Map::Layout()
{
    // Two hexagons, every 60 degrees from the top.
    constexpr Corner outer[] = { { 0, 0.607f }, { 0.526f, 0.303f }, { 0.526f, -0.303f }, { 0, -0.607f },
        { -0.526f, -0.303f }, { -0.526f, 0.303f }, { 0, 0.607f } };
    constexpr Corner inner[] = { { 0, 0.49f }, { 0.424f, 0.245f }, { 0.424f, -0.245f }, { 0, -0.49f },
        { -0.424f, -0.245f }, { -0.424f, 0.245f }, { 0, 0.49f } };
    auto scaled = [](Corner c) { return Corner { c.x * GetLayoutUnitY(), c.y * GetLayoutUnitY() }; };

    for (size_t i = 0; i < ring.size(); i++)
        ring[i] = { scaled(outer[i]), scaled(inner[i]), scaled(outer[i + 1]), scaled(inner[i + 1]) };
    halfRangeLabel = scaled({ 0.433f, 0.25f });
    // At the end of the arc it stands clear of a heading bug that is pinned there.
    fullRangeLabel = scaled(hsiViewMode.IsEnlarged() ? Corner { 1.07f, 0.55f } : Corner { 1.039f, 0.6f });
    labelSize = 0.1f * GetLayoutUnit();
}

void Map::Draw()
{
    const MapSide* side = FindMapSide();
    if (!hsiViewMode.IsMapOn() || !side)
        return;

    ClipScope lines = ClipToScreen(GetGraphicsContext(), window);
    ClipScope identifiers = ClipToScreen(GetTextRenderer(), window);
    try {
        DrawRangeRing();
        DrawRangeLabels();
        mapProjection.Update();
        DrawWaypoints(side->route);
        DrawLegs(side->route);
        if (systemSetup.IsH90() && navClients.gps1Position.GetNavFlags().activeIsFrom == 1)
            DrawCourseLine();
    } catch (const Bel::Client::Exception& failure) {
        failure.AddContext("in Map::Draw");
    }
    GetGraphicsContext().SetLineWidth(1);
}

void Map::DrawRangeRing() const
{
    GetGraphicsContext().SetColor(Color::Gray);
    for (const SectorPlace& place : ring)
        DrawOn(GetGraphicsContext(), cells::rangeRing, place);
}

void Map::DrawRangeLabels() const
{
    ResetBoldTextRenderer();
    TextRenderer& text = GetBoldTextRenderer();
    text.GetFont().SetSize(labelSize);
    text.SetCentered(true);
    text.SetBoxStyle(true, Color::White, Color::Black);

    float range = float(hsiViewMode.GetMapRange());
    text.DrawTextFloatAt(fullRangeLabel.x, fullRangeLabel.y, "%.0f NM", range);
    text.DrawTextFloatAt(halfRangeLabel.x, halfRangeLabel.y, range == 5 ? "%.1f NM" : "%.0f NM", range / 2);
}

void Map::DrawWaypoints(const GPSRouteClient& route)
{
    for (int i = 0; i < route.GetWaypointCount(); i++) {
        Color colour = i == route.GetActiveIndex() ? Color::Magenta : Color::White;
        GetGraphicsContext().SetColor(colour);
        GetTextRenderer().SetBoxStyle(false, colour, Color::Black);
        DrawWaypoint(route.GetWaypoint(i));
    }
}

static MapSymbol* SymbolOf(int32_t kind)
{
    switch (kind) {
    case 0:
    case RouteWaypoint::unnamed: // such as the end of an arc
        return nullptr;
    case RouteWaypoint::airport:
        return &airportSymbol;
    case RouteWaypoint::vor:
        return &vorSymbol;
    case RouteWaypoint::ndb:
        return &ndbSymbol;
    default:
        return &waypointSymbol;
    }
}

void Map::DrawWaypoint(const RouteWaypoint& waypoint)
{
    if (MapSymbol* symbol = SymbolOf(waypoint.kind))
        symbol->DrawAt(waypoint.latitude, waypoint.longitude, ShortText("%.6s", waypoint.ident));
}

static void SetPen(bool active)
{
    GetGraphicsContext().SetColor(active ? Color::Magenta : Color::White);
    GetGraphicsContext().SetLineWidth(active ? 3 : 1);
}

void Map::DrawLegs(const GPSRouteClient& route)
{
    for (int i = 0; i + 1 < route.GetWaypointCount(); i++) {
        SetPen(route.IsWaypointFlagged(i + 1));
        const RouteWaypoint &from = route.GetWaypoint(i), &to = route.GetWaypoint(i + 1);
        const RouteLeg& leg = route.GetLeg(i);
        if (leg.type == RouteLeg::Straight)
            DrawGreatCircleLeg(from.latitude, from.longitude, to.latitude, to.longitude);
        else if (leg.type == RouteLeg::Arc)
            DrawArcLeg(leg);
    }
}

// 900 km to either side of the active waypoint; the inbound half is the active one.
void Map::DrawCourseLine()
{
    constexpr int steps = 8;
    constexpr double stepLength = 112500; // metres
    try {
        double course = Finite(navClients.gps1Nav.GetDesiredTrackTrue());
        const RouteWaypoint& active = navClients.gps1Route.GetWaypoint(navClients.gps1Route.GetActiveIndex());
        for (bool inbound : { false, true }) {
            GeoPoint from { active.latitude, active.longitude };
            for (int step = 0; step < steps; step++) {
                GeoPoint to = StepAlongCourse(
                    from.latitude, from.longitude, inbound ? -stepLength : stepLength, course);
                SetPen(inbound);
                DrawGreatCircleLeg(from.latitude, from.longitude, to.latitude, to.longitude);
                from = to;
            }
        }
    } catch (const Bel::Client::Exception&) {
        // The map does without it.
    }
}

GeoPoint Map::StepAlongCourse(double latitude, double longitude, double distance, double course)
{
    double newLatitude = latitude + RadToDeg(distance * CosDeg(course) / earthRadius);
    double parallelRadius = earthRadius * CosDeg(newLatitude);
    if (parallelRadius == 0)
        return { latitude, longitude };
    return { newLatitude, longitude + RadToDeg(distance * SinDeg(course) / parallelRadius) };
}
