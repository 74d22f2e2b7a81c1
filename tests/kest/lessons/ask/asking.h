// The classroom, with the student's ways of answering.
#pragma once

#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/events/ask/menudraw.h"
#include "tests/kest/lessons/classroom.h"

#include <openfile.h>

class Asking : public Classroom {
protected:
    static constexpr int saveReport = 51716, leaveReport = 51720, reportText = 11102;

    static std::string JumpTo(const std::string& segment)
    {
        return Event("<EVENT.JUMP IS_RETURN='1' SEGMENTID='" + segment + "'/>");
    }

    // Worth 10. Its answers are a, b, c, b and nothing, of which the third has the jump.
    static std::string Question(const std::string& text, int right, const std::string& jump = "")
    {
        std::string answers;
        for (const std::string answer : { "a", "b", "c", "b" }) {
            answers += "<TEST.ANSWER><DESCRIPTION>" + answer + "</DESCRIPTION>" + (answer == "c" ? jump : "")
                + "</TEST.ANSWER>";
        }
        return Event("<EVENT.TEST ANSWER='" + std::to_string(right)
                + "'><LOCATION X='100' Y='100'/><QUESTION>" + text + "</QUESTION><TEST.ANSWERS>" + answers
                + "</TEST.ANSWERS></EVENT.TEST>",
            "SCORE='10'");
    }

    void Answer(int letter) // from 1
    {
        Click(Windows().at(Windows().size() - 1), 120 + letter);
        ClickOk();
    }

    static std::string TestRecord() { return ReadWholeFile(Played().testRecordFile).value_or(""); }

    static POINT OnScreen(HWND window, POINT point)
    {
        ClientToScreen(window, &point);
        return point;
    }

    static COLORREF PixelOf(HWND window, POINT point)
    {
        const auto [x, y] = OnScreen(window, point);
        return Layer::PixelAt(x, y);
    }

    // The window that an event's dialog has opened over the cockpit.
    static HWND Tested() { return GetTopWindow(sharedEngine.simulatorWindow); }

    static SIZE ClientSize(HWND window)
    {
        RECT client {};
        GetClientRect(window, &client);
        return { client.right, client.bottom };
    }

    // In the topmost window, which is a menu that isn't scrolled; on the screen.
    static POINT ItemCorner(int line)
    {
        const HWND window = Windows().at(Windows().size() - 1);
        YLPE_MenuEvData menu = DisplayWindow::Of(window)->Event().As<YLPE_MenuEvData>();
        const YLPE_BitmapImage noTile {};
        MenuView view { window, menu, noTile };
        PlaceItems(view);
        const MenuRect rect = view.shown.at(line);
        return OnScreen(window, { rect.left + 5, rect.top + 5 });
    }

    void ChooseItem(int line)
    {
        const auto [x, y] = ItemCorner(line);
        Layer::Click(x, y);
        Frames(2);
    }
};
