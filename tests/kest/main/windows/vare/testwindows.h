// Panels in the windows of a desktop that only the test sees.
#pragma once

#include "testpanels.h"

#include "kest/main/windows/vare/core/input.h"
#include "kest/main/windows/vare/core/modalpanels.h"
#include "kest/main/windows/vare/core/panelevents.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/windows/mousequeue.h"
#include "kest/main/windows/vare/windows/panelwindow.h"
#include "kest/main/windows/vare/windows/popups.h"
#include "kest/main/windows/vare/windows/show.h"
#include "tests/platform/user/stage.h"

constexpr COLORREF yellow = RGB(255, 255, 0), black = RGB(0, 0, 0);
constexpr COLORREF ground = RGB(128, 128, 128); // of the main window

class PanelWindows : public PanelTest {
protected:
    static constexpr POINT corner { 40, 30 }; // of the main window

    PanelWindows()
    {
        Layer::StopClock();
        mainWindow = Open(
            WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, { corner.x, corner.y, 800, 600 }, nullptr,
            [this](HWND window, UINT message, WPARAM wParam, LPARAM lParam) -> std::optional<LRESULT> {
                if (message == WM_KEYDOWN || message == WM_KEYUP)
                    return IBISpanelWndProc(window, message, wParam, lParam);
                if (message == WM_APP)
                    later();
                return {};
            },
            ground, 0);
        IBISinit(nullptr, mainWindow);
        SetWindowsHookExA(WH_MOUSE, DropLeftOverPress, nullptr, GetCurrentThreadId());
    }

    ~PanelWindows() override
    {
        IBISdestroyPanel(panelSystem.root);
        DestroyWindow(mainWindow);
    }

    // The root with these panels, "name:x,y,width,height", each with the records of its own file.
    void LoadPanels(const std::vector<std::string>& panels, const std::string& config = "")
    {
        std::string records = "@RECT_000:RED,RED,0,0,800,600\n";
        for (size_t i = 0; i < panels.size(); i++) {
            std::string name = panels[i].substr(0, panels[i].find(':'));
            records += "@VARE_00" + std::to_string(i) + ":" + name + ".ibs,{" + name + "}"
                + panels[i].substr(name.size() + 1) + "\n";
        }
        Load("@VARE:@RECT_001:@VARE_00" + std::to_string(panels.size()) + "\n" + records);
        IBISinit(nullptr, mainWindow);
        IBISsetScreenSize(800, 600);
        if (config.empty())
            return;
        Write("test.cfg", "@QXVIBISv1.0\n" + config);
        ASSERT_EQ(IBISloadConfig("test.cfg", &layouts), 0);
        panelSystem.config = panelSystem.ownConfig = &layouts;
    }

    VARE_PANEL* Panel(const char* name) { return IBISfindPanel(panelSystem.root, name); }

    // What the main window shows at a point.
    COLORREF Shown(int x, int y)
    {
        Layer::WaitUntilIdle();
        return ::Shown(mainWindow, x, y);
    }

    static void Click(int x, int y) { Layer::Click(corner.x + x, corner.y + y); }

    // One frame of the panel system, and its events: "+ONE.A" for a press.
    static std::string Frame()
    {
        VARE_MOUSEEVENT mouse;
        TakeMouseEvent(&mouse);
        IBISrefresh(mouse.kind, panelSystem.root);
        IBISprocessMouse(mouse.kind, mouse.source, mouse.x, mouse.y, panelSystem.root, mouse.window, 0);
        std::string events;
        while (const VARE_EVENTREC* event = IBISpopHistory()) {
            if (event->kind != hotspotPressed && event->kind != hotspotReleased)
                continue;
            events += event->kind == hotspotPressed ? "+" : "-";
            events += std::string(event->panelName) + "." + event->panel->hotspots[event->hotspot].name;
        }
        return events;
    }

    static std::string Frames(int count)
    {
        std::string events;
        for (int i = 0; i < count; i++)
            events += Frame();
        return events;
    }

    // To happen once messages are handled, even in a loop of the system's own.
    void Later(std::function<void()> action)
    {
        later = std::move(action);
        PostMessageA(mainWindow, WM_APP, 0, 0);
    }

    HWND mainWindow;
    VARE_CONFIG layouts;

private:
    std::function<void()> later;
};
