#pragma once

#include "kest/display/host/task.h"
#include "kest/display/instruments/attitude/adiball.h"
#include "kest/display/instruments/attitude/adicomposite.h"
#include "kest/display/instruments/attitude/adirollpointer.h"
#include "kest/display/instruments/attitude/deviationscales.h"

class AttitudeTask : public PictureTask {
public:
    bool Init() override;
    void Restart() override;
    void Input() override;
    void Run() override;
    void Output() override { }

    int32_t GetDeltaOption() const { return deltaOption; } // a ReferenceSymbol, as at the last restart

private:
    ADIBall ball;
    AdiComposite composite;
    ADIRollPointer rollPointer;
    ADIDevIndicator localizer;
    ADIVertDevIndicator glideslope;
    AdiWidget* const widgets[5] = { &ball, &composite, &rollPointer, &localizer, &glideslope }; // as painted

    int32_t deltaOption = 0;
};

extern AttitudeTask attitudeTask;
