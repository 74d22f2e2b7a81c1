// How the channels of the cockpit's panels stand in a snapshot.
#pragma once

#include "kest/blocks/cio.h"
#include "kest/main/core/snapfields.h"

void SnapRecord(SnapFields& fields, CIO_CONTROL& channel);
void SnapRecord(SnapFields& fields, CIO_MFD& channel);
void SnapRecord(SnapFields& fields, CIO_PFD& channel);
