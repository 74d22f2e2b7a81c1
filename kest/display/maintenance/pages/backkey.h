#pragma once

#include "kest/display/maintenance/pages/actionkey.h"

// Saves the options and returns to flight, unless no aircraft of the model is equipped like that.
class BackKey : public ActionKey {
public:
    BackKey()
        : ActionKey({ '1', "Back", "To PFD" })
    {
    }

    void Draw() override;
    static bool IsConfigurationValid();

private:
    void Press() override;

    int messageCycles = 0; // left for the refusal; counted only while it is shown
};

extern BackKey backKey;
