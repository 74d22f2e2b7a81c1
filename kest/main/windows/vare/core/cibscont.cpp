#include "kest/main/windows/vare/core/cibscont.h"

#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/panel.h"

#include <utility>
#include <vector>

// In the order of registration. Receivers are static objects: the list has to stand before the first of them
// and outlive the last.
static std::vector<CIBSReceiver*>& Receivers()
{
    static std::vector<CIBSReceiver*> receivers;
    return receivers;
}

CIBSReceiver::CIBSReceiver(const char* names)
    : panels(names ? names : "")
{
    Receivers().push_back(this);
}

CIBSReceiver::~CIBSReceiver() { std::erase(Receivers(), this); }

bool CIBSReceiver::DispatchAll(const VARE_EVENTREC* event)
{
    // By number: a receiver may come or go while it handles the event.
    for (size_t i = 0; i < Receivers().size(); i++) {
        CIBSReceiver* receiver = Receivers()[i];
        if (receiver->panels.empty()) {
            if (receiver->Dispatch(event))
                return true;
            continue;
        }
        auto offer = [&](std::string_view name) {
            return SameIgnoringCase(name, event->panelName) && receiver->Dispatch(event);
        };
        if (AnyName(receiver->panels, offer))
            return true;
    }
    return false;
}

bool CIBSReceiver::Dispatch(const VARE_EVENTREC* event)
{
    switch (event->kind) {
    case panelShown:
    case panelMoved:
        return OnPanelOpen(event->x, event->y);
    case panelClosed:
        return OnPanelClose();
    case hotspotPressed:
    case hotspotReleased:
        break;
    default:
        return false;
    }

    const VARE_PANEL* panel = event->panel;
    if (!panel || event->hotspot < 0 || event->hotspot >= int(panel->hotspots.size()))
        return false; // the panel has gone since
    const char* hotspot = panel->hotspots[event->hotspot].name.c_str();
    if (event->kind == hotspotPressed)
        return OnHotspot(hotspot);
    return OnRelease(hotspot) || OnPanel(hotspot, event->panelName);
}

void CIBSReceiver::SetNewFrame(bool isNew)
{
    for (CIBSReceiver* receiver : Receivers())
        receiver->isNewFrame = isNew;
}

bool CIBSReceiver::TakeNewFrame() { return std::exchange(isNewFrame, false); }

bool CIBSReceiver::OnPanelOpen(int, int) { return false; }
bool CIBSReceiver::OnPanelClose() { return false; }
bool CIBSReceiver::OnHotspot(const char*) { return false; }
bool CIBSReceiver::OnPanel(const char*, const char*) { return false; }
bool CIBSReceiver::OnRelease(const char*) { return false; }
int CIBSReceiver::Update() { return 0; }
