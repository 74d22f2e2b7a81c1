#include "kest/lessons/player/clpn.h"

#include "kest/blocks/ios.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/windows/vare/core/layouts.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/show.h"

void CLPN::PreRun()
{
    in.exitRequest = SharedData.GIOS->exitRequest;
    in.exitPrompt = SharedData.GIOS->exitPrompt;
}

// The instructor station takes the answer.
static void AskWhetherToLeave()
{
    if (!IBISshowLayoutPanel("IOS", "TIEXIT", -1, -1))
        IBIScenterPanel("TIEXIT", 0, 0, panelSystem.screenWidth, panelSystem.screenHeight);
}

bool CLPN::Run(RtxMode mode, double)
{
    if (mode == RtxMode::Initialise)
        published = {};
    if (mode != RtxMode::Step || published.running)
        return true;
    published.exitToHostRequest = in.exitRequest;
    if (in.exitPrompt)
        AskWhetherToLeave();
    return true;
}
