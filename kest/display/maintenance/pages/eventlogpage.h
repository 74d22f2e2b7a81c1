// A window of eight rows on "Events.log", and the keys and the progress of a download.
#pragma once

#include "kest/display/common/maths.h"
#include "kest/display/maintenance/pages/maintenancepage.h"
#include "kest/display/maintenance/pages/pagetext.h"
#include "kest/display/maintenance/recording/logrecords.h"

class EventLogPage : public MaintenancePage {
public:
    void AddKeys() override;
    void OnKey(int code, bool pressed, int steps) override;
    void ResetView(); // to the newest events, once the health server has had time to write them

private:
    static constexpr int rowCount = 8;

    void OnKnob(int code, bool pressed, int steps);
    void DrawContents() override;
    void OpenWhenDue();
    void RefreshCache();
    void DrawList();
    void DrawRows(const PageGrid& grid, float top);

    std::unique_ptr<RecordFile> log; // null while it is closed
    PersistenceCounter openDelay { .threshold = 12 };
    std::array<EventRecord, rowCount> rows; // the oldest first
    int shownCount = 0;
    int visibleCount = 0; // the events that can be scrolled through
    int scrollOffset = 0, cachedOffset = 0; // records back from the end; negative for a short list
    int cursor = rowCount - 1; // counted from the bottom
};

extern EventLogPage eventLogPage;
