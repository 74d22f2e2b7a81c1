#include "kest/display/maintenance/bezel/keyset.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/rmaexecutive.h"
#include "kest/display/instruments/keys/bugkeys.h"

void KeySet::Add(SoftKey& key)
{
    if (count < keys.size())
        keys[count++] = &key;
}

void KeySet::Dispatch(int code, bool pressed, int steps)
{
    // A line key with nothing beside it must not take the knob from the others.
    if (code == 'B' && RmaExecutive::Instance().IsNormalSchedule() && !VsiBugKey::IsFitted())
        return;
    for (SoftKey* key : Keys())
        key->OnKey(code, pressed, steps);
}

void KeySet::DrawAll()
{
    for (SoftKey* key : Keys())
        key->Draw();
}

void KeySet::LayoutAll()
{
    for (SoftKey* key : Keys())
        key->Layout();
}

void KeySet::ReleaseAll()
{
    for (SoftKey* key : Keys())
        key->Release();
}
