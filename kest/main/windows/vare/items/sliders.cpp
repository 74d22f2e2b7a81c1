#include "kest/main/windows/vare/items/sliders.h"

#include "kest/components/print.h"
#include "kest/components/warning.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/draw/paint.h"
#include "kest/main/windows/vare/files/record.h"

static bool IsHorizontal(const VARE_SLIDER& slider) { return slider.direction == 'H'; }

// The value 0 lies at the track's beginning, or at its end when values fall along the track.
static void PlaceKnob(VARE_SLIDER& slider)
{
    if (slider.start == slider.end)
        return;
    slider.pixelsPerUnit = float(slider.length.current) / (slider.end - slider.start);
    const POINT &track = slider.position.current, &offset = slider.knobOffset.current;
    double zero = IsHorizontal(slider) ? track.x + offset.x : track.y + offset.y;
    if (slider.pixelsPerUnit < 0)
        zero += slider.length.current;
    // Multiplying before dividing puts the values at the ends exactly on the track's ends.
    double away = double(slider.value) * slider.length.current / (double(slider.end) - slider.start);
    slider.knobPosition = ToInt32(zero + away);
}

static void ReadPlace(PanelRecord& record, VARE_SLIDER& slider)
{
    POINT position {};
    int length = 0;
    record.Read(position.x) && record.Read(position.y) && record.Read(length);
    slider.position.Set(position);
    slider.length.Set(length);
}

static void ReadLook(PanelRecord& record, VARE_SLIDER& slider, VARE_PANEL& panel)
{
    slider.track = ReadPicture(record.Next(), panel);
    slider.knob = ReadPicture(record.Next(), panel);
    POINT offset {};
    record.Read(offset.x) && record.Read(offset.y);
    slider.knobOffset.Set(offset);
}

// @SLDR_012:{name}{alias}:flags,x,y,length,start,end,track,knob,offsetX,offsetY
void IBISfileLoadSlider(PanelRecord& record, VARE_SLIDER& slider, VARE_PANEL& panel)
{
    slider = {};
    if (record.HasName()) {
        BracedTexts names = SplitBraces(record.NextWithBraces());
        slider.name = Cut(names.first, 49);
        slider.alias = Cut(names.second, 255);
    } else {
        slider.name = Printed("SR%03d", record.number);
    }
    std::string_view flags = record.Next();
    for (char flag : flags.substr(0, flags.find('N'))) {
        if (flag == 'H' || flag == 'V')
            slider.direction = flag;
    }
    ReadPlace(record, slider);
    record.Read(slider.start) && record.Read(slider.end);
    slider.value = slider.start;
    ReadLook(record, slider, panel);
    PlaceKnob(slider);
    if (slider.start == slider.end)
        ShowMessage("ERROR Message", "VARE: Slider start and end values are the same");
    else if (slider.length.design == 0)
        ShowMessage("ERROR Message", "VARE: Slider length is 0.");
}

void IBISfileSaveSliders(std::string& file, const VARE_PANEL& panel, const BitmapTable& bitmaps)
{
    file += "//Sliders\n";
    for (const VARE_SLIDER& slider : panel.sliders) {
        Print(file, "@SLDR_%03d:{%s}", NumberOf(&slider, panel.sliders), slider.name.c_str());
        if (!slider.alias.empty())
            Print(file, "{%s}", slider.alias.c_str());
        file += ":";
        if (slider.direction)
            file += slider.direction;
        const POINT &position = slider.position.design, &offset = slider.knobOffset.design;
        Print(file, "N,%d,%d,%d,%.1f,%.1f,%s,%s,%d,%d\n", position.x, position.y, slider.length.design,
            slider.start, slider.end, PictureField(slider.track, panel, bitmaps).c_str(),
            PictureField(slider.knob, panel, bitmaps).c_str(), offset.x, offset.y);
    }
}

void RescaleSlider(VARE_SLIDER& slider, const VARE_PANEL& panel)
{
    slider.position.Rescale(panel.scaleX, panel.scaleY);
    slider.knobOffset.Rescale(panel.scaleX, panel.scaleY);
    slider.length.current
        = Pixels(slider.length.design * (IsHorizontal(slider) ? panel.scaleX : panel.scaleY));
    PlaceKnob(slider);
}

static POINT KnobPlace(const VARE_SLIDER& slider)
{
    const POINT &track = slider.position.current, &offset = slider.knobOffset.current;
    if (IsHorizontal(slider))
        return { slider.knobPosition, track.y + offset.y };
    return { track.x + offset.x, slider.knobPosition };
}

void DrawSlider(const VARE_SLIDER& slider, const VARE_PANEL& panel, HDC dc)
{
    DrawPicture(slider.track, slider.position.current, panel, dc);
    if (slider.start != slider.end)
        DrawPicture(slider.knob, KnobPlace(slider), panel, dc);
}

void IBISdrawSlider(VARE_SLIDER* slider, VARE_PANEL* panel, float value, bool incremental)
{
    if (!slider || !panel)
        return;
    InvalidateArea(*panel, PictureArea(slider->knob, KnobPlace(*slider)));
    slider->value = value;
    PlaceKnob(*slider);
    InvalidateArea(*panel, PictureArea(slider->knob, KnobPlace(*slider)));
    if (!incremental)
        InvalidateArea(*panel, PictureArea(slider->track, slider->position.current));
}

void IBISsetSliderValue(VARE_PANEL* root, Text panel, int index, float value, bool force)
{
    FoundItem slider = FindItem(&VARE_PANEL::sliders, root, panel, index);
    if (slider && (force || slider->value != value))
        IBISdrawSlider(slider.item, slider.panel, value, true);
}

void IBISsetSliderInPanels(VARE_PANEL* root, Text panels, Text slider, float value, bool force)
{
    AnyName(panels, [&](std::string_view panel) {
        IBISsetSliderValue(root, panel, IBISfindSliderIndex(root, panel, slider), value, force);
        return false;
    });
}

int IBISfindSliderIndex(VARE_PANEL* root, Text panel, Text slider)
{
    return FindItemIndex(&VARE_PANEL::sliders, root, panel, slider);
}

VARE_SLIDER* IBISfindSlider(VARE_PANEL* root, Text panel, Text slider)
{
    return FindItem(&VARE_PANEL::sliders, root, panel, slider).item;
}
