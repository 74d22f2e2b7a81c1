// The window that lists the layouts and switches between them. In map mode it also maps a virtual panel.
#pragma once

#include <windows.h>

struct LayoutNavigator {
    static constexpr int nowhere = -3000;

    // When one of these changes, the window follows in the next frame.
    bool showRequested = false;
    POINT position { nowhere, nowhere }; // in the main window
    bool isCollapsed = false; // only the map and its buttons
    bool isLocked = false; // stays open when a layout is chosen

    HWND window = nullptr; // none until it is first shown
    bool hasMap = false;
    bool isApplying = false; // a layout: virtual panels keep their scroll position and zoom
};
inline LayoutNavigator layoutNavigator;

constexpr UINT navigatorRefreshMap = 12340; // from the virtual panel
constexpr UINT navigatorFollowState = 12341; // collapsed, locked, and the current layout

enum NavigatorMode { navigatorAtItsPlace = 0, navigatorAtPointer = 1, navigatorRaiseOnly = 2 };

void IBISsetNavigatorStyle(int mapMode);
int IBISshowNavigator(int mode); // 1 when it is shown
void IBISsyncNavigator(); // once a frame
LRESULT IBISnavigatorWndProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

bool IsNavigatorShown();
void RefreshNavigatorMap(); // a virtual panel has been scrolled or zoomed
void RenewNavigator(); // other layouts are there to be listed
void DestroyNavigator(); // and forgets its state
