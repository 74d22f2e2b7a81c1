#include "kest/display/instruments/engine/enginedisplay.h"

#include "kest/display/setup/systemsetup.h"

void EngineDisplay::SetupShared()
{
    GraphicsContext::InitFonts();
    engineColumn.twin = systemSetup.HasTwoEngines();
}

void EngineDisplay::ResetOrigin()
{
    engineColumn.context.ResetTransform();
    engineColumn.context.Translate(2, 280);
}

void EngineDisplay::Build()
{
    Select();
    for (EngineGauge* gauge : selected) {
        if (gauge)
            gauge->Layout();
    }
}

void EngineDisplay::Draw()
{
    for (EngineGauge* gauge : selected) {
        if (gauge)
            gauge->Draw();
    }
}

void EngineDisplay::Select()
{
    int32_t make = systemSetup.GetMake(), dau = systemSetup.GetEngineDau();
    bool hasDials = make == Make::piper || make == Make::piperPa46 || make == Make::symphony;
    if (dau == EngineDau::turbine && make == Make::cirrus)
        selected = { &itt, &buses, &torque };
    else if (dau == EngineDau::turbine)
        selected = { &itt, &turbine, &torque, &fuel };
    else if (dau == EngineDau::piston && make == Make::cirrus)
        selected = { &power, &buses };
    else if (dau == EngineDau::piston && hasDials)
        selected = { &manifold, &strip, &rpm };
    else
        selected = {};
}
