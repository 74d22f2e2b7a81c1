// The editor's tree: a line for each segment, and below it one for each of its events.
#pragma once

#include "kest/VIWIN/treeview.h"
#include "kest/lessons/model/lesson.h"

#include <optional>
#include <set>

// Good until the lesson's lists change.
struct TreeLine {
    bool operator==(const TreeLine&) const = default;

    YLPE_Segment* segment = nullptr;
    YLPE_Event* event = nullptr;
};

std::string TreeText(const YLPE_Segment& segment);
std::string TreeText(const YLPE_Event& event);

class LessonTree : public ITreeView {
public:
    void Create(HWND parent, HINSTANCE instance);

    // The view stays where it is and closed segments stay closed, as far as the selected line lets them.
    void Show(YLPE_Lesson& lesson, TreeLine selected);
    void Clear(); // before another lesson is shown
    TreeLine Selected() const;

    LRESULT CustomDraw(NMTVCUSTOMDRAW& draw) const;

private:
    struct Entry {
        TreeLine line;
        HTREEITEM item;
        std::string segmentName {}; // only in a segment's own line
        std::optional<COLORREF> color {};
    };

    std::set<std::string> ClosedSegments() const;
    HTREEITEM AddLine(HTREEITEM parent, TreeLine line, const std::string& text);
    void AddEvents(HTREEITEM parent, YLPE_Segment& segment, EventList& events);

    std::vector<Entry> entries; // by the items' parameters
};
