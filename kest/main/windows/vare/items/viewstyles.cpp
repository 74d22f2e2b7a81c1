#include "kest/main/windows/vare/items/viewstyles.h"

#include "kest/main/windows/vare/core/registry.h"

struct NamedStyle {
    std::string_view name;
    DWORD bits;
};

constexpr NamedStyle windowStyles[] = {
    { "WS_CHILD", WS_CHILD },
    { "WS_BORDER", WS_BORDER },
    { "WS_CLIPCHILDREN", WS_CLIPCHILDREN },
    { "WS_CLIPSIBLINGS", WS_CLIPSIBLINGS },
    { "WS_VISIBLE", WS_VISIBLE },
    { "WS_HSCROLL", WS_HSCROLL },
};

constexpr NamedStyle listViewStyles[] = {
    { "LVS_ALIGNLEFT", LVS_ALIGNLEFT },
    { "LVS_NOCOLUMNHEADER", LVS_NOCOLUMNHEADER },
    { "LVS_SHOWSELALWAYS", LVS_SHOWSELALWAYS },
    { "LVS_SINGLESEL", LVS_SINGLESEL },
    { "LVS_EDITLABELS", LVS_EDITLABELS },
    { "LVS_NOLABELWRAP", LVS_NOLABELWRAP },
};

constexpr NamedStyle treeViewStyles[] = {
    { "TVS_HASLINES", TVS_HASLINES },
    { "TVS_LINESATROOT", TVS_LINESATROOT },
    { "TVS_HASBUTTONS", TVS_HASBUTTONS },
    { "TVS_SHOWSELALWAYS", TVS_SHOWSELALWAYS },
    { "TVS_SINGLEEXPAND", TVS_SINGLEEXPAND },
    { "TVS_INFOTIP", TVS_INFOTIP },
    { "TVS_DISABLEDRAGDROP", TVS_DISABLEDRAGDROP },
    { "TVS_EDITLABELS", TVS_EDITLABELS },
};

constexpr NamedStyle extendedStyles[] = {
    { "WS_EX_CLIENTEDGE", WS_EX_CLIENTEDGE },
    { "WS_EX_TOOLWINDOW", WS_EX_TOOLWINDOW },
    { "WS_EX_WINDOWEDGE", WS_EX_WINDOWEDGE },
};

static DWORD BitsOf(std::string_view names, std::span<const NamedStyle> styles)
{
    DWORD bits = 0;
    while (!names.empty()) {
        size_t end = std::min(names.find('|'), names.size());
        for (const NamedStyle& style : styles)
            bits |= SameIgnoringCase(names.substr(0, end), style.name) ? style.bits : 0;
        names.remove_prefix(std::min(end + 1, names.size()));
    }
    return bits;
}

DWORD ListViewStyleOf(std::string_view names)
{
    return BitsOf(names, windowStyles) | BitsOf(names, listViewStyles);
}
DWORD TreeViewStyleOf(std::string_view names)
{
    return BitsOf(names, windowStyles) | BitsOf(names, treeViewStyles);
}
DWORD ExtendedStyleOf(std::string_view names) { return BitsOf(names, extendedStyles); }

HWND CreateViewWindow(
    IWindow& view, const Box& box, const VARE_PANEL& panel, DWORD style, DWORD extendedStyle)
{
    InitCommonControls();
    RECT place = ToRect(PlaceInWindow(box, panel));
    return view.Create(
        style | WS_CHILD, &place, WindowForControls(panel), panelSystem.instance, 0, extendedStyle);
}
