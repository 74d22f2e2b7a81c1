#include "kest/display/maintenance/pages/acmodelkey.h"

#include "kest/display/maintenance/pages/pagetext.h"
#include "kest/display/maintenance/setuptask.h"
#include "kest/display/setup/systemsetup.h"

#include <algorithm>

AcModelKey acModelKey;

// Any model that is not in the ring is followed by its first.
static int32_t NextIn(std::initializer_list<int32_t> ring, int32_t model)
{
    const int32_t* found = std::ranges::find(ring, model);
    return ring.end() - found > 1 ? found[1] : *ring.begin();
}

static int32_t NextModel(int32_t make, int32_t model)
{
    using namespace Model;
    switch (make) {
    case Make::cirrus:
        return NextIn({ sr20, sr20Plus, sr22, sr22Plus }, model);
    case Make::cirrusSrv:
        return NextIn({ srv, srvPlus }, model);
    case Make::lancairKit:
        return NextIn({ legacy, superEs, lancairIv, propJet }, model);
    case Make::adam:
        return a500;
    case Make::raytheon:
        return h90;
    case Make::piper:
        return NextIn(
            { seminole, seneca, piper6x, piper6xt, saratogaTc, saratogaHp, warrior, archer, arrow }, model);
    case Make::piperPa46:
        return NextIn({ mirage, meridian }, model);
    case Make::symphony:
        return sai160;
    }
    return none;
}

// The model's presets also bring the English fuel unit back.
static void StepModel()
{
    systemSetup.SetPitchOffset(0);
    setupTask.StartPitchOffsetHighlight();
    systemSetup.SetModel(NextModel(systemSetup.GetMake(), systemSetup.GetModel()));
}

AcModelKey::AcModelKey()
    : OptionKey({
        .code = 'A',
        .caption = "A/C Model",
        .value = [] { return SystemSetup::GetModelShortName(systemSetup.GetModel()); },
        .step = StepModel,
        .look = { .valueHeight = 0.346f, .nudged = true },
    })
{
}

void AcModelKey::RememberModel() { entryModel = systemSetup.GetModel(); }

// The SR20 and the SR22 carry the sensors differently. Others need it only if no model was set before.
bool AcModelKey::NeedsMagCal() const
{
    using namespace Model;
    int32_t model = systemSetup.GetModel();
    if (model == sr20 || model == sr20Plus)
        return entryModel != sr20 && entryModel != sr20Plus;
    if (model == sr22 || model == sr22Plus)
        return entryModel != sr22 && entryModel != sr22Plus;
    bool isKnown = model == srv || model == srvPlus || (model >= h90 && model <= sai160);
    return isKnown && entryModel == none;
}

void AcModelKey::Draw()
{
    constexpr Notice warning { .width = 240, .fontSize = 16, .textAt = { 3, 4 }, .outlined = true };
    OptionKey::Draw();
    if (NeedsMagCal())
        warning.Draw({ rect.left - 3 - warning.width, rect.CentreY() + 33 },
            "Selected Model Changed \nMag Cal Required");
}
