#pragma once

#include <atomic>

// The selected heading: whole degrees from 1 to 360.
class HeadingBugModel {
public:
    int Get() const { return value; }
    void Set(); // to the present heading
    void SetHeading(int degrees); // any number of turns, either way
    void AddHeading(int degrees) { SetHeading(value + degrees % 360); }

private:
    std::atomic<int> value = 360;
};

extern HeadingBugModel headingBugModel;
