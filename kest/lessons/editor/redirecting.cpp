#include "kest/lessons/editor/redirecting.h"

#include "kest/lessons/model/fields.h"
#include "kest/lessons/model/jump.h"
#include "kest/lessons/model/paths.h"

namespace {

// Goes through an event as if it were written, and so comes to all the events in it.
class JumpWalk : public LessonFields {
public:
    JumpWalk(const YLPE_Lesson& lesson, const std::string& from, const std::string& to)
        : LessonFields(lpn, false, FolderOf(lesson.fileName))
        , lesson(lesson)
        , from(from)
        , to(to)
    {
    }

    void Event(YLPE_Event& event) override
    {
        if (event.Is<YLPE_JumpEvData>())
            Redirect(event.As<YLPE_JumpEvData>());
        LessonFields::Event(event);
    }

private:
    void Redirect(YLPE_JumpEvData& jump) const
    {
        const bool staysInside
            = jump.fileName.empty() || IsSameFile(AbsoluteName(folder, jump.fileName), lesson.fileName);
        if (staysInside && jump.segmentId == from)
            jump.segmentId = to;
    }

    void Number(const char*, int32_t&, size_t) override { }
    void RealNumber(const char*, double&) override { }
    void Characters(const char*, std::string&, size_t) override { }
    void Kind(const EventKind*&) override { }

    const YLPE_Lesson& lesson;
    const std::string &from, &to;
};

}

void RedirectJumps(YLPE_Lesson& lesson, const std::string& from, const std::string& to)
{
    for (YLPE_Segment& segment : lesson.segments) {
        for (YLPE_Event& event : segment.events)
            JumpWalk(lesson, from, to).Event(event);
    }
}
