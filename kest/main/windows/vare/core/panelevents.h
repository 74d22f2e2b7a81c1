// What happens to panels and their keys: it waits for the end of the frame, then the receivers hear of it.
#pragma once

#include <string>

struct VARE_PANEL;

enum PanelEventKind : char {
    panelShown = 1,
    panelClosed = 2,
    panelMoved = 3,
    hotspotPressed = 4,
    hotspotReleased = 5
};

struct VARE_EVENTREC {
    char panelName[50] = {};
    VARE_PANEL* panel = nullptr;
    char kind = 0;
    int hotspot = 0; // its place in the panel
    int state = 0; // which it showed then
    int x = 0, y = 0;
};

// At most 50 wait.
void IBISpushHistory(VARE_PANEL* panel, int x, int y); // shown
void RecordPanelEvent(PanelEventKind kind, VARE_PANEL* panel, int hotspot = 0);
int WaitingEvents();
VARE_EVENTREC* IBISpopHistory(); // null when none waits; good until the next call
void EmptyHistory();

// Whoever wants panel events derives from this.
class CIBSReceiver {
public:
    explicit CIBSReceiver(const char* panels); // comma-separated; null for all
    virtual ~CIBSReceiver();
    CIBSReceiver(const CIBSReceiver&) = delete;

    // A receiver that answers true has handled the event: nobody else gets it.
    virtual bool OnPanelOpen(int x, int y);
    virtual bool OnPanelClose();
    virtual bool Dispatch(const VARE_EVENTREC* event);
    virtual bool OnHotspot(const char* hotspot); // pressed
    virtual bool OnPanel(const char* hotspot, const char* panel); // released, when OnRelease declined
    virtual bool OnRelease(const char* hotspot);
    virtual int Update();

    static bool DispatchAll(const VARE_EVENTREC* event);
    static void SetNewFrame(bool isNew);
    bool TakeNewFrame();

private:
    std::string panels;
    bool isNewFrame = false;
};
