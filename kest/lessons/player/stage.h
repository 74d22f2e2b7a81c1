// What a lesson does to the cockpit itself, beyond its own windows over it, and the way back.
#pragma once

#include "kest/blocks/lpn.h"
#include "kest/main/windows/vare/core/capture.h"

#include <optional>

class Stage {
    struct Changes {
        std::optional<VARELayoutTable> panelsBefore; // the lesson has moved, shown or closed some
        std::vector<std::string> shownPanels; // by the lesson, and still open
        std::vector<LessonHotspot> lockedKeys;
        std::optional<POINT> viewBefore;
        bool hasDimmed = false;
    };

public:
    // How the cockpit stands in the middle of a lesson: for the way back from a jump or from free play.
    struct Scene {
        Changes changes;
        VARELayoutTable panels;
        std::string layoutFile; // empty for the trainer's own layouts
        std::vector<std::pair<std::string, int>> dimmedPanels; // with their percentages
        POINT view {};
    };

    // Called in each frame, before other modules carry out the requests.
    void Follow(const LessonInterface& requests);
    const std::vector<std::string>& ShownPanels() const { return changes.shownPanels; }
    bool HasArrangedPanels() const { return changes.panelsBefore.has_value(); }
    Scene Present() const;
    void GoBackTo(const Scene& scene, LessonInterface& requests);
    void Clear(LessonInterface& requests); // the cockpit is as it was before the lesson
    // When it closes, the layout editor restores the panels that it found. If those were a lesson's that has
    // ended since, the student's own come back instead.
    void FollowEditor(bool hasOpened, bool hasRestored, LessonInterface& requests);

private:
    void BringPanelsBack(
        const VARELayoutTable& before, const std::string& layoutFile, LessonInterface& requests) const;
    void Unlock(LessonInterface& requests) const;
    void NoteArranged(const LessonInterface& requests);

    Changes changes;
    std::optional<VARELayoutTable> panelsBeforeEditor; // the student's own, if a lesson had changed them
    bool hasArrangedSinceEditor = false; // a lesson has begun to arrange panels since the editor opened
    VARELayoutTable arrangedPanels; // as they stood after the lesson's latest request
    int framesUntilArranged = 0;
};
