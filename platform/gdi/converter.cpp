#include "platform/gdi/converter.h"

namespace Layer {

static bool HoldSameValues(const Pixels& one, const Pixels& other)
{
    if (!one.HasColorTable() || !other.HasColorTable())
        return one.HasColorTable() == other.HasColorTable();
    return one.bitsPerPixel == other.bitsPerPixel && one.colors == other.colors;
}

Converter::Converter(const CopySource& source, const Pixels& target, const Context* context)
    : source(source)
    , target(target)
    , back(SwapRedAndBlue(source.backColor))
    , keeps(HoldSameValues(source.pixels, target))
{
    const Pixels& pixels = source.pixels;
    if (keeps || !pixels.HasColorTable())
        return;
    if (pixels.bitsPerPixel == 1 && !source.isDib && context) {
        table[0] = Match(SwapRedAndBlue(context->state.textColor));
        table[1] = Match(SwapRedAndBlue(context->state.backColor));
        return;
    }
    for (uint32_t value = 0; value < 1u << pixels.bitsPerPixel; value++)
        table[value] = Match(ColorOf(pixels, value));
}

// In a black-and-white target the back colour is 1 and all others are 0.
uint32_t Converter::Match(uint32_t color) const
{
    return target.bitsPerPixel == 1 ? color == back : ValueOf(target, color);
}

// Neighbouring pixels mostly have colours that were looked up before.
uint32_t Converter::MatchOften(uint32_t color)
{
    if (target.bitsPerPixel == 1)
        return color == back;
    auto [place, isNew] = matched.try_emplace(color);
    if (isNew)
        place->second = Match(color);
    return place->second;
}

void Converter::Read(int x, int y, int count, uint32_t* values)
{
    const Pixels& pixels = source.pixels;
    if (pixels.bitsPerPixel == 8 && !keeps) {
        const uint8_t* row = pixels.Row(y) + x;
        for (int i = 0; i < count; i++)
            values[i] = table[row[i]];
        return;
    }
    ReadRow(pixels, x, y, count, values);
    if (keeps)
        return;
    for (int i = 0; i < count; i++)
        values[i] = pixels.HasColorTable() ? table[values[i]] : MatchOften(values[i] & 0xFFFFFF);
}

const uint32_t* Converter::Row(int x, int y, int count, std::vector<uint32_t>& buffer)
{
    const uint8_t* row = source.pixels.Row(y);
    bool isAligned = reinterpret_cast<uintptr_t>(row) % alignof(uint32_t) == 0;
    if (keeps && source.pixels.bitsPerPixel == 32 && isAligned)
        return source.pixels.Row32(y) + x;
    buffer.resize(size_t(count));
    Read(x, y, count, buffer.data());
    return buffer.data();
}

}
