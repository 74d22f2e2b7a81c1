#include "kest/ios/malfunctions/malfunctions.h"

#include "kest/VIWIN/helpers.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/ios/core/cios.h"
#include "kest/ios/malfunctions/malfunctionfiles.h"
#include "kest/main/core/coptions.h"

#include <utility>

// Calls visit for each piece between commas and semicolons until it answers true.
static bool AnyPiece(std::string list, auto visit)
{
    std::ranges::replace(list, ';', ',');
    return AnyName(list, visit);
}

void Malfunctions::LoadMalfunctions()
{
    active = {};
    table.clear();
    listedCount = 0;
    nameIndex.clear();
    isFlat = false;
    constexpr float lit = 1, dark = 1, perFrame = 0.2f; // s; a frame lasts 0.1, so it flashes at double speed
    indicator.Init(lit, dark, 2, perFrame, 0);
    PublishMalfunctions();
    if (!config.MALFUNCTIONAVAILABLE)
        return;

    COptionFile catalogue("malfunctions.dat"), displayed("malfoptions.dat");
    auto loadCatalogue = [&](std::string_view folder) { return catalogue.Load(std::string(folder)) == 0; };
    bool hasCatalogue = AnyPiece(config.PATH_MALF, loadCatalogue) || loadCatalogue(config.dataFolder);
    if (!hasCatalogue || displayed.Load(config.dataFolder) != 0)
        return;

    MalfunctionListing listing = ReadMalfunctionListing(catalogue, displayed);
    table = std::move(listing.entries);
    listedCount = table.size();
    isFlat = listing.isFlat;
    for (const MalfunctionEntry& listed : table) {
        if (!listed.isChapter)
            nameIndex.emplace(listed.identifier, listed.index);
    }
    PublishMalfunctions();
}

// The last entry stands for every unknown name, so it can't be a real malfunction.
void Malfunctions::PublishMalfunctions()
{
    if (table.empty() || !table.back().isChapter)
        table.push_back({ .index = int32_t(table.size()), .isChapter = true });
    published.malfunctions = table.data();
    published.malfunctionCount = int32_t(table.size());
    countdown.malfunctionsLoaded = pulseFrames;
}

MalfunctionEntry* Malfunctions::FindMalfunction(std::string_view name, int flags, int* index)
{
    if (name.empty()) // as a chapter's identifier is
        return nullptr;
    for (MalfunctionEntry& listed : Listed()) {
        if ((flags & byIdentifier && SameIgnoringCase(listed.identifier, name))
            || (flags & byDescription && SameIgnoringCase(listed.description, name))) {
            if (index)
                *index = listed.index;
            return &listed;
        }
    }
    return nullptr;
}

int Malfunctions::FindMalfunctionIndex(std::string_view name)
{
    if (auto exact = nameIndex.find(name); exact != nameIndex.end())
        return exact->second;
    int index = notFound;
    FindMalfunction(name, byIdentifier | byDescription, &index);
    return index;
}

bool Malfunctions::Activate(MalfunctionEntry& malfunction, const MalfunctionEntry& conditions, int state)
{
    if (!active.AddActiveMalfunction(conditions, state)) {
        DebugPrintf("IOS: %s is refused: %d malfunctions are set or armed already.\n",
            malfunction.identifier.c_str(), ActiveMalfunctions::room);
        return false;
    }
    malfunction.state = state;
    return true;
}

bool Malfunctions::Set(MalfunctionEntry& malfunction)
{
    return Activate(malfunction, malfunction, malfunctionSet);
}

bool Malfunctions::Arm(MalfunctionEntry& malfunction, const MalfunctionEntry& conditions)
{
    return Activate(malfunction, conditions, malfunctionArmed);
}

void Malfunctions::Clear(MalfunctionEntry& malfunction)
{
    malfunction.state = malfunctionOff;
    active.RemoveActiveMalfunction(malfunction.identifier);
    ResetArmConditions(malfunction);
}

void Malfunctions::ClearAll()
{
    for (MalfunctionEntry& listed : table) {
        Clear(listed);
        if (listed.isChapter)
            listed.open = false;
    }
    active.entries.clear();
}

void Malfunctions::ResetArmConditions(MalfunctionEntry& malfunction)
{
    malfunction.speed = malfunction.altitude = malfunction.time = {};
}

static bool Holds(const ArmCondition& condition, double measured, double unit = 1)
{
    double limit = LeadingNumber<double>(condition.value) * unit;
    return !condition.enabled || (condition.atLeast ? measured >= limit : measured <= limit);
}

bool Malfunctions::IsDue(ActiveMalfunction& armed) const
{
    if (armed.time.enabled && !published.flightFreeze)
        armed.time.elapsed += inputs.dt;
    return Holds(armed.speed, armed.speed.knots ? inputs.airspeed : inputs.mach)
        && Holds(armed.altitude, armed.altitude.feet ? inputs.altitude : inputs.altitude * metresPerFoot)
        && Holds(armed.time, armed.time.elapsed, armed.time.minutes ? 60 : 1);
}

void Malfunctions::Fire(ActiveMalfunction& armed)
{
    armed.state = malfunctionSet;
    int index = FindMalfunctionIndex(armed.identifier);
    if (index >= int(listedCount))
        return;
    table[index].state = malfunctionSet;
    countdown.malfunctionChanged = 1;
    malfunctionPage.ShowChanged(table[index]);
}

void Malfunctions::UpdateMalfunctions()
{
    if (!malfunctionsPage.Find() || armPanel.Shown())
        return;
    malfunctionPage.RememberSelection();
    bool isAnySet = false;
    for (ActiveMalfunction& malfunction : active.entries) {
        if (malfunction.state == malfunctionSet)
            isAnySet = true;
        else if (IsDue(malfunction))
            Fire(malfunction);
    }
    ShowIndicator(isAnySet);
}

void Malfunctions::ShowIndicator(bool isAnySet)
{
    bool isLit = config.MALFUNCTION_INDICATION && isAnySet && indicator.Update(true);
    toolbarPanel.SetElement("MALFINDICATION", isLit && !malfunctionsPage.Shown());
}

void Malfunctions::UpdateEngineFailure()
{
    if (!controls.engineFailure.IsPressed())
        return;
    AnyPiece(items.engineFailButton.initial, [&](std::string_view identifier) {
        if (MalfunctionEntry* malfunction = FindMalfunction(WithoutBlanks(identifier), byIdentifier))
            ToggleEngineFailure(*malfunction);
        return false;
    });
}

void Malfunctions::ToggleEngineFailure(MalfunctionEntry& malfunction)
{
    constexpr int restartFrames = 10, plainFace = 0, hoverFace = 1, litFace = 2;
    if (active.IsActiveSet(malfunction.identifier)) {
        Clear(malfunction);
        controls.engineFailure.ShowState(plainFace, hoverFace);
        if (inputs.engineRunning)
            countdown.engineStart = restartFrames;
    } else if (Set(malfunction)) {
        controls.engineFailure.ShowState(litFace, -1);
    }
    malfunctionPage.ShowChanged(malfunction);
}

// When the pilot ends the fault with a reset of the attitude unit, its malfunction is cleared.
void Malfunctions::UpdateAttitudeFault()
{
    constexpr std::string_view identifier = "PFD_ATT_DATA_RECOVERABLE";
    bool ended = std::exchange(hadAttitudeFault, inputs.attitudeFault) && !inputs.attitudeFault;
    if (!ended || !active.IsActiveSet(identifier))
        return;
    if (MalfunctionEntry* malfunction = FindMalfunction(identifier, byIdentifier)) {
        Clear(*malfunction);
        malfunctionPage.ShowChanged(*malfunction);
    }
}

void Malfunctions::ResyncMalfunctions()
{
    for (MalfunctionEntry& listed : table) {
        listed.state = malfunctionOff;
        if (listed.isChapter)
            listed.open = false;
    }
    active.SortActiveMalfunctions();
    std::erase_if(active.entries, [&](const ActiveMalfunction& restored) {
        MalfunctionEntry* listed = FindMalfunction(restored.identifier, byIdentifier);
        if (!listed || listed->state != malfunctionOff) // unknown here, or there twice
            return true;
        listed->visible = true;
        listed->state = restored.state;
        return false;
    });
    malfunctionPage.ShowRestored();
}
