#include "kest/main/windows/vare/items/elements.h"

void IBISfileLoadElement(PanelRecord&, VARE_ELEMENT&, VARE_PANEL&) { }
void IBISfileSaveElements(std::string&, const VARE_PANEL&) { }
void RescaleElement(VARE_ELEMENT&, const VARE_PANEL&) { }
void RedrawElement(VARE_ELEMENT&, VARE_PANEL&) { }
void IBISsetElementState(VARE_PANEL*, Text, Text, int, bool) { }
void IBISsetElementStateByIndex(VARE_PANEL*, Text, int, int, bool) { }
int IBISshowElement(Text, Text, bool) { return {}; }
VARE_ELEMENT* IBISgetElement(VARE_PANEL*, Text, Text) { return {}; }
int IBISfindElementIndex(Text, Text) { return {}; }
int IBISgetElementStateCount(const VARE_ELEMENT*) { return {}; }
bool IBISdrawElementState(VARE_ELEMENT*, VARE_PANEL*, int) { return {}; }
void IBISeraseElement(VARE_ELEMENT*, VARE_PANEL*) { }
void IBISredrawElementsInRect(VARE_PANEL*, int, int, int, int) { }
