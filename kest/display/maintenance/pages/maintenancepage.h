// A page of the maintenance mode. While it is shown, Draw runs once a cycle and also does the page's work.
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
    virtual void AddKeys(); // once. By default the way back to flight; other pages are left by the tabs.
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
