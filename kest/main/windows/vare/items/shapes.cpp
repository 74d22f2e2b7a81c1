#include "kest/main/windows/vare/items/shapes.h"

void IBISfileLoadShapeState(PanelRecord&, VARE_SHAPESTATE&, VARE_PANEL&) { }
void IBISfileLoadPointList(PanelRecord&, VARE_POINTLIST&, VARE_PANEL&) { }
void IBISfileLoadEllipse(PanelRecord&, VARE_ELLIPSE&, VARE_PANEL&) { }
void IBISfileLoadPolygon(PanelRecord&, VARE_POLYGON&, VARE_PANEL&) { }
void IBISwriteShapes(std::string&, const VARE_PANEL&) { }
void RescaleEllipse(VARE_ELLIPSE&, const VARE_PANEL&) { }
void RescalePolygon(VARE_POLYGON&, const VARE_PANEL&) { }
void RedrawEllipse(VARE_ELLIPSE&, VARE_PANEL&) { }
void RedrawPolygon(VARE_POLYGON&, VARE_PANEL&) { }
void IBISdrawEllipse(VARE_PANEL*, VARE_ELLIPSE*, int) { }
int IBISdrawPolygon(VARE_PANEL*, VARE_POLYGON*, int) { return {}; }
void IBISeraseEllipse(VARE_ELLIPSE*, VARE_PANEL*) { }
VARE_ELLIPSE* IBISfindEllipse(Text, Text, int*) { return {}; }
VARE_POLYGON* IBISfindPolygon(Text, Text, int*) { return {}; }
VARE_POLYGON* IBISfindPolygonSorted(VARE_PANEL*, Text, Text) { return {}; }
void IBISsetEllipseState(VARE_PANEL*, Text, int, int) { }
void IBISsetEllipseStateByName(VARE_PANEL*, Text, Text, int, bool) { }
void IBISsetPolygonState(VARE_PANEL*, Text, int, int, bool) { }
void IBISsetPolygonStateByName(VARE_PANEL*, Text, Text, int, bool, double) { }
void IBISrotatePoint(POINT*, double) { }
void IBISpointsBounds(const POINT*, int, RECT*) { }
