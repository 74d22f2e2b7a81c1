#pragma once

#include "kest/display/maintenance/pages/optionkey.h"
#include "kest/display/setup/optioncodes.h"

// Steps through the models of the make, and warns when the magnetometer's calibration no longer holds.
class AcModelKey : public OptionKey {
public:
    AcModelKey();

    void Draw() override;
    bool NeedsMagCal() const; // if so, saving also gives the sensor unit the new type's settings
    void RememberModel();

private:
    int32_t entryModel = Model::none; // as last loaded or saved
};

extern AcModelKey acModelKey;
