// A panel by its name, looked up when it is first needed. While it can't be found, the answers are null,
// false or -99999.
#pragma once

#include <string>

struct VARE_HOTSPOT;
struct VARE_PANEL;
struct VARE_SLIDER;

class PanelRef {
public:
    explicit PanelRef(const char* name)
        : name(name)
    {
    }

    bool Resolve();
    const VARE_HOTSPOT* FindHotspot(const std::string& hotspot);
    const VARE_SLIDER* FindSlider(const std::string& slider);
    bool SetSliderValue(const std::string& slider, float value);
    float GetSliderValue(const std::string& slider);
    bool PlaceHotspotOnSlider(const std::string& hotspot, const std::string& slider);

protected:
    const std::string name;

private:
    VARE_PANEL* panel = nullptr;
};
