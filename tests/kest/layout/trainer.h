// The whole trainer with a panel folder of its own, worked with mouse and keys.
#pragma once

#include "kest/main/windows/vare/core/places.h"
#include "tests/kest/main/shell/host.h"

using namespace Layer;

inline void PrintTo(const Box& box, std::ostream* out)
{
    *out << box.x << "," << box.y << "," << box.width << "," << box.height;
}

class Trainer : public Host {
protected:
    Trainer()
    {
        namespace fs = std::filesystem;
        const fs::path panels = folder + "/data/panels", starter = fs::read_symlink(panels);
        fs::remove(panels);
        fs::create_directory(panels);
        for (const auto& entry : fs::directory_iterator(starter)) {
            const std::string name = entry.path().filename();
            if (!name.ends_with(".cfg") && !name.ends_with(".bak") && !name.ends_with(".tmp"))
                fs::create_symlink(entry, panels / name);
        }
        // Nobody changes the files there.
        const fs::path made = fs::path(PROGRAM_FOLDER).parent_path() / "made/data/panels";
        for (const char* name : { "cockpit.cfg", "stations.cfg" })
            fs::copy_file(made / name, panels / name);
    }

    // Each of the settings replaces the line that begins with the same key.
    void Launch(std::initializer_list<std::string> settings = {}, SIZE size = { 1280, 960 })
    {
        std::string text = options;
        for (const std::string& line : settings) {
            const size_t at = text.find("\n" + line.substr(0, line.find('=') + 1)) + 1;
            text.replace(at, text.find('\n', at) - at, line);
        }
        Write("data/options.dat", text);
        Call<void(int, int)>("SetApplicationWindowSize", size.cx, size.cy);
        Start();
        Advance(1000);
        ClickAt({ 130, 3 }); // this host passes no focus on
        MoveMouse(600, 990);
        AnswerBoxes(0);
    }

    // Ready for the next Launch.
    void Quit()
    {
        Stop();
        FreeLibrary(library);
        library = LoadLibraryA((std::string(PROGRAM_FOLDER) + "/kest.dll").c_str());
        Call<int(const char*)>("SetApplicationDirectory", folder.c_str());
    }

    static void Settle() { Advance(600); } // also too long for the next click to be a second one

    static void Press(int key, int held = 0)
    {
        if (held)
            PressKey(held, true);
        TypeKey(key);
        Settle();
        if (held)
            PressKey(held, false);
    }

    static void ClickAt(POINT point, int button = VK_LBUTTON)
    {
        MoveMouse(point.x, point.y);
        PressButton(button, true);
        PressButton(button, false);
        WaitUntilIdle();
        Settle();
    }

    static void Drag(POINT from, POINT to)
    {
        MoveMouse(from.x, from.y);
        PressButton(VK_LBUTTON, true);
        Advance(100);
        for (POINT point : { POINT { (from.x + to.x) / 2, (from.y + to.y) / 2 }, to }) {
            MoveMouse(point.x, point.y);
            Advance(100);
        }
        PressButton(VK_LBUTTON, false);
        Settle();
    }

    static POINT MiddleOf(HWND window)
    {
        RECT rect {};
        GetWindowRect(window, &rect);
        return { (rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2 };
    }

    static std::string TextOf(HWND window)
    {
        char text[300] = "";
        GetWindowTextA(window, text, sizeof text);
        return text;
    }

    // Of the panel that is seen at a point; empty where there is none.
    Box PanelAt(POINT point)
    {
        const HWND panel = ChildWindowFromPointEx(MainWindow(), point, CWP_SKIPINVISIBLE);
        RECT rect {};
        if (panel && panel != MainWindow()) {
            GetClientRect(panel, &rect);
            MapWindowPoints(panel, MainWindow(), reinterpret_cast<POINT*>(&rect), 2);
        }
        return ToBox(rect);
    }
};
