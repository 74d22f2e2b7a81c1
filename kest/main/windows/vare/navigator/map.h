// The navigator's upper part: the virtual panel in miniature and a row of buttons. Only map mode shows it.
#pragma once

#include "kest/main/windows/vare/navigator/miniature.h"

#include <optional>

class LayoutList;

class NavigatorMap {
public:
    explicit constexpr NavigatorMap(LayoutList& list)
        : list(&list)
    {
    }

    void Create(HWND navigator, int width);
    Box PlaceBelow() const; // for the list; without a height
    void Draw(HDC dc) const;
    void InvalidateButtons() const;
    void Refresh(); // from the panel

    void Press(POINT at);
    void Move(POINT to);
    void Release();

    // Before a layout with the mapped panel is applied: scrolls that panel to the part framed on the map.
    void PrepareFor(int chosenLayout);

private:
    enum Button { collapseButton, zoomInButton, zoomOutButton, lockButton };
    static constexpr Button buttons[] = { collapseButton, zoomInButton, zoomOutButton, lockButton };

    RECT RectOf(Button button) const;
    void DrawButton(Button button, HDC dc) const;
    void Act(Button button);

    void SetView(RECT rect);
    void ViewFromCopy();
    void Zoom(double factor);
    void TakeZoomOfCopy();
    void ShowViewOnPanel();
    bool IsLayoutShown() const;

    LayoutList* list;
    HWND window = nullptr;
    RECT area {}, view {};
    VARE_PANEL* panel = nullptr; // the virtual panel of the first layout that has one
    int layout = -1; // that shows it
    PanelCopy copy;
    std::optional<POINT> anchor; // while the view is dragged
    std::optional<Button> pressed;
};
