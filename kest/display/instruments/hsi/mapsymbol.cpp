#include "kest/display/instruments/hsi/mapsymbol.h"

#include "kest/display/draw/layout.h"
#include "kest/display/instruments/hsi/mapprojection.h"
#include "kest/display/instruments/shapes.h"

#include <cmath>

MapSymbol airportSymbol { MapSymbol::labelHigh, cells::airport, 1.5f, 1.55f };
MapSymbol vorSymbol { MapSymbol::labelLevel, cells::vor, 1.5f, 1.35f };
MapSymbol ndbSymbol { MapSymbol::labelLow, cells::ndb, 1.3f, 1.35f };
MapSymbol waypointSymbol { MapSymbol::labelHigh, cells::waypoint, 1.5f, 1.45f };

void MapSymbol::Layout()
{
    float unit = GetLayoutUnit();
    size = 0.04f * unit;
    labelX = size + 0.02f * unit;
    labelSize = 0.108f * unit;
}

void MapSymbol::Draw() { picture.Draw(GetGraphicsContext(), Around(extentX * size, extentY * size)); }

void MapSymbol::DrawAt(double latitude, double longitude, const char* identifier)
{
    double x, y, reach = GetLayoutUnitY();
    if (!mapProjection.Project(latitude, longitude, x, y) || !(std::abs(x) < reach && std::abs(y) < reach))
        return;

    MatrixScope scope(GetGraphicsContext());
    GetGraphicsContext().Translate(float(x), float(y));
    Draw();

    ResetTextRenderer();
    TextRenderer& text = GetTextRenderer();
    text.GetFont().SetSize(labelSize);
    text.DrawTextAt(float(x) + labelX, float(y) + labelHeights[GetKind()] * size, identifier);
}
