// The classroom, for sequences on the control head's keys.
#pragma once

#include "kest/blocks/shwcontrol.h"
#include "kest/lessons/events/keys/keysequence.h"
#include "kest/main/windows/vare/items/hotspots.h"
#include "tests/kest/lessons/classroom.h"

#include <cmath>

class Keys : public Classroom {
protected:
    static std::string Key(const std::string& hotspot, const std::string& attributes = "")
    {
        return "<KEYSTROKE PANEL='CONTROL' HOTSPOT='" + hotspot + "' " + attributes + "/>";
    }

    static std::string Branches(const Texts& branches)
    {
        std::string xml = "<KEYSTROKE TYPE='1'>";
        for (const std::string& branch : branches)
            xml += "<KEYSTROKE TYPE='2'>" + branch + "</KEYSTROKE>";
        return xml + "</KEYSTROKE>";
    }

    static std::string Sequence(const std::string& attributes, const std::string& content)
    {
        return Event(
            "<EVENT.KEYSEQUENCE " + attributes + ">" + content + "</EVENT.KEYSEQUENCE>", "SCORE='1'");
    }

    // Since the trainer's start.
    static int FrequencySteps()
    {
        return int(std::lround((SharedData.GSHWCONTROL->navFrequency - 108) / 0.05));
    }
    static int SpeedSteps() { return int(SharedData.GSHWCONTROL->speedTarget) - 100; }

    static RECT RectOf(const char* hotspot, const char* panel = "CONTROL")
    {
        RECT rect {};
        EXPECT_TRUE(IBISgetHotspotRectByName(panel, hotspot, &rect));
        return rect;
    }

    void HoldKey(const char* hotspot, int frames)
    {
        const RECT rect = RectOf(hotspot);
        Layer::MoveMouse(rect.left + 10, rect.top + 10);
        Layer::PressButton(VK_LBUTTON, true);
        Frames(frames);
        Layer::PressButton(VK_LBUTTON, false);
        Frames(4);
    }
};
