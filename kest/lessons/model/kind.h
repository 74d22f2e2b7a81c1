// All that files, editor and player know about one kind of event. kinds.cpp lists the kinds.
#pragma once

#include "kest/lessons/model/lesson.h"

class LessonFields;

// The codes that .lpn files store.
enum class YLPE_EventKind : uint8_t {
    text = 1,
    bitmap,
    audio,
    video,
    snapshot,
    pause,
    windowsMessage,
    area,
    pointer,
    flightAction,
    runExecutable,
    disableEnable,
    jump,
    return_,
    trigger,
    keySequence,
    monitor,
    test,
    remove,
    endLesson,
    help,
    menu,
    windowsKeystrokes,
    lessonMenu = 25,
    custom,
    richText,
    richTextDisplay,
    cmiReport,
    studentReport = 31,
    timer,
    panelKeys,
    graphics,
    view,
    layout,
    hotspot,
    animation,
    setValue,
    lmsSetValue,
    lmsGetValue,
    parameterValue,
    dimPanels,
    panel,
    comment,
    flash,
    flashControl,
    applicationBackground,
    setVariables,
    powerPoint,
};

struct RecordType {
    YLPE_EventData (*make)(); // with the values that a file may leave out
    void (*fields)(LessonFields& fields, YLPE_Event& event);
};

// For a record with a function ListFields(LessonFields&, Record&).
template <typename Record>
constexpr RecordType recordOf = {
    [] { return YLPE_EventData(Record()); },
    [](LessonFields& fields, YLPE_Event& event) { ListFields(fields, event.As<Record>()); },
};

struct DialogType {
    const char* name = nullptr; // of its template
    DLGPROC procedure = nullptr;
};

// What a kind has no use for stays null.
struct EventKind {
    YLPE_EventKind code;
    const char* name;
    const char* element; // in .xlp files
    RecordType record;
    EventList& (*children)(YLPE_Event& event) = nullptr; // the events inside it, if it may have any

    // In the editor.
    const char* menuText = nullptr; // in the Insert menu, where that isn't the name
    bool isInsertable = true;
    void (*prepare)(YLPE_Event& event) = nullptr; // gives a new event the values last used
    bool (*mayInsert)(YLPE_Event& event, HWND editor) = nullptr; // asked with the event already in its list
    DialogType dialog = {};
    std::string (*line)(const YLPE_Event& event) = nullptr; // in the tree, in place of YLPE_EventIdLabel
    COLORREF (*lineColor)(const YLPE_Event& event) = nullptr;

    // In a test and in a lesson. An event whose start fails counts as done.
    bool (*start)(YLPE_Event& event) = nullptr;
    bool (*stopTest)(YLPE_Event& event) = nullptr; // without it a test is over once it has started
    bool isTestedByPlayer = false; // its test needs the panels, so the simulation thread plays it

    // In a lesson.
    bool (*isDone)(YLPE_Event& event) = nullptr; // from the frame of its start on; null: at once
    void (*everyFrame)(YLPE_Event& event) = nullptr; // once started, while its list plays at or past it
    void (*hold)(YLPE_Event& event, bool isHeld) = nullptr; // the lesson leaves it for a while, or is back
    void (*pause)(YLPE_Event& event, bool isPaused) = nullptr; // from start to remove; free play pauses too
    void (*remove)(YLPE_Event& event) = nullptr; // once after a start; the player closes state.window then
    bool isRemovable = true; // by a Terminate/Remove event
    bool (*isQuestion)(const YLPE_Event& event) = nullptr; // scores only with state.isAnsweredCorrectly
    bool (*refusesSkip)(const YLPE_Event& event) = nullptr;

    // For events that wait for this one; without these nobody has to.
    bool (*hasAppeared)(YLPE_Event& event, const YLPE_Event& waiting) = nullptr; // a pause asks
    bool (*fadeOut)(YLPE_Event& event) = nullptr; // a removal asks in each frame; true when it is gone

    // Where play enters a list at an index, what the events before it would show is rebuilt.
    bool (*isRebuilt)(const YLPE_Event& event, size_t entry) = nullptr;
    int32_t (*removedId)(const YLPE_Event& event) = nullptr; // of the earlier event that it takes away

    // For all events of the kind.
    void (*open)() = nullptr; // at the engine's start, when the libraries are bound
    void (*close)() = nullptr;
    void (*freeze)(bool isFrozen) = nullptr;
    void (*lessonEnded)() = nullptr;
};

// For the columns that are the same for all events of a kind.
template <typename... Others> bool Always(const YLPE_Event&, Others...) { return true; }

std::span<const EventKind* const> EventKinds(); // in the order of the Insert menu
const EventKind* FindKind(YLPE_EventKind code); // null for a code that no kind has

// Has the values of a file that leaves everything out. The editor makes its events with YLPE_EventAlloc.
YLPE_Event MakeEvent(const EventKind& kind);
