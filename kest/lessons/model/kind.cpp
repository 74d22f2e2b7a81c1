#include "kest/lessons/model/kind.h"

const EventKind* FindKind(YLPE_EventKind code)
{
    for (const EventKind* kind : EventKinds()) {
        if (kind->code == code)
            return kind;
    }
    return nullptr;
}

YLPE_Event MakeEvent(const EventKind& kind) { return { .kind = &kind, .data = kind.record.make() }; }
