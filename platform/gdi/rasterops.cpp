#include "platform/gdi/rasterops.h"

#include <algorithm>
#include <array>
#include <utility>

namespace Layer {

template <int table> static uint32_t Combine(uint32_t source, uint32_t target)
{
    uint32_t result = 0;
    if constexpr (table & 1)
        result |= ~source & ~target;
    if constexpr (table & 2)
        result |= ~source & target;
    if constexpr (table & 4)
        result |= source & ~target;
    if constexpr (table & 8)
        result |= source & target;
    return result;
}

template <int table>
static void Row(uint32_t* __restrict target, const uint32_t* __restrict source, int count)
{
    for (int i = 0; i < count; i++)
        target[i] = Combine<table>(source[i], target[i]);
}

template <int table> static void Value(uint32_t* target, uint32_t source, int count)
{
    for (int i = 0; i < count; i++)
        target[i] = Combine<table>(source, target[i]);
}

template <size_t... tables> static constexpr auto AllRows(std::index_sequence<tables...>)
{
    return std::array { Row<int(tables)>... };
}

template <size_t... tables> static constexpr auto AllValues(std::index_sequence<tables...>)
{
    return std::array { Value<int(tables)>... };
}

void CombineRow(int table, uint32_t* target, const uint32_t* source, int count)
{
    if (table == copyTable) {
        std::copy_n(source, count, target);
        return;
    }
    static constexpr auto rows = AllRows(std::make_index_sequence<16>());
    rows[table](target, source, count);
}

void CombineValue(int table, uint32_t* target, uint32_t source, int count)
{
    static constexpr auto values = AllValues(std::make_index_sequence<16>());
    values[table](target, source, count);
}

void CombineRows(int operation, uint32_t* target, const uint32_t* source, const uint32_t* pattern, int count)
{
    constexpr int step = 256;
    uint32_t withPattern[step];
    while (count > 0) {
        int part = std::min(count, step);
        std::copy_n(target, part, withPattern);
        CombineRow(operation >> 4, withPattern, source, part);
        CombineRow(operation & 15, target, source, part);
        for (int i = 0; i < part; i++)
            target[i] = (pattern[i] & withPattern[i]) | (~pattern[i] & target[i]);
        target += part;
        source += part;
        pattern += part;
        count -= part;
    }
}

}
