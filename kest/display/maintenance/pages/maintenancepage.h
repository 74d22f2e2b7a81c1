// A page of the maintenance mode. While it is shown it is drawn in every cycle, and only then does it act.
#pragma once

#include "kest/display/draw/widget.h"
#include "kest/display/maintenance/bezel/keyset.h"

class MaintenancePage : public Widget {
public:
    explicit MaintenancePage(const char* title = "")
        : title(title)
    {
    }

    void Layout() override { }
    void Draw() override;
    virtual void AddKeys(); // once. A page that has no keys of its own gets the way back to flight.
    virtual void OnKey(int code, bool pressed, int steps) { keys.Dispatch(code, pressed, steps); }
    virtual void AddKey(SoftKey& key);
    virtual void ReleaseKeys() { keys.ReleaseAll(); }
    virtual void Enter(); // when a key has turned to this page

protected:
    virtual void DrawTitle();
    virtual void DrawContents() = 0;

private:
    KeySet keys;
    const char* title;
};
