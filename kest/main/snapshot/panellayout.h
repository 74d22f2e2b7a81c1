// The panels that are shown, as a snapshot keeps them.
#pragma once

#include "kest/main/core/snapfields.h"

void SnapPanelLayout(SnapFields& fields);
