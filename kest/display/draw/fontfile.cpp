#include "kest/display/draw/fontfile.h"

#include <algorithm>

#include "kest/display/common/crc.h"

using namespace fontfile;

static uint32_t WordAt(std::string_view file, size_t offset)
{
    uint32_t word = 0;
    for (int byte = 0; byte < 4; byte++)
        word |= uint32_t(uint8_t(file[offset + byte])) << 8 * byte;
    return word;
}

std::optional<FontTexels> ReadFontFile(std::string_view file)
{
    if (file.size() < headerSize || !file.starts_with(magic))
        return {};
    const bool isSwapped = WordAt(file, markAt) != littleEndianMark;
    auto field = [&](size_t offset) {
        const uint8_t first = file[offset], second = file[offset + 1];
        return int16_t(isSwapped ? first << 8 | second : second << 8 | first);
    };
    const int width = field(widthAt), height = field(heightAt);
    if (width <= 0 || height <= 0)
        return {};

    // The glyph records only count in the checksum: the metrics are the program's own.
    const size_t texelsAt = headerSize + glyphRecordSize * std::max<int>(field(glyphCountAt), 0);
    const size_t checksumAt = texelsAt + size_t(width) * height;
    uint32_t checksum = 0;
    if (file.size() < checksumAt + checksumSize || CrcCompute(file.data(), checksumAt, &checksum) != 0
        || checksum != WordAt(file, checksumAt))
        return {};
    return FontTexels { width, height, file.substr(texelsAt, checksumAt - texelsAt) };
}
