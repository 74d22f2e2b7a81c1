#include "kest/ios/toolbar/groundservices.h"

#include "kest/ios/core/cios.h"

// Asked only at zero airspeed. True on the ground until the stand is left, and in the air at most stages.
bool GroundServices::AreOffered() const
{
    const FlightStage stage = quickSetup.stage;
    if (!inputs.onGround)
        return !(config.ACPUSHBACK == pushBackBeforeStart && stage == stageStartEngine)
            && !(config.ACPUSHBACK == pushBackAfterStart && stage == stageTaxi);
    if (config.ACPUSHBACK == pushBackBeforeStart)
        return stage == stagePushBack;
    return stage == stageStartEngine
        || stage == (config.ACPUSHBACK == pushBackAfterStart ? stagePushBack : stageTaxi);
}

void GroundServices::FollowStage()
{
    if (inputs.airspeed <= 0) {
        AreOffered() ? Offer() : Withdraw();
        return;
    }
    if (switches.externalPower) {
        host.CallHostSetState(hostIdPowerDc, 0);
        host.CallHostSetState(hostIdPowerAc, 0);
    }
    Withdraw();
    controls.onJacks.SetEnabled(false);
}

void GroundServices::Offer()
{
    controls.externalPower.SetEnabled(items.externalPower.enable);
    controls.externalPowerAc.SetEnabled(items.externalPowerAc.enable);
    controls.externalPowerDc.SetEnabled(items.externalPowerDc.enable);
    controls.externalAir.SetEnabled(items.externalAir.enable);
    if (inputs.onGround)
        controls.onJacks.SetEnabled(items.onJacks.enable);
}

void GroundServices::Withdraw()
{
    for (IOSControl* key : { &controls.externalPower, &controls.externalPowerAc, &controls.externalPowerDc,
             &controls.externalAir })
        key->SetEnabled(false);
    switches.externalPower = switches.externalPowerAc = switches.externalPowerDc = switches.externalAir
        = false;
}

bool GroundServices::Follow(IOSControl& key, bool& isOn)
{
    if (key.IsPressed())
        isOn = !isOn;
    else if (inputs.airspeed > 0)
        isOn = false;
    key.SetValue(isOn);
    return key.IsPressed();
}

void GroundServices::UpdateExternalPower()
{
    const IOSItem &both = items.externalPower, &ac = items.externalPowerAc, &dc = items.externalPowerDc;
    if (IsOffered(both) && Follow(controls.externalPower, switches.externalPower)) {
        if (ac.visible)
            switches.externalPowerAc = switches.externalPower;
        if (dc.visible)
            switches.externalPowerDc = switches.externalPower;
        host.CallHostSetState(hostIdPowerDc, switches.externalPower);
        host.CallHostSetState(hostIdPowerAc, switches.externalPower);
    }

    auto followOne = [&](IOSControl& key, bool& isOn, HostId id, const char* element) {
        if (Follow(key, isOn)) {
            switches.externalPower &= isOn;
            host.CallHostSetState(id, isOn);
        }
        weightsPage.SetElement(element, isOn);
    };
    if (IsOffered(ac))
        followOne(controls.externalPowerAc, switches.externalPowerAc, hostIdPowerAc, "ACEPWR");
    if (IsOffered(dc))
        followOne(controls.externalPowerDc, switches.externalPowerDc, hostIdPowerDc, "DCEPWR");
    if (IsOffered(both) && ac.visible && dc.visible)
        switches.externalPower = switches.externalPowerAc && switches.externalPowerDc;
}

void GroundServices::UpdateAirAndJacks()
{
    if (IsOffered(items.externalAir))
        Follow(controls.externalAir, switches.externalAir);
    if (!items.onJacks.visible)
        return;
    IOSControl& jacks = controls.onJacks;
    if (quickSetup.stage > stageTaxi)
        jacks.SetState(0);
    jacks.SetValue(jacks.IsOn());
    if (jacks.IsPressed())
        host.CallHostSetState(hostIdOnJacks, jacks.IsOn());
}

void GroundServices::ApplyExternalPowerItem(Text pageName)
{
    const PanelItems page(pageName);
    for (const IOSItem& item : config.controls) {
        if (!SameIgnoringCase(item.name, "EXTPWR") || !buttons.Find(item.name))
            continue;
        page.SetText("ExternalPower", item.description);
        if (!item.enable)
            page.Hold("EXTPWR");
        if (!item.visible)
            page.Hide("EXTPWR");
    }
}
