#include "kest/display/maintenance/pages/actionkey.h"

void ActionKey::SetRect()
{
    SetBezelPosition(action.code);
    rect = { rect.left + action.inset.left, rect.right - action.inset.right,
        rect.bottom + action.inset.bottom, rect.top - action.inset.top };
    active = false;
}

void ActionKey::Draw()
{
    if (action.isOffered())
        TwoLineKey::Draw();
}

void ActionKey::OnKey(int code, bool pressed, int)
{
    active = code == bezelCode && pressed && action.isOffered();
    if (active)
        Press();
}
