// Who gets which panel event.
#include "kest/main/windows/vare/core/cibscont.h"
#include "kest/main/windows/vare/core/panel.h"

#include <gtest/gtest.h>

class Listener : public CIBSReceiver {
public:
    Listener(const char* panels, bool handles, std::string& log, char letter)
        : CIBSReceiver(panels)
        , handles(handles)
        , log(log)
        , letter(letter)
    {
    }

    bool OnHotspot(const char* hotspot) override { return Note(std::string("press ") + hotspot); }
    bool OnPanel(const char* hotspot, const char* panel) override
    {
        return Note(std::string("release ") + hotspot + " on " + panel);
    }
    bool OnPanelOpen(int x, int y) override
    {
        return Note("open " + std::to_string(x) + "," + std::to_string(y));
    }
    bool OnPanelClose() override { return Note("close"); }

private:
    bool Note(const std::string& what)
    {
        log += std::string(log.empty() ? "" : "; ") + letter + " " + what;
        return handles;
    }

    bool handles;
    std::string& log;
    char letter;
};

static VARE_EVENTREC Event(char kind, VARE_PANEL& panel, int hotspot = 0)
{
    VARE_EVENTREC event { .panel = &panel, .kind = kind, .hotspot = hotspot, .x = 7, .y = 8 };
    SetText(event.panelName, panel.name);
    return event;
}

TEST(Receivers, EachEventGoesToThoseWhoWantThePanelUntilOneHandlesIt)
{
    VARE_PANEL panel;
    panel.name = "pfd";
    panel.hotspots.resize(2);
    panel.hotspots[1].name = "KEY";

    std::string log;
    Listener both("PFD,MFD", false, log, 'a');
    auto other = std::make_unique<Listener>("PFDX", true, log, 'b');
    Listener twice("PFD,PFD", false, log, 'c');
    Listener all(nullptr, true, log, 'd');
    Listener late(nullptr, true, log, 'e');
    other.reset(); // those behind it stay

    struct Case {
        char kind;
        int hotspot;
        bool handled;
        const char* calls;
    };
    const Case cases[] = {
        { panelShown, 0, true, "a open 7,8; c open 7,8; c open 7,8; d open 7,8" },
        { panelClosed, 0, true, "a close; c close; c close; d close" },
        { hotspotPressed, 1, true, "a press KEY; c press KEY; c press KEY; d press KEY" },
        { hotspotReleased, 1, true,
            "a release KEY on pfd; c release KEY on pfd; c release KEY on pfd; d release KEY on pfd" },
        { hotspotPressed, 2, false, "" }, // there is no such hotspot any more
        { 9, 0, false, "" },
    };
    for (const Case& c : cases) {
        log.clear();
        VARE_EVENTREC event = Event(c.kind, panel, c.hotspot);
        EXPECT_EQ(CIBSReceiver::DispatchAll(&event), c.handled) << int(c.kind);
        EXPECT_EQ(log, c.calls);
    }
}
