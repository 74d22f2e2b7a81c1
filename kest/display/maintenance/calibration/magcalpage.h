// The compass swing: the aircraft is turned to twelve headings, and the sensor unit is told each of them.
#pragma once

#include "kest/display/maintenance/calibration/steplist.h"
#include "kest/display/maintenance/pages/maintenancepage.h"

#include <bitset>

class MagCalPage : public MaintenancePage {
public:
    static constexpr int headingCount = 12;
    static int GetHeading(int index) { return index == 0 ? 360 : 30 * index; }

    void Layout() override { grid = StepList::Grid(); }
    void AddKeys() override;

    void Reset();
    void SendNextHeading();
    void StepBack(); // a heading that has failed keeps its mark

    bool IsDone() const { return sent == headingCount; }
    bool IsPending() const { return completed < sent; }
    bool IsFailed(int index) const { return index >= 0 && index < headingCount && failed[index]; }
    bool AnyFailed() const { return failed.any(); }
    int GetSentCount() const { return sent; }
    int GetCompletedCount() const { return completed; }

private:
    void DrawContents() override;
    void DrawHeadings();
    void AwaitAcknowledgement();
    void StoreIdentifier();

    PageGrid grid;
    int sent = 0, completed = 0;
    std::bitset<headingCount> failed;
    double timer = 0; // seconds left for the acknowledgement
    uint8_t sequence = 0;
    bool startPending = true, identifierStored = false;
};

extern MagCalPage magCalPage;
