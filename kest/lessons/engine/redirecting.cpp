#include "kest/lessons/engine/redirecting.h"

#include "kest/lessons/model/expression.h"
#include "kest/lessons/model/fields.h"
#include "kest/lessons/model/jump.h"
#include "kest/lessons/model/paths.h"

#include <algorithm>
#include <cstring>
#include <utility>

namespace {

// Visits all fields of an event, as writing it would, and so the events in it too.
class EventWalk : public LessonFields {
protected:
    EventWalk(Form form, const YLPE_Lesson& lesson)
        : LessonFields(form, false, FolderOf(lesson.fileName))
        , lesson(lesson)
    {
    }

    bool IsItself(const std::string& file) const
    {
        return file.empty() || IsSameFile(FormThatExists(AbsoluteName(folder, file)), lesson.fileName);
    }

    void Number(const char*, int32_t&, size_t) override { }
    void RealNumber(const char*, double&) override { }
    void Characters(const char*, std::string&, size_t) override { }
    void Kind(const EventKind*&) override { }

    const YLPE_Lesson& lesson;
};

class JumpWalk : public EventWalk {
public:
    JumpWalk(const YLPE_Lesson& lesson, const std::string& from, const std::string& to, int32_t eventId)
        : EventWalk(lpn, lesson)
        , from(from)
        , to(to)
        , eventId(eventId)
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
        const bool isMeant = eventId == 0 || jump.eventId == eventId;
        if (isMeant && jump.segmentId == from && IsItself(jump.fileName))
            jump.segmentId = to;
    }

    const std::string &from, &to;
    const int32_t eventId;
};

class NameWalk : public EventWalk {
public:
    explicit NameWalk(const YLPE_Lesson& lesson)
        : EventWalk(lpn, lesson)
    {
    }

    void ProgramName(const char*, std::string& name) override
    {
        const std::string whole = AbsoluteName(folder, name);
        if (Exists(FormThatExists(whole)))
            name = whole;
    }

    void Event(YLPE_Event& event) override
    {
        if (event.Is<YLPE_JumpEvData>() && IsItself(event.As<YLPE_JumpEvData>().fileName))
            event.As<YLPE_JumpEvData>().fileName.clear();
        LessonFields::Event(event);
    }
};

}

void RedirectJumps(YLPE_Lesson& lesson, const std::string& from, const std::string& to, int32_t eventId)
{
    for (YLPE_Segment& segment : lesson.segments) {
        for (YLPE_Event& event : segment.events)
            JumpWalk(lesson, from, to, eventId).Event(event);
    }
}

void KeepNames(YLPE_Lesson& lesson)
{
    for (YLPE_Segment& segment : lesson.segments) {
        for (YLPE_Event& event : segment.events)
            NameWalk(lesson).Event(event);
    }
}

namespace {

class ParameterWalk : public EventWalk {
public:
    ParameterWalk(const YLPE_Lesson& lesson, const ParameterNames& names)
        : EventWalk(xlp, lesson)
        , names(names)
    {
    }

    void Event(YLPE_Event& event) override
    {
        const YLPE_Event* const outer = std::exchange(owner, &event);
        LessonFields::Event(event);
        owner = outer;
    }

private:
    void Characters(const char* path, std::string& text, size_t) override
    {
        const YLPE_EventKind kind = owner->kind->code;
        const std::string_view field = std::string_view(path).substr(std::string_view(path).rfind('/') + 1);
        const bool isCondition = owner->Is<YLPE_Trigger>(),
                   isComponents = isCondition || kind == setVariables;
        if (&text == &owner->description)
            return;
        if (field == "PARAMETER" ? kind != custom
                                 : field == "NAME" && (kind == setValue || kind == parameterValue))
            text = NewName(text);
        else if (field == "VALUE" ? !isComponents : field == "DESCRIPTION" && isCondition)
            text = InExpression(text);
        else if (field == "DESCRIPTION" || field == "QUESTION" || field == "ATTEMPT.TEXT")
            text = InText(text);
    }

    std::string NewName(const std::string& name) const
    {
        const auto renamed = names.find(name);
        return renamed == names.end() ? name : renamed->second;
    }

    // In a condition, "A" means its first component, even where a parameter has that name.
    bool IsLabel(const std::string& name) const
    {
        const size_t count = owner->Is<YLPE_Trigger>() ? owner->As<YLPE_Trigger>().components.size() : 0;
        for (size_t index = 0; index < count; index++) {
            if (YLPE_TrigCompLabel(index) == name)
                return true;
        }
        return false;
    }

    std::string InExpression(std::string_view text) const
    {
        std::string changed;
        while (!text.empty()) {
            size_t length = std::ranges::find_if_not(text, IsInName) - text.begin();
            if (length == 0) // a quoted text, or a sign
                length = text[0] == '"' ? std::min(text.find('"', 1), text.size() - 1) + 1 : 1;
            const std::string piece(text.substr(0, length));
            const bool isNumber = strchr(".0123456789", piece[0]);
            changed += isNumber || IsLabel(piece) ? piece : NewName(piece);
            text.remove_prefix(length);
        }
        return changed;
    }

    // As YLPE_ExpandParams finds them: where "$...$" is no parameter, the second '$' may open the next one.
    std::string InText(const std::string& text) const
    {
        std::string changed;
        size_t done = 0, open = text.find('$');
        for (size_t close; open != text.npos && (close = text.find('$', open + 1)) != text.npos;) {
            const std::string name = text.substr(open + 1, close - open - 1);
            const bool isParameter = names.contains(name) || YLPE_ParamFind(lesson, name) >= 0;
            if (isParameter) {
                changed += text.substr(done, open + 1 - done) + NewName(name) + '$';
                done = close + 1;
            }
            open = isParameter ? text.find('$', done) : close;
        }
        return changed + text.substr(done);
    }

    using enum YLPE_EventKind;
    const ParameterNames& names;
    const YLPE_Event* owner = nullptr;
};

}

void RenameParameters(YLPE_Lesson& lesson, const ParameterNames& names)
{
    std::string unchanged;
    for (YLPE_Segment& segment : lesson.segments) {
        for (YLPE_Event& event : segment.events) {
            const YLPE_Event before = event;
            ParameterWalk walk(lesson, names);
            walk.Event(event);
            if (!walk.Failed())
                continue;
            event.data = before.data;
            unchanged += '\n' + YLPE_EventIdLabel(event);
        }
    }
    if (!unchanged.empty())
        YLPE_ErrorBox(
            "These events have no room for a parameter's new name, and keep the old one:" + unchanged);
}
