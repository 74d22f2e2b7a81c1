// A module whose state belongs into snapshots.
#pragma once

#include "kest/main/core/crtx.h"
#include "kest/main/core/csnapitem.h"

class CSnapModule : public CRtx, public CSnapItem {
public:
    explicit CSnapModule(const char* name)
        : CRtx(name)
        , CSnapItem(name)
    {
    }
};
