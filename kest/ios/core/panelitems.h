// The items of a panel by their names. A panel or an item that isn't there is passed over, and what is as it
// should be isn't drawn again.
#pragma once

#include "kest/main/windows/vare/core/names.h"

struct VARE_EDIT;
struct VARE_PANEL;

class PanelItems {
public:
    // Several names, separated by commas, are all written to; the first one is read from.
    constexpr explicit PanelItems(std::string_view names)
        : names(names)
    {
    }
    explicit PanelItems(const VARE_PANEL* panel); // may be null

    std::string_view Name() const { return names; }
    VARE_PANEL* Find() const;
    VARE_PANEL* Shown() const; // null while it is closed
    void Focus() const; // no field has the keyboard then

    void SetText(Text item, Text text) const;

    void SetUsable(Text hotspot, bool usable) const; // else it is held down
    void Hold(Text hotspot) const { SetUsable(hotspot, false); }
    void Show(Text hotspot, bool show = true) const;
    void Hide(Text hotspot) const { Show(hotspot, false); } // and held down

    static constexpr int blank = 2; // the state in which a check box shows nothing
    void SetElement(Text element, int state) const;
    void HideElement(Text element) const;

    VARE_EDIT* Field(Text field) const;
    std::string FieldText(Text field, size_t longest = 255) const;
    std::string Typed(Text field, size_t longest = 20) const; // trimmed; a decimal comma becomes a point
    void SetField(Text field, Text text) const;
    void ShowField(Text field, bool show) const;
    void EnableField(Text field, bool enable) const;
    void FocusField(Text field) const;

private:
    template <typename Change> void Each(Change change) const;

    std::string_view names;
};

// The panel system knows the station's panels by name: a new one also goes into instructorpanels.h.
constexpr PanelItems toolbarPanel("TIMTLB"), tabStrip("TITABS");
constexpr PanelItems weightsPage("TISIMC00"), positionPage("TISIMC02"), systemsPage("TISIMC03"),
    weatherPage("TISIMC04"), malfunctionsPage("TISIMC05");
constexpr PanelItems bothWeightPages("TISIMC00,TISIMC03"); // they carry the same weights and services
constexpr PanelItems letterKeyboard("TIKBD00"), numberKeyboard("TIKBD01"), runwayPanel("TIRRWY");
constexpr PanelItems quickSlotsPanel("SNAPSHOTLIMIT"), groundResetPanel("GROUNDRESET");
