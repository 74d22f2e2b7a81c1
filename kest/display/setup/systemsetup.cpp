// The option block, and how it is loaded and saved.
#include "kest/display/setup/systemsetup.h"

#include "kest/display/host/log.h"
#include "kest/display/setup/savefailure.h"
#include "kest/main/core/lastpress.h"

#include <bit>
#include <cmath>
#include <utility>

static_assert(std::endian::native == std::endian::little, "the block is stored as it lies in memory");

SystemSetup systemSetup;
static std::atomic<bool> hasSaveFailed = false;

bool TakeSetupFailure() { return hasSaveFailed.exchange(false); }

SystemSetup::SystemSetup()
{
    for (int word = model; word < wordCount; word++)
        options[word] = optionOff;
    for (Word word : { headingOffset, fdRollOffset, fdPitchOffset, pitchOffset, magCalId })
        options[word] = 0;
}

bool SystemSetup::Load()
{
    bool ok = LoadIdentity() && ReadOptions();
    RecomputeDerived();
    areLent = false;
    return ok;
}

// What a short file lacks stays as it was. Options that the disk has refused count until the trainer ends.
bool SystemSetup::ReadOptions()
{
    OptionBlock block = GetOptionBlock();
    bool ok = platform->ReadSetupFile(block.data(), sizeof block);
    for (int word = 0; word < wordCount; word++)
        options[word] = isRefused ? refused[word].load() : block[word];
    return ok;
}

bool SystemSetup::SaveStep()
{
    if (!saving) {
        saving = true;
        if (dirty)
            platform->CreateSetupFile();
    } else if (!platform->IsSetupFileBusy()) {
        WriteOptions();
        saving = false;
        saveRequested = false; // also after a failure, so that the operator can leave
    }
    return !saveRequested;
}

void SystemSetup::WriteOptions()
{
    if (!dirty.exchange(false) || areLent)
        return;
    OptionBlock block = GetOptionBlock();
    for (int word = 0; word < wordCount; word++)
        refused[word] = block[word];
    isRefused = !platform->WriteSetupFile(block.data(), sizeof block);
    if (!isRefused)
        return;
    dirty = hasSaveFailed = true;
    DisplayLog("PfdSystemSetup.bin could not be written");
}

OptionBlock SystemSetup::GetOptionBlock() const
{
    OptionBlock block;
    for (int word = 0; word < wordCount; word++)
        block[word] = options[word];
    return block;
}

static bool IsInput(int row, int input) { return row >= 0 && row < 2 && input >= 0 && input < 6; }

int32_t SystemSetup::GetInputDevice(int row, int input) const
{
    return IsInput(row, input) ? options[firstInputDevice + 6 * row + input].load() : InputDevice::none;
}

void SystemSetup::SetInputDevice(int row, int input, int32_t code)
{
    if (IsInput(row, input))
        Store(firstInputDevice + 6 * row + input, code);
}

void SystemSetup::Store(int word, int32_t value)
{
    areLent = areLent || !MayKeep();
    options[word] = value;
    dirty = true;
}

void SystemSetup::StoreFloat(Word word, float value) { Store(word, std::bit_cast<int32_t>(value)); }

// An erased word, all ones, is not a number either.
float SystemSetup::FloatAt(Word word)
{
    float value = std::bit_cast<float>(options[word].load());
    if (std::isfinite(value))
        return value;
    StoreFloat(word, 0);
    return 0;
}
