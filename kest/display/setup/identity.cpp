// The version texts of the display, of its boards and of the sensor units.
#include "kest/display/setup/systemsetup.h"

#include <algorithm>
#include <cstdio>
#include <mutex>

constexpr int answerTime = 5000; // ms
constexpr IdentityText failed { "Failed" };

// Guards the texts and the state of the version requests. Never held while another task is asked.
static std::mutex identityLock;

IdentityText SystemSetup::Copy(const IdentityText& field) const
{
    std::lock_guard lock(identityLock);
    return field;
}

bool SystemSetup::LoadIdentity()
{
    Identity texts = { .softwareVersionId = failed,
        .hxbProcessorVersion = failed,
        .hxbRomVersion = failed,
        .serialNumber = failed,
        .makeName = failed,
        .texturesVersion = GetTexturesVersion() };
    bool ok = platform->GetProductTitle(texts.softwareVersionId);
    platform->GetHxbProcessor(texts.hxbProcessorVersion);
    platform->GetHxbRom(texts.hxbRomVersion);
    platform->GetTexturesVersion(texts.texturesVersion);
    ok = ok && platform->GetHardwareId(texts.serialNumber) && platform->GetDefaultMake(texts.makeName);
    {
        std::lock_guard lock(identityLock);
        identity = texts;
        for (SensorUnit& unit : sensorUnits) {
            unit.state = SensorUnit::notStarted;
            unit.version = { "Pending..." };
        }
    }
    RefreshProcessorVersions();
    return ok;
}

void SystemSetup::RefreshProcessorVersions()
{
    auto refresh = [&](IdentityText& field, UnitContacts::Processor processor) {
        IdentityText text = contacts.processorVersion(processor);
        std::fill(text.begin() + 31, text.end(), '\0'); // no version is that long
        std::lock_guard lock(identityLock);
        field = text;
    };
    refresh(identity.hxb912Version, UnitContacts::Processor::hxb912);
    refresh(identity.dlnt912Version, UnitContacts::Processor::dlnt912);
    refresh(identity.bnrw912Version, UnitContacts::Processor::bnrw912);
    refresh(identity.bnrw386Version, UnitContacts::Processor::bnrw386);
}

// A unit is asked twice before it counts as failed.
IdentityText SystemSetup::StepVersion(int place)
{
    int cyclesToWait = answerTime / std::max(contacts.setupPeriod(), 1);
    std::unique_lock lock(identityLock);
    SensorUnit& unit = sensorUnits[place];
    auto isFinished = [](const SensorUnit& other) { return other.state == SensorUnit::finished; };
    if (isFinished(unit) || !std::all_of(sensorUnits.begin(), sensorUnits.begin() + place, isFinished))
        return unit.version;
    if (unit.state != SensorUnit::notStarted && --versionCountdown > 0)
        return unit.version;
    if (unit.state == SensorUnit::askedTwice) {
        unit.state = SensorUnit::finished;
        return unit.version = failed;
    }

    unit.state = unit.state == SensorUnit::notStarted ? SensorUnit::askedOnce : SensorUnit::askedTwice;
    versionCountdown = cyclesToWait;
    uint8_t sequence = unit.sequence;
    lock.unlock();
    contacts.sendVersionRequest(sequence, unit.unitClass); // raises the sequence
    lock.lock();
    unit.sequence = sequence;
    return unit.version;
}

void SystemSetup::PollUnitVersions()
{
    RefreshProcessorVersions();
    UnitContacts::VersionAnswer answer = contacts.lastVersionAnswer();
    std::lock_guard lock(identityLock);
    for (SensorUnit& unit : sensorUnits) {
        bool answered = unit.unitClass == answer.unitClass && unit.sequence == answer.sequence;
        if (!answered || unit.state == SensorUnit::finished)
            continue;
        snprintf(unit.version.data(), unit.version.size(), "0X%04X", answer.version);
        unit.state = SensorUnit::finished;
    }
}
