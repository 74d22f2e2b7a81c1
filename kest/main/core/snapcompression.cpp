#include "kest/main/core/snapcompression.h"

#include <algorithm>
#include <cstdint>
#include <cstring>

constexpr std::string_view magic = "SNAP_COMPRESSED001";
constexpr size_t magicWord = 15; // the digits behind it may differ
constexpr size_t longestRun = 255;
constexpr uint32_t largestFile = 100'000'000; // far beyond any snapshot
constexpr size_t dataStart = magic.size() + sizeof(uint32_t);

std::string SnapCompress(std::string_view file)
{
    uint32_t size = uint32_t(file.size());
    std::string stored(magic);
    stored.append(reinterpret_cast<const char*>(&size), sizeof size);
    for (size_t i = 0; i < file.size();) {
        if (file[i]) {
            stored += file[i++];
            continue;
        }
        size_t end = std::min({ file.find_first_not_of('\0', i), file.size(), i + longestRun });
        stored += '\0';
        stored += char(end - i);
        i = end;
    }
    return stored;
}

bool SnapIsCompressed(std::string_view stored) { return stored.starts_with(magic.substr(0, magicWord)); }

std::optional<std::string> SnapDecompress(std::string_view stored)
{
    if (!SnapIsCompressed(stored) || stored.size() < dataStart)
        return {};
    uint32_t size;
    memcpy(&size, stored.data() + magic.size(), sizeof size);
    if (size > largestFile)
        return {};
    std::string file;
    for (size_t i = dataStart; i < stored.size() && file.size() <= size; i++) {
        if (stored[i])
            file += stored[i];
        else if (++i < stored.size())
            file.append(uint8_t(stored[i]), '\0');
    }
    file.resize(std::min<size_t>(file.size(), size));
    return file;
}
