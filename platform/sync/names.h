// Names that all of the user's processes see. A name lives while somebody holds it; when its last holder
// ends, killed or not, it is free again.
//
// LAYER_NAMES chooses the set of names: programs with the same setting share theirs, and with "private" each
// process has its own, so that tests can run side by side.
#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Layer {

bool NamesArePrivate();

// Memory that everybody shares who opens the same name of the same kind.
class NamedMemory {
public:
    // New memory is zeroed, then prepared before anybody else sees it. Existing memory keeps its size. Null,
    // with the error set, when the system refuses.
    static std::unique_ptr<NamedMemory> Open(std::string_view kind, std::string_view name, size_t size,
        const std::function<void(void* bytes)>& prepare = {});
    ~NamedMemory();

    void* bytes;
    size_t size;
    bool existed;
    uint32_t bell; // the bit under which those who wait for this name are woken; 0 for a private one

private:
    void OpenPrivate(
        const std::string& key, size_t wantedSize, const std::function<void(void* bytes)>& prepare);

    std::string path;
    int file = -1;
    std::shared_ptr<std::vector<char>> privateBytes;
};

// Held while the state behind a name is read or changed.
void LockNames();
void UnlockNames();

// Changes whenever the state behind a name does; threads of all processes sleep on it.
std::atomic<uint32_t>& Bell();

// To other processes a holder of mutexes lives until HideHolder is called or its process dies.
int64_t HolderKey(uint32_t thread);
void ShowHolder(int64_t key);
void HideHolder(int64_t key);
bool HolderLives(int64_t key); // asked about other processes only

}
