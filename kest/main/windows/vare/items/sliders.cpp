#include "kest/main/windows/vare/items/sliders.h"

void IBISfileLoadSlider(PanelRecord&, VARE_SLIDER&, VARE_PANEL&) { }
void IBISfileSaveSliders(std::string&, const VARE_PANEL&) { }
void RescaleSlider(VARE_SLIDER&, const VARE_PANEL&) { }
void RedrawSlider(VARE_SLIDER&, VARE_PANEL&) { }
void IBISfileLoadKnob(PanelRecord&, VARE_KNOB&, VARE_PANEL&) { }
void IBISfileSaveKnobs(std::string&, const VARE_PANEL&) { }
void IBISdrawSlider(VARE_SLIDER*, VARE_PANEL*, float, bool) { }
void IBISsetSliderValue(VARE_PANEL*, Text, int, float, bool) { }
void IBISsetSliderInPanels(VARE_PANEL*, Text, Text, float, bool) { }
int IBISfindSliderIndex(VARE_PANEL*, Text, Text) { return {}; }
VARE_SLIDER* IBISfindSlider(VARE_PANEL*, Text, Text) { return {}; }
