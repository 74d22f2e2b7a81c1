#include "kest/links/panels/speedslider.h"

#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/items/hotspots.h"
#include "kest/main/windows/vare/items/sliders.h"

#include <algorithm>

constexpr const char *panel = "CONTROL", *track = "Slider1", *thumb = "SpeedThumb";

static int PointerHeight()
{
    POINT pointer {};
    GetCursorPos(&pointer);
    return pointer.y;
}

void SpeedSlider::Grab()
{
    isHeld = true;
    grabbedAt = PointerHeight();
    grabbedPosition = shownPosition;
}

std::optional<double> SpeedSlider::Update(double position)
{
    const VARE_SLIDER* slider = IBISfindSlider(panelSystem.root, panel, track);
    if (!slider || slider->pixelsPerUnit == 0)
        return {};
    if (isHeld) {
        const auto [lowest, highest] = std::minmax({ double(slider->start), double(slider->end) });
        position = grabbedPosition + (PointerHeight() - grabbedAt) / double(slider->pixelsPerUnit);
        position = std::clamp(position, lowest, highest);
    }
    if (position != shownPosition) {
        IBISsetSliderInPanels(panelSystem.root, panel, track, float(position), false);
        IBISplaceHotspotOnSlider(panelSystem.root, panel, thumb, track, nullptr);
        shownPosition = position;
    }
    return isHeld ? std::optional(position) : std::nullopt;
}
