// The receivers of panel events.
#pragma once

#include "kest/main/windows/vare/core/panelevents.h"

// Classes that want to hear what happens to panels derive from this.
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
