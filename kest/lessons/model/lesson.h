// A lesson: parameters, and segments of events. All are ordinary values, so copying is assignment.
#pragma once

#include <any>
#include <atomic>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>
#include <windows.h>

struct EventKind;
struct YLPE_Event;
struct YLPE_Lesson;
struct YLPE_Segment;

using EventList = std::vector<YLPE_Event>;
using YLPE_EventData = std::any; // the record of the event's kind

constexpr size_t longestName = 254; // of names, descriptions and files: most .lpn fields end there

// In lesson coordinates: those of the simulator window, plus the view offset.
struct LessonRect {
    int32_t x = 0, y = 0, width = 0, height = 0;

    bool HasSize() const { return width != 0 && height != 0; }
    bool operator==(const LessonRect&) const = default;
};

// Where an event stands, as of the last LinkLesson. A dialog's copy has the place of the original, and an
// event that is part of another's record has the place of that other.
struct EventPlace {
    YLPE_Lesson* lesson = nullptr;
    YLPE_Segment* segment = nullptr;
    EventList* list = nullptr;
    size_t index = 0;
    std::string outline; // "2.1"
};

// What exists only while an event plays. A copy of the event begins without it.
class EventState {
public:
    EventState() = default;
    EventState(const EventState&) noexcept { }
    EventState& operator=(const EventState&) noexcept { return *this; }

    // What else the kind has to keep, such as its picture: one type for each kind, made when first asked for.
    template <typename Kept> Kept& Own()
    {
        if (!own)
            own = std::make_shared<Kept>();
        return *static_cast<Kept*>(own.get());
    }
    void DropOwn() { own.reset(); }

    HWND window = nullptr;
    bool isStarted = false; // and not removed since
    bool isStopping = false;
    bool isAnsweredCorrectly = false;
    int32_t startTime = 0; // ms of the lesson clock

private:
    std::shared_ptr<void> own;
};

struct YLPE_Event {
    template <typename Record> Record& As() { return std::any_cast<Record&>(data); }
    template <typename Record> const Record& As() const { return std::any_cast<const Record&>(data); }
    template <typename Record> bool Is() const { return data.type() == typeid(Record); }

    const EventKind* kind = nullptr;
    int32_t id = 0; // from 1, unique in the lesson; 0 for an event that is part of another's record
    int32_t score = 0;
    std::string description;
    YLPE_EventData data;

    EventPlace place;
    EventState state;
};

constexpr std::string_view backgroundSegmentName = "__$BACKGROUND_SEGMENT$"; // in lesson files

struct YLPE_Segment {
    bool IsBackground() const { return name == backgroundSegmentName; }

    int32_t number = 0; // from 1
    std::string name, description;
    EventList events;
};

struct YLPE_LessonParam {
    enum Type { number, text }; // lesson files hold the numbers

    bool operator==(const YLPE_LessonParam&) const = default;

    std::string name, description;
    int32_t type = number;
    std::string value;
};

struct YLPE_Lesson {
    bool IsAtDesignSize() const { return scaleX == 1 && scaleY == 1; }

    int32_t designWidth = 1280, designHeight = 960; // what an .xlp file means that leaves them out
    std::string databaseFolder; // empty for the trainer's own
    std::vector<YLPE_LessonParam> parameters;
    std::vector<YLPE_Segment> segments;

    // Not stored.
    std::string fileName;
    float scaleX = 1, scaleY = 1; // by which its coordinates were multiplied when it was loaded
};

// The size that the panels are laid out for.
extern std::atomic<SIZE> lessonScreen;

// Numbers the segments, tells every event its place and gives an id to those without. Due after each change
// of the lists, and after the lesson has been copied or moved.
void LinkLesson(YLPE_Lesson& lesson);

int YLPE_ParamFind(const YLPE_Lesson& lesson, std::string_view name); // -1 when there is none
YLPE_Segment* FindSegment(YLPE_Lesson& lesson, std::string_view name);

// The events before this one in its list.
std::span<YLPE_Event> EarlierEvents(const YLPE_Event& event);
// The event itself, or the nearest earlier one.
YLPE_Event* YLPE_EventFindPrevById(YLPE_Event& event, int32_t id);
const YLPE_Event* YLPE_EventFindPrevById(const YLPE_Event& event, int32_t id);

// The events of the help that the segment begins with; null without one.
EventList* HelpEvents(YLPE_Segment& segment);

std::string YLPE_EventIdLabel(const YLPE_Event& event); // "Text[3]{Welcome}"
