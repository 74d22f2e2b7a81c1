// Short ways to the events that most of these tests need.
#pragma once

#include "tests/kest/lessons/classroom.h"

class Flow : public Classroom {
public:
    using Classroom::Texts;

protected:
    static std::string Jump(
        const std::string& segment, const std::string& attributes = "", const std::string& bindings = "")
    {
        return Event(
            "<EVENT.JUMP SEGMENTID='" + segment + "' " + attributes + ">" + bindings + "</EVENT.JUMP>");
    }
    static std::string Pause(const std::string& attributes)
    {
        return Event("<EVENT.PAUSE " + attributes + "/>");
    }
    static std::string Set(const std::string& name, const std::string& value)
    {
        return Event("<EVENT.SETVALUE NAME='" + name + "' VALUE='" + value + "'/>");
    }
    static std::string Declare(const std::string& name, const std::string& value, int type = 0)
    {
        return "<PARAMETER NAME='" + name + "' VALUE='" + value + "' TYPE='" + std::to_string(type) + "'/>";
    }
    static std::string WithId(std::string event, int id)
    {
        return event.insert(7, "ID='" + std::to_string(id) + "' ");
    }

    static void Confirm(HWND dialog, int button = IDOK)
    {
        PostMessageA(dialog, WM_COMMAND, button, 0);
        Layer::WaitUntilIdle();
    }
    static bool IsEnabled(HWND dialog, int id) { return IsWindowEnabled(GetDlgItem(dialog, id)); }
};
