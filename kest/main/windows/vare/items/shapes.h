// Ellipses and polygons. Each has a list of looks and is always drawn in one of them.
#pragma once

#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/places.h"

#include <string>
#include <vector>

struct VARE_PANEL;
class PanelRecord;

constexpr COLORREF notFilled = 0xFFFFFFFF;

struct VARE_SHAPESTATE {
    std::string name;
    int penWidth = 1, penStyle = PS_SOLID;
    COLORREF penColor = 0, fillColor = notFilled;
};

struct VARE_POINTLIST {
    std::vector<POINT> points;
};

struct VARE_ELLIPSE {
    std::string name, caption;
    Scaled<RECT> rect;
    std::vector<VARE_SHAPESTATE> states; // at most 75
    int state = 0;
};

struct VARE_POLYGON {
    std::string name, caption;
    std::vector<VARE_SHAPESTATE> states; // at most 75
    int state = 0;
    bool isClosed = false, isFilled = false; // the second is only kept for the file
    bool hasArrowAtStart = false, hasArrowAtEnd = false;
    std::vector<POINT> designPoints, points;
    Scaled<POINT> centre; // of the rotation
    double angle = 0; // degrees, anticlockwise
};

// In shapefile.cpp
void IBISfileLoadShapeState(PanelRecord& record, VARE_SHAPESTATE& state, VARE_PANEL& panel);
void IBISfileLoadPointList(PanelRecord& record, VARE_POINTLIST& list, VARE_PANEL& panel);
void IBISfileLoadEllipse(PanelRecord& record, VARE_ELLIPSE& ellipse, VARE_PANEL& panel);
void IBISfileLoadPolygon(PanelRecord& record, VARE_POLYGON& polygon, VARE_PANEL& panel);
std::vector<VARE_SHAPESTATE> IBIScollectShapeStates(const VARE_PANEL& panel); // each look once
std::vector<VARE_POINTLIST> IBIScollectPolygonPoints(const VARE_PANEL& panel); // a list for each polygon
void WriteShapeStates(std::string& file, const VARE_PANEL& panel);
void WritePolygonPoints(std::string& file, const VARE_PANEL& panel);
void IBISwritePolygons(std::string& file, const VARE_PANEL& panel);
void IBISwriteEllipses(std::string& file, const VARE_PANEL& panel);

void RescaleEllipse(VARE_ELLIPSE& ellipse, const VARE_PANEL& panel);
void RescalePolygon(VARE_POLYGON& polygon, const VARE_PANEL& panel);
void DrawEllipse(const VARE_ELLIPSE& ellipse, const VARE_PANEL& panel, HDC dc);
void DrawPolygon(const VARE_POLYGON& polygon, const VARE_PANEL& panel, HDC dc);

void IBISrotatePoint(POINT* point, double angle); // about the origin, anticlockwise; fractions are cut off
void IBISpointsBounds(const POINT* points, int count, RECT* bounds);

// The index may be null.
VARE_ELLIPSE* IBISfindEllipse(Text panel, Text ellipse, int* index);
VARE_POLYGON* IBISfindPolygon(Text panel, Text polygon, int* index);
VARE_POLYGON* IBISfindPolygonSorted(VARE_PANEL* start, Text panel, Text polygon);

// The shape is shown in this state from now on.
VARE_ELLIPSE* IBISdrawEllipse(VARE_PANEL* panel, VARE_ELLIPSE* ellipse, int state);
int IBISdrawPolygon(VARE_PANEL* panel, VARE_POLYGON* polygon, int state); // 0 on a hidden panel

// Unless forced, a call with the state that a shape already has does nothing: its angle stays, too.
void IBISsetEllipseState(VARE_PANEL* start, Text panel, int ellipse, int state);
void IBISsetEllipseStateByName(VARE_PANEL* start, Text panel, Text ellipse, int state, bool force);
void IBISsetPolygonState(VARE_PANEL* start, Text panel, int polygon, int state, bool force);
void IBISsetPolygonStateByName(
    VARE_PANEL* start, Text panel, Text polygon, int state, bool force, double angle);
