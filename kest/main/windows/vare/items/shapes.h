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
    bool isClosed = false, isFilled = false;
    bool hasArrowAtStart = false, hasArrowAtEnd = false;
    std::vector<POINT> designPoints, points;
    Scaled<POINT> centre; // of the rotation
    double angle = 0; // degrees
    double drawnAngle = 0;
    RECT bounds {}; // of the last drawing
};

void IBISfileLoadShapeState(PanelRecord& record, VARE_SHAPESTATE& state, VARE_PANEL& panel);
void IBISfileLoadPointList(PanelRecord& record, VARE_POINTLIST& list, VARE_PANEL& panel);
void IBISfileLoadEllipse(PanelRecord& record, VARE_ELLIPSE& ellipse, VARE_PANEL& panel);
void IBISfileLoadPolygon(PanelRecord& record, VARE_POLYGON& polygon, VARE_PANEL& panel);
void IBISwriteShapes(std::string& file, const VARE_PANEL& panel); // with the states and points they refer to

void RescaleEllipse(VARE_ELLIPSE& ellipse, const VARE_PANEL& panel);
void RescalePolygon(VARE_POLYGON& polygon, const VARE_PANEL& panel);
void RedrawEllipse(VARE_ELLIPSE& ellipse, VARE_PANEL& panel);
void RedrawPolygon(VARE_POLYGON& polygon, VARE_PANEL& panel);

void IBISdrawEllipse(VARE_PANEL* panel, VARE_ELLIPSE* ellipse, int state);
int IBISdrawPolygon(VARE_PANEL* panel, VARE_POLYGON* polygon, int state);
void IBISeraseEllipse(VARE_ELLIPSE* ellipse, VARE_PANEL* panel);

VARE_ELLIPSE* IBISfindEllipse(Text panel, Text ellipse, int* index);
VARE_POLYGON* IBISfindPolygon(Text panel, Text polygon, int* index);
VARE_POLYGON* IBISfindPolygonSorted(VARE_PANEL* start, Text panel, Text polygon);
void IBISsetEllipseState(VARE_PANEL* start, Text panel, int ellipse, int state);
void IBISsetEllipseStateByName(VARE_PANEL* start, Text panel, Text ellipse, int state, bool force);
void IBISsetPolygonState(VARE_PANEL* start, Text panel, int polygon, int state, bool force);
void IBISsetPolygonStateByName(
    VARE_PANEL* start, Text panel, Text polygon, int state, bool force, double angle);

void IBISrotatePoint(POINT* point, double angle);
void IBISpointsBounds(const POINT* points, int count, RECT* bounds);
