#include "kest/display/instruments/keys/fasterect.h"

#include "kest/display/devices/navigation/navclients.h"
#include "kest/display/maintenance/bezel/bezeltask.h"

FastErectKey fastErectKey;

bool IsFastErectPending()
{
    try {
        return navClients.ahrs1.GetFastErectFlag()
            || (navClients.countdown.GetSeconds() > 0
                && navClients.countdown.GetState() == AdahrsSection::FastErect);
    } catch (Bel::Client::Exception&) {
        return false;
    }
}

void FastErectKey::OnKey(int code, bool pressed, int)
{
    active = code == 'D' && pressed && IsFastErectPending();
    if (active)
        bezelTask.SendFastErect();
}
