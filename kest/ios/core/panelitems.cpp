#include "kest/ios/core/panelitems.h"

#include "kest/ios/pages/pckeyboard.h"
#include "kest/main/windows/vare/core/registry.h"

PanelItems::PanelItems(const VARE_PANEL* panel)
    : names(panel ? std::string_view(panel->name) : "")
{
}

template <typename Change> void PanelItems::Each(Change change) const
{
    AnyName(names, [&](std::string_view name) {
        change(name);
        return false;
    });
}

VARE_PANEL* PanelItems::Find() const { return IBISfindPanel(panelSystem.root, names); }

VARE_PANEL* PanelItems::Shown() const { return IBISgetVisiblePanel(names); }

void PanelItems::Focus() const
{
    VARE_PANEL* panel = Shown();
    if (!panel)
        return;
    SetFocus(panel->window);
    for (VARE_EDIT& edit : panel->edits)
        edit.isActive = false;
}

void PanelItems::SetText(Text item, Text text) const
{
    Each([&](Text panel) { IBISsetText(panelSystem.root, panel, item, text); });
}

void PanelItems::SetUsable(Text name, bool usable) const
{
    Each([&](Text panel) {
        const VARE_HOTSPOT* hotspot = IBISfindHotspot(panelSystem.root, panel, name);
        if (hotspot && hotspot->isLocked == usable && !hotspot->isHidden)
            (usable ? IBISreleaseHotspot : IBISpressHotspot)(panelSystem.root, panel, name);
    });
}

void PanelItems::Show(Text name, bool show) const
{
    Each([&](Text panel) {
        const VARE_HOTSPOT* hotspot = IBISfindHotspot(panelSystem.root, panel, name);
        if (hotspot && hotspot->isHidden == show)
            IBISshowHotspot(panel, name, !show);
    });
}

void PanelItems::SetElement(Text element, int state) const
{
    IBISsetElementState(panelSystem.root, names, element, state, false);
}

void PanelItems::HideElement(Text element) const
{
    Each([&](Text panel) { IBISshowElement(panel, element, true); });
}

VARE_EDIT* PanelItems::Field(Text field) const { return IBISfindEdit(names, field); }

std::string PanelItems::FieldText(Text field, size_t longest) const
{
    char text[256] = "";
    IBISgetEditText(names, field, int(std::min(longest + 1, sizeof text)), text);
    return text;
}

// "29,92" is a number; "6,000" stays as it is and is refused, for it may mean six thousand.
static void TakeDecimalComma(std::string& text)
{
    const size_t comma = text.find(','), asThousands = std::string_view(",000").size();
    if (comma != text.npos && text.size() - comma != asThousands)
        text[comma] = '.';
}

std::string PanelItems::Typed(Text field, size_t longest) const
{
    std::string text(WithoutBlanks(IBIStrimLine(FieldText(field, longest))));
    RemoveChar(text, caretMarker);
    TakeDecimalComma(text);
    return text;
}

void PanelItems::SetField(Text field, Text text) const
{
    Each([&](Text panel) {
        if (PanelItems(panel).FieldText(field) != text)
            IBISsetEditText(panel, field, text);
    });
}

void PanelItems::ShowField(Text field, bool show) const
{
    Each([&](Text panel) {
        if (const VARE_EDIT* edit = IBISfindEdit(panel, field); edit && edit->isVisible != show)
            IBISshowEdit(panel, field, show);
    });
}

void PanelItems::EnableField(Text field, bool enable) const
{
    Each([&](Text panel) {
        if (const VARE_EDIT* edit = IBISfindEdit(panel, field); edit && edit->isEnabled != enable)
            IBISenableEdit(panel, field, enable);
    });
}

void PanelItems::FocusField(Text field) const { IBISsetEditFocus(names, field); }
