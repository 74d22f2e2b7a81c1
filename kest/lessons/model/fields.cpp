#include "kest/lessons/model/fields.h"

#include "kest/components/print.h"
#include "kest/generic/include/text.h"
#include "kest/generic/include/toint32.h"
#include "kest/lessons/model/paths.h"

#include <cmath>
#include <cstring>
#include <utility>

constexpr Limits coordinates = { -100'000, 100'000 }, fontSizes = { -2000, 2000 };
constexpr int deepest = 220; // items in items: 100 branches within branches of a key sequence take 200
constexpr size_t mostEvents = 100'000, mostItems = 4'000'000; // each takes more memory than in the file
constexpr int32_t highestId = 1'000'000'000; // the editor counts on from a lesson's highest

void LessonFields::Fail()
{
    if (!Failed())
        error = std::string(isReading ? "Error reading " : "Error writing ") + subject + Place();
}

// "\nSegment flight, Text[12]{Welcome}, line 40"
std::string LessonFields::Place() const
{
    if (!segment)
        return "";
    std::string place = "\nSegment " + segment->name;
    if (event)
        place += ", " + (event->id != 0 ? YLPE_EventIdLabel(*event) : "event " + std::to_string(eventNumber));
    if (const int line = Line())
        place += ", line " + std::to_string(line);
    return place;
}

void LessonFields::FailUnless(bool isSound)
{
    if (!isSound)
        Fail();
}

void LessonFields::Int(const char* path, int32_t& value, Limits limits, size_t width)
{
    if (!Has(path))
        return;
    Number(path, value, width);
    FailUnless(value >= limits.lowest && value <= limits.highest);
}

void LessonFields::Flag(const char* path, bool& value, size_t width)
{
    int32_t number = value;
    Int(path, number, {}, width);
    value = number != 0;
}

void LessonFields::Look(const char* path, int32_t& value, Limits limits)
{
    Int(path, value, {}, 1);
    if (value < limits.lowest || value > limits.highest)
        value = limits.lowest;
}

void LessonFields::Real(const char* path, double& value)
{
    if (!Has(path))
        return;
    RealNumber(path, value);
    FailUnless(std::isfinite(value));
}

void LessonFields::Color(const char* path, COLORREF& color)
{
    int32_t red = GetRValue(color), green = GetGValue(color), blue = GetBValue(color);
    Within(path, [&] {
        Byte("RED", red);
        Byte("GREEN", green);
        Byte("BLUE", blue);
        Unused(1);
    });
    color = RGB(red, green, blue);
}

void LessonFields::Unused(size_t width)
{
    if (!Failed())
        Skip(width);
}

// No size becomes 0 by scaling: that would mean "as large as the content".
void LessonFields::Scaled(const char* path, int32_t& value, float scale, Limits limits)
{
    Int(path, value, limits);
    if (scale == 1 || value == 0)
        return;
    const int32_t scaled = ToInt32(std::round(double(value) * scale));
    value = scaled != 0 ? scaled : value / std::abs(value);
}

void LessonFields::X(const char* path, int32_t& value) { Scaled(path, value, scaleX, coordinates); }

void LessonFields::Y(const char* path, int32_t& value) { Scaled(path, value, scaleY, coordinates); }

void LessonFields::Point(const char* path, POINT& point)
{
    Within(path, [&] {
        X("X", point.x);
        Y("Y", point.y);
    });
}

void LessonFields::Rect(const char* path, LessonRect& rect)
{
    Within(path, [&] {
        X("LOCATION/X", rect.x);
        Y("LOCATION/Y", rect.y);
        X("SIZE/WIDTH", rect.width);
        Y("SIZE/HEIGHT", rect.height);
    });
}

void LessonFields::Font(const char* path, LOGFONTA& font)
{
    constexpr struct {
        const char* name;
        BYTE LOGFONTA::*field;
    } bytes[] = {
        { "IS_ITALIC", &LOGFONTA::lfItalic },
        { "IS_UNDERLINE", &LOGFONTA::lfUnderline },
        { "IS_STRIKEOUT", &LOGFONTA::lfStrikeOut },
        { "CHARSET", &LOGFONTA::lfCharSet },
        { "OUTPRECISION", &LOGFONTA::lfOutPrecision },
        { "CLIPPRECISION", &LOGFONTA::lfClipPrecision },
        { "QUALITY", &LOGFONTA::lfQuality },
        { "PITCHANDFAMILY", &LOGFONTA::lfPitchAndFamily },
    };
    Within(path, [&] {
        Scaled("HEIGHT", font.lfHeight, scaleX, fontSizes);
        Scaled("WIDTH", font.lfWidth, scaleX, fontSizes);
        Int("ESCAPEMENT", font.lfEscapement);
        Int("ORIENTATION", font.lfOrientation);
        Int("WEIGHT", font.lfWeight);
        for (const auto& [name, field] : bytes) {
            int32_t value = font.*field;
            Byte(name, value);
            font.*field = BYTE(value);
        }
        std::string face(font.lfFaceName, strnlen(font.lfFaceName, LF_FACESIZE - 1));
        Text("FACENAME", face, LF_FACESIZE);
        SetText(font.lfFaceName, face);
    });
}

void LessonFields::CheckedText(const char* path, std::string& text, size_t width, size_t longest)
{
    if (!Has(path))
        return;
    Characters(path, text, width);
    FailUnless(text.size() <= longest && text.find('\0') == text.npos);
}

void LessonFields::Text(const char* path, std::string& text, size_t width)
{
    CheckedText(path, text, width, width - 1);
}

void LessonFields::String(const char* path, std::string& text, size_t longest)
{
    CheckedText(path, text, 0, longest);
}

void LessonFields::FileName(const char* path, std::string& name)
{
    ProgramName(path, name);
    if (!Failed() && IsWebAddress(folder) && !name.empty() && !IsWebAddress(name))
        error = "A lesson from a web address can't name the local file " + name;
}

void LessonFields::ProgramName(const char* path, std::string& name)
{
    std::string stored = isReading ? "" : RelativeName(folder, name);
    Text(path, stored);
    if (isReading)
        name = WhereProgramIsNow(folder, AbsoluteName(folder, stored));
}

size_t LessonFields::Count(const char* path, size_t count, size_t most)
{
    int32_t number = isReading ? 0 : int32_t(count);
    Int(path, number, { 0, int32_t(most) });
    return Failed() ? 0 : number;
}

bool LessonFields::BeginItem(const char* path, size_t index, size_t count, size_t most)
{
    if (Failed() || !EnterItem(path, index, count))
        return false;
    FailUnless(++depth <= deepest && index < most && ++itemCount <= mostItems);
    if (Failed())
        EndItem();
    return !Failed();
}

void LessonFields::EndItem()
{
    depth--;
    Leave();
}

void LessonFields::Event(YLPE_Event& event)
{
    const char* const outer = subject;
    About("the event type");
    const EventKind* kind = event.kind;
    Kind(kind);
    FailUnless(kind && depth < deepest);
    if (Failed())
        return;
    if (isReading)
        event = MakeEvent(*kind);
    About("the event structure");
    Int("ID", event.id, { 0, highestId });
    Int("SCORE", event.score);
    String("DESCRIPTION", event.description, longestName);
    depth++;
    Within(kind->element, [&] { kind->record.fields(*this, event); });
    depth--;
    About(outer);
}

void LessonFields::Nested(std::optional<YLPE_Event>& event, YLPE_EventKind code)
{
    bool isLinked = event.has_value();
    Flag(nullptr, isLinked, 4);
    if (!BeginItem("EVENT", 0, isLinked, 1))
        return;
    Event(isReading ? event.emplace() : *event);
    FailUnless(event->kind && event->kind->code == code);
    EndItem();
}

void LessonFields::Events(EventList& events, bool isSegment)
{
    About("the events");
    List(nullptr, "EVENT", events, mostEvents, [&](YLPE_Event& listed) {
        const YLPE_Event* const outer = std::exchange(event, &listed);
        eventNumber = &listed - events.data() + 1;
        Event(listed);
        if (!Failed() && listed.kind->code == YLPE_EventKind::help)
            FailUnless(isSegment && &listed == events.data());
        if (!Failed() && isReading && listed.id != 0 && !ids.insert(listed.id).second)
            error = Printed("Two events have the id %d: give one of them another", listed.id) + Place();
        event = outer;
    });
}
