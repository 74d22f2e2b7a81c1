// A font file: a header, a record for each glyph, a byte for each texel, and a checksum of all that.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

inline constexpr std::string_view regularFontFile = "Verdana.qmf", boldFontFile = "Tahoma_Bold.qmf";

namespace fontfile {

inline constexpr std::string_view magic { "qmf\0", 4 };
inline constexpr uint32_t littleEndianMark = 0x12345678;
inline constexpr size_t markAt = 4, widthAt = 44, heightAt = 46, emAt = 48, glyphCountAt = 50,
                        headerSize = 52;
inline constexpr size_t glyphRecordSize = 12, checksumSize = 4;

}

struct FontTexels {
    int width, height;
    std::string_view coverage; // in the file, row after row
};

// Nothing for a short, foreign or damaged file.
std::optional<FontTexels> ReadFontFile(std::string_view file);
