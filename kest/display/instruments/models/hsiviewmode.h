// How the navigation area is shown: the whole card or an enlarged arc, with or without the map.
#pragma once

#include <atomic>

class HsiViewMode {
public:
    enum Mode : int { roseWithMap, rose, arcWithMap, arc }; // kept by snapshots and the flight recorder

    int GetMode() const { return mode; }
    void SetMode(int newMode) { mode = newMode >= roseWithMap && newMode <= arc ? newMode : rose; }
    void Next() { mode = (mode + 1) % (arc + 1); }
    bool IsEnlarged() const { return mode == arcWithMap || mode == arc; }
    bool IsMapOn() const { return mode == roseWithMap || mode == arcWithMap; }
    bool IsMapRangeActive() const { return IsMapOn(); }

    int GetMapRange() const; // NM
    int GetRangeIndex() const { return rangeIndex; }
    void SetRangeIndex(int index);
    void AdjustRange(int steps); // only while the map is on

private:
    std::atomic<int> mode = rose, rangeIndex = 2;
};

extern HsiViewMode hsiViewMode;
