#include "kest/main/windows/vare/core/panelevents.h"

#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/panel.h"

#include <array>
#include <utility>

static std::array<VARE_EVENTREC, 50> events;
static int waiting = 0;

int WaitingEvents() { return waiting; }

void EmptyHistory() { waiting = 0; }

static VARE_EVENTREC* Record(PanelEventKind kind, VARE_PANEL* panel)
{
    if (waiting == int(events.size()))
        return nullptr;
    VARE_EVENTREC& event = events[waiting++];
    event = { .panel = panel, .kind = kind };
    SetText(event.panelName, panel->name);
    return &event;
}

void RecordPanelEvent(PanelEventKind kind, VARE_PANEL* panel, int hotspot)
{
    VARE_EVENTREC* event = Record(kind, panel);
    if (!event || hotspot < 0 || hotspot >= int(panel->hotspots.size()))
        return;
    event->hotspot = hotspot;
    event->state = panel->hotspots[hotspot].state;
}

void IBISpushHistory(VARE_PANEL* panel, int x, int y)
{
    if (VARE_EVENTREC* event = Record(panelShown, panel)) {
        event->x = x;
        event->y = y;
    }
}

VARE_EVENTREC* IBISpopHistory()
{
    static VARE_EVENTREC taken;
    if (waiting == 0)
        return nullptr;
    taken = events[0];
    std::move(events.begin() + 1, events.begin() + waiting, events.begin());
    waiting--;
    return &taken;
}
