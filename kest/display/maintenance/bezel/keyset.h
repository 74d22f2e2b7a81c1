#pragma once

#include <array>
#include <span>

class SoftKey;

// The soft keys of the instruments, or of one maintenance page.
class KeySet {
public:
    void Clear() { count = 0; }
    void Add(SoftKey& key); // a thirteenth is ignored

    void Dispatch(int code, bool pressed, int steps);
    void DrawAll();
    void LayoutAll();
    void ReleaseAll();

    std::span<SoftKey* const> Keys() const { return { keys.data(), count }; }

private:
    std::array<SoftKey*, 12> keys {};
    size_t count = 0;
};
