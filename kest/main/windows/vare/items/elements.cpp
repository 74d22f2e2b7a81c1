#include "kest/main/windows/vare/items/elements.h"

#include "kest/components/print.h"
#include "kest/components/warning.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/draw/paint.h"
#include "kest/main/windows/vare/files/record.h"

#include <cctype>
#include <utility>

constexpr size_t mostStates = 100;

// Letters up to the first N; a digit behind I is the state to begin with.
static void ReadFlags(VARE_ELEMENT& element, std::string_view flags)
{
    for (size_t i = 0; i < flags.size() && flags[i] != 'N'; i++) {
        if (flags[i] == 'I' && i + 1 < flags.size() && isdigit(BYTE(flags[i + 1])))
            element.state = flags[++i] - '0';
        else if (flags[i] == 'R')
            element.flagR = true;
        else if (flags[i] == 'F')
            element.flagF = true;
    }
}

static Picture ReadState(std::string_view field, VARE_PANEL& panel)
{
    Picture picture = ReadPicture(field, panel);
    bool canBeShown = picture.bitmaps || picture.rect || picture.animation || picture.kind == 'D';
    return canBeShown ? picture : Picture {};
}

// @ELEM_012:{name}{alias}:flags,x,y,state,...
void IBISfileLoadElement(PanelRecord& record, VARE_ELEMENT& element, VARE_PANEL& panel)
{
    element = {};
    if (record.HasName()) {
        BracedTexts names = SplitBraces(record.NextWithBraces());
        element.name = Cut(names.first, 49);
        element.alias = Cut(names.second, 254);
    } else {
        element.name = Printed("EL%03d", record.number);
    }
    ReadFlags(element, record.Next());
    POINT position {};
    record.Read(position.x) && record.Read(position.y);
    element.position.Set(position);
    element.shownState = element.state;
    std::string_view field;
    while (element.states.size() < mostStates && !(field = record.NextWithBraces()).empty())
        element.states.push_back(ReadState(field, panel));
}

static void WriteFlags(std::string& file, const VARE_ELEMENT& element)
{
    if (element.state > 0 && element.state < 10)
        Print(file, "I%d", element.state);
    if (element.flagR)
        file += "R";
    if (element.flagF)
        file += "F";
    file += "N,";
}

void IBISfileSaveElements(std::string& file, const VARE_PANEL& panel, const BitmapTable& bitmaps)
{
    file += "//Elements\n";
    for (const VARE_ELEMENT& element : panel.elements) {
        Print(file, "@ELEM_%03d:{%s}", NumberOf(&element, panel.elements), element.name.c_str());
        if (!element.alias.empty())
            Print(file, "{%s}", element.alias.c_str());
        file += ":";
        WriteFlags(file, element);
        Print(file, "%d,%d", element.position.design.x, element.position.design.y);
        for (size_t i = 0; i < element.states.size(); i++) {
            file += i > 0 && i % 5 == 0 ? ",\\\n          " : ",";
            file += PictureField(element.states[i], panel, bitmaps);
        }
        file += "\n";
    }
}

void RescaleElement(VARE_ELEMENT& element, const VARE_PANEL& panel)
{
    element.position.Rescale(panel.scaleX, panel.scaleY);
}

Picture VARE_ELEMENT::StatePicture(int number) const
{
    return isHidden || number < 0 || number >= int(states.size()) ? Picture {} : states[number];
}

// An animation shows its current frame.
static Picture ShownPicture(const VARE_ELEMENT& element)
{
    Picture picture = element.StatePicture(element.shownState);
    if (const VARE_ANIMATION* animation = picture.animation) {
        bool isThere = element.animationFrame < int(animation->frames.size());
        return { .kind = 'B', .bitmaps = isThere ? animation->frames[element.animationFrame] : nullptr };
    }
    return picture;
}

// Rectangles have a place of their own.
static POINT PlaceOf(const Picture& picture, const VARE_ELEMENT& element)
{
    return picture.rect ? POINT {} : element.position.current;
}

void DrawElement(const VARE_ELEMENT& element, const VARE_PANEL& panel, HDC dc)
{
    Picture picture = ShownPicture(element);
    DrawPicture(picture, PlaceOf(picture, element), panel, dc);
}

RECT ElementArea(const VARE_ELEMENT& element)
{
    Picture picture = ShownPicture(element);
    return PictureArea(picture, PlaceOf(picture, element));
}

bool IBISdrawElementState(VARE_ELEMENT* element, VARE_PANEL* panel, int state)
{
    if (!element || !panel)
        return false;
    if (panel->isVisible && state > int(element->states.size()))
        ShowMessage(
            "", "Invalid state for element %s on panel %s", element->name.c_str(), panel->name.c_str());
    element->state = state;
    if (!panel->isVisible)
        element->shownState = state;
    // A hidden element follows too: it may be shown again.
    if (state < 0 || state >= int(element->states.size()) || element->states[state].kind == 'N')
        return true;
    InvalidateArea(*panel, ElementArea(*element));
    element->shownState = state;
    InvalidateArea(*panel, ElementArea(*element));
    return true;
}

void ShowCurrentStates(VARE_PANEL& panel)
{
    for (VARE_ELEMENT& element : panel.elements)
        element.shownState = element.state;
}

static void SetState(const FoundItem<VARE_ELEMENT>& element, int state, bool force)
{
    if (element && (force || element->state != state))
        IBISdrawElementState(element.item, element.panel, state);
}

void IBISsetElementState(VARE_PANEL* root, Text panels, Text name, int state, bool force)
{
    AnyName(panels, [&](std::string_view panel) {
        SetState(FindItem(&VARE_PANEL::elements, root, panel, name), state, force);
        return false;
    });
}

void IBISsetElementStateByIndex(VARE_PANEL* root, Text panel, int element, int state, bool force)
{
    SetState(FindItem(&VARE_PANEL::elements, root, panel, element), state, force);
}

VARE_ELEMENT* IBISgetElement(VARE_PANEL* root, Text panel, Text element)
{
    return FindItem(&VARE_PANEL::elements, root, panel, element).item;
}

int IBISfindElementIndex(Text panel, Text element)
{
    return FindItemIndex(&VARE_PANEL::elements, panelSystem.root, panel, element);
}

int IBISgetElementStateCount(const VARE_ELEMENT* element)
{
    return element ? int(element->states.size()) : 0;
}

int IBISshowElement(Text panel, Text name, bool hide)
{
    FoundItem element = FindItem(&VARE_PANEL::elements, panelSystem.root, panel, name);
    if (!element)
        return 0;
    if (std::exchange(element->isHidden, false) != hide) // a hidden one has no area to draw anew
        InvalidateArea(*element.panel, ElementArea(*element.item));
    element->isHidden = hide;
    return 1;
}
