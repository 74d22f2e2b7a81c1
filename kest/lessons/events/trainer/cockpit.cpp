#include "kest/lessons/events/trainer/cockpit.h"

struct MadeRequest {
    bool isMade = false;
};

bool AskOnce(YLPE_Event& event, CockpitRequest ask)
{
    bool& isMade = event.state.Own<MadeRequest>().isMade;
    if (isMade)
        return !engine.player->IsTest();
    isMade = ask(event, engine.player->Requests());
    return false;
}

std::string LineWith(const YLPE_Event& event, const std::string& what)
{
    return YLPE_EventIdLabel(event) + (what.empty() ? "" : " - " + what);
}
