// The shape of a highlighted area, and taking hold of it with the mouse. All in lesson coordinates.
#pragma once

#include "kest/lessons/model/lesson.h"

struct YLPE_AreaEvData {
    enum Type { rectangle, polygon, ellipse }; // lesson files hold the numbers
    static constexpr size_t mostPoints = 200;

    COLORREF color = RGB(255, 255, 0);
    int32_t lineWidth = 3;
    LessonRect bounds; // of the points, widened by the line's width
    bool isDisplayed = false; // saved, but without effect
    int32_t type = rectangle;
    std::vector<POINT> points; // of a rectangle and an ellipse four, clockwise from the top left
};

enum HitZone {
    zoneNone,
    zoneInside,
    zoneLeft,
    zoneRight,
    zoneTop,
    zoneBottom,
    zoneTopLeft,
    zoneBottomLeft,
    zoneTopRight,
    zoneBottomRight,
};

std::vector<POINT> YLPE_RectToPoints(const LessonRect& rect);
void YLPE_AreaSetRectPoints(YLPE_AreaEvData& area, const LessonRect& rect);
RECT YLPE_AreaRectFromPoints(const YLPE_AreaEvData& area); // from the first to the third
RECT YLPE_AreaEvBounds(const YLPE_AreaEvData& area, bool onScreen = false);
LessonRect AsLessonRect(const RECT& rect);

HitZone YLPE_RectHitZone(const RECT& rect, POINT point);
bool YLPE_RectDragEdit(HitZone zone, POINT point, POINT& last, RECT& rect); // true when it has changed
void YLPE_PointsDrag(HitZone zone, POINT point, POINT& last, std::span<POINT> points);
int YLPE_AreaHitVertex(const YLPE_AreaEvData& area, POINT point); // -1 for none
bool YLPE_AreaPtInPolygon(const YLPE_AreaEvData& area, POINT point);

constexpr COLORREF Complement(COLORREF color) { return ~color & 0xFFFFFF; } // the transparent colour

// With the DC's pen and brush.
void DrawClosedShape(HDC dc, const YLPE_AreaEvData& area);
// A shape that is being edited, over the simulator window. It takes the place of what the sketch showed
// before; CloseEventWindow takes it away.
void YLPE_AreaDrawOutline(YLPE_Event& sketch, const YLPE_AreaEvData& area, bool isClosed);
