// The kinds of events, as the editor's Insert menu sorts them.
#pragma once

#include "kest/lessons/model/kind.h"

struct KindGroup {
    const char* menuText;
    std::span<const EventKind* const> kinds;
};

std::span<const KindGroup> KindGroups();
