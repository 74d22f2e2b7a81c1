// For modules that draw into their panels with the vector display library.
#pragma once

#include <string>
#include <vector>
#include <windows.h>

struct VARE_PANEL;
class RegionView;

// Where a panel is shown: the window that it is drawn in, its corner there, and its scale.
struct PanelPlacement {
    PanelPlacement() = default;
    explicit PanelPlacement(const std::string& panel);
    bool operator==(const PanelPlacement&) const = default;

    HWND window = nullptr; // none while it isn't shown
    int x = 0, y = 0;
    float scaleX = 0, scaleY = 0;
};

class PanelRegionDisplay {
public:
    explicit PanelRegionDisplay(const char* panels); // separated by commas
    PanelRegionDisplay(const PanelRegionDisplay&) = delete;
    virtual ~PanelRegionDisplay() = default;

    virtual bool Refresh() = 0; // what the module shows besides its views
    // Once a frame: for each of its panels that is shown, the views and then Refresh.
    virtual bool UpdateFrame();

protected:
    void TakeContext(); // once the panels are loaded

    const std::string panelList;
    VARE_PANEL* root = nullptr; // of all panels, for the module's own calls

private:
    friend class RegionView;

    std::vector<std::string> panelNames;
    std::vector<RegionView*> views; // in the order of their making
};

// A draw region of the panels as a view that is so many units wide and high, whatever their place and scale.
// It is made once the panels are loaded, and destroyed before its display.
class RegionView {
public:
    RegionView(PanelRegionDisplay& display, const char* region, double widthUnits, double heightUnits);
    RegionView(const RegionView&) = delete;
    virtual ~RegionView();

    void Update(size_t panelIndex, const PanelPlacement& placement);

protected:
    virtual void Draw() = 0;
    // For Draw: draws an object of the panel, from its picture that is nearest in size. In units.
    void DrawObject(const char* name, double x, double y, double width, double height);

private:
    struct ViewInPanel {
        std::string name; // empty when the panel hasn't the region
        POINT corner {}; // at the panel's own size
    };

    PanelRegionDisplay& display;
    const double widthUnits, heightUnits;
    std::vector<ViewInPanel> inPanels;
    size_t drawnPanel = 0;
    HGLOBAL picture = nullptr; // handed to the drawing library
};
