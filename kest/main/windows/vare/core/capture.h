// Which panels are visible and where, as fractions of the screen: saved with snapshots, and shown again.
#pragma once

struct VARE_PANEL;

struct VARELayoutRow {
    char name[50] = {};
    float left = 0, top = 0, width = 0, height = 0;
    int scrollX = 0, scrollY = 0;
    int screenWidth = 0, screenHeight = 0; // when it was captured
    float clientX = 0, clientY = 0, clientWidth = 0, clientHeight = 0;
    bool isHalved = false;
};

struct VARELayoutTable {
    static constexpr int room = 200; // kept by snapshots, as are the lengths of the texts

    char layout[255] = {};
    VARELayoutRow rows[room];
    int count = 0;
};
extern VARELayoutTable layoutTable;

void IBIScapturePanelLayout(VARE_PANEL* panel);
void IBISrestorePanelLayout();

// Whether the panels of a snapshot can be shown here: damaged ones, and those of a larger station's layout,
// would take the toolbar away or lie out of reach.
enum class CapturedPanels { usable, damaged, outOfReach };
CapturedPanels JudgeCapturedPanels();
extern CapturedPanels checkedPanels; // of the snapshot that was checked last
