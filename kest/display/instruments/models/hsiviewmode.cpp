#include "kest/display/instruments/models/hsiviewmode.h"

#include <algorithm>
#include <iterator>

HsiViewMode hsiViewMode;

constexpr int ranges[] = { 2, 5, 10, 20, 50, 100, 200 }; // NM; snapshots and logs keep the index
constexpr int widest = std::size(ranges) - 1;

int HsiViewMode::GetMapRange() const { return ranges[rangeIndex]; }

void HsiViewMode::SetRangeIndex(int index) { rangeIndex = index >= 0 && index < widest ? index : widest; }

void HsiViewMode::AdjustRange(int steps)
{
    if (IsMapOn())
        rangeIndex = int(std::clamp<long>(long(rangeIndex) + steps, 0, widest));
}
