#include <algorithm>
#include <cstdint>
#include <uprightphoto.h>

// Beyond the end it is 0.
static size_t NumberAt(std::string_view bytes, size_t at, size_t width, bool isLowestFirst)
{
    size_t number = 0;
    for (size_t i = 0; i < width; i++) {
        const size_t place = at + (isLowestFirst ? width - 1 - i : i);
        number = number << 8 | (place < bytes.size() ? uint8_t(bytes[place]) : 0);
    }
    return number;
}

// A camera's EXIF data, without their heading. Byte 4 tells where their list begins: a count, then entries.
static std::string_view CameraNotes(std::string_view file)
{
    constexpr std::string_view heading("Exif\0\0", 6);
    constexpr uint8_t pixelsBegin = 0xDA, cameraNotes = 0xE1; // markers
    for (size_t at = 2; at + 4 < file.size() && uint8_t(file[at]) == 0xFF;) {
        const uint8_t marker = uint8_t(file[at + 1]);
        const size_t length = NumberAt(file, at + 2, 2, false);
        const std::string_view block = file.substr(at + 4, std::max<size_t>(length, 2) - 2);
        if (marker == pixelsBegin)
            break;
        if (marker == cameraNotes && block.starts_with(heading))
            return block.substr(heading.size());
        at += 2 + length;
    }
    return {};
}

PhotoTurn TurnOfPhoto(std::string_view file)
{
    // For the orientations 1 to 8: swapsSides, mirrorsX, mirrorsY
    constexpr PhotoTurn turns[] = { {}, { false, true, false }, { false, true, true }, { false, false, true },
        { true, false, false }, { true, false, true }, { true, true, true }, { true, true, false } };
    constexpr size_t orientation = 0x0112, entrySize = 12, valueAt = 8;
    const std::string_view notes = CameraNotes(file);
    const bool isLowestFirst = notes.starts_with("II");
    const size_t list = NumberAt(notes, 4, 4, isLowestFirst), count = NumberAt(notes, list, 2, isLowestFirst);
    for (size_t i = 0, entry = list + 2; i < count && entry + entrySize <= notes.size();
         i++, entry += entrySize) {
        if (NumberAt(notes, entry, 2, isLowestFirst) != orientation)
            continue;
        const size_t turn = NumberAt(notes, entry + valueAt, 2, isLowestFirst) - 1;
        return turn < std::size(turns) ? turns[turn] : PhotoTurn {};
    }
    return {};
}
