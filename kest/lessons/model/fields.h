// The fields of a record, named once for reading and writing both kinds of lesson files.
#pragma once

#include "kest/lessons/model/kind.h"

#include <array>
#include <optional>
#include <set>

struct Limits {
    int32_t lowest = INT32_MIN, highest = INT32_MAX;
};

constexpr uint8_t lessonVersion = 133; // of .lpn files: older programs refuse a higher one

// Fields come in the order of their .lpn bytes; a path says where .xlp has them, null that it hasn't:
//     fields.About("the Bitmap event structure");
//     fields.FileName("FILENAME", bitmap.fileName);
//     fields.Rect("", bitmap.rect);
//     fields.Unused(4);
// The last word of a path is an attribute, but DESCRIPTION, QUESTION and ATTEMPT.TEXT are elements with a
// text. What an .xlp file leaves out stays as it is. Limits hold for writing too; after the first failure
// nothing more happens. By a path's last word RenameParameters tells whether the field refers to parameters.
class LessonFields {
public:
    enum Form { lpn, xlp };

    LessonFields(Form form, bool isReading, std::string folder)
        : form(form)
        , isReading(isReading)
        , folder(std::move(folder))
    {
    }
    virtual ~LessonFields() = default;

    // How "Error reading " or "Error writing " goes on for the fields that follow.
    void About(const char* what) { subject = what; }
    void Fail(); // says where, from the first segment on
    void FailUnless(bool isSound);
    bool Failed() const { return !error.empty(); }

    void Int(const char* path, int32_t& value, Limits limits = {}, size_t width = 4);
    void Byte(const char* path, int32_t& value, Limits limits = { 0, 255 }) { Int(path, value, limits, 1); }
    void Flag(const char* path, bool& value, size_t width = 1);
    // For mere appearance: a value beyond the limits becomes the lowest one, and the lesson is still read.
    void Look(const char* path, int32_t& value, Limits limits); // of one byte
    void Real(const char* path, double& value); // 8 bytes
    void Color(const char* path, COLORREF& color); // an element with RED, GREEN and BLUE
    void Unused(size_t width); // skipped, and written as zeros: handles, pointers, reserves

    // These grow and shrink with the lesson's scale.
    void X(const char* path, int32_t& value);
    void Y(const char* path, int32_t& value);
    void Point(const char* path, POINT& point); // an element with X and Y
    void Rect(const char* path, LessonRect& rect); // LOCATION and SIZE in this element; "" is the present one
    void Font(const char* path, LOGFONTA& font);

    void Text(const char* path, std::string& text, size_t width = 255); // filled with zeros, at least one
    void String(const char* path, std::string& text, size_t longest); // its length, then its characters
    void FileName(const char* path, std::string& name); // 255 bytes, relative to the lesson's folder
    virtual void ProgramName(
        const char* path, std::string& name); // likewise, but a lesson from the web may name a local one

    template <typename Body> void Within(const char* path, const Body& body)
    {
        if (Failed() || !Enter(path))
            return;
        body();
        Leave();
    }

    // A count of 4 bytes, then the items, each an element with the path.
    template <typename Item, typename Body>
    void List(
        const char* countPath, const char* path, std::vector<Item>& items, size_t most, const Body& body)
    {
        Items(path, items, Count(countPath, items.size(), most), most, body);
    }
    // The same in two steps. An .xlp file has the items that stand in it, whatever its count says.
    size_t Count(const char* path, size_t count, size_t most);
    template <typename Item, typename Body>
    void Items(const char* path, std::vector<Item>& items, size_t count, size_t most, const Body& body)
    {
        if (isReading && form == lpn)
            items.clear();
        for (size_t index = 0; BeginItem(path, index, count, most); index++) {
            if (isReading && index == 0)
                items.clear();
            body(isReading ? items.emplace_back() : items[index]);
            EndItem();
        }
    }
    template <typename Item, size_t count, typename Body>
    void Array(const char* path, std::array<Item, count>& items, const Body& body)
    {
        for (size_t index = 0; BeginItem(path, index, count, count); index++) {
            body(items[index]);
            EndItem();
        }
    }

    // An event that is part of the record: an element EVENT, or in .lpn a flag of 4 bytes and then the event.
    void Nested(std::optional<YLPE_Event>& event, YLPE_EventKind code);
    void Events(EventList& events, bool isSegment); // a help may stand only at the head of a segment

    // For kinds whose .lpn bytes have a structure of their own, such as offsets that are filled in later.
    virtual void Event(YLPE_Event& event); // without the flag or the element around it
    virtual size_t Position() const { return 0; }
    virtual void Patch(size_t /* position */, int32_t /* value */) { } // of 4 bytes that were written
    virtual void Bytes(std::string& /* bytes */, size_t /* count */) { }

    const Form form;
    const bool isReading;
    const std::string folder; // of the lesson file
    uint8_t version = lessonVersion;
    float scaleX = 1, scaleY = 1; // for what is being read
    std::string error;
    const YLPE_Segment* segment = nullptr; // that the fields belong to

protected:
    virtual void Number(const char* path, int32_t& value, size_t width) = 0;
    virtual void RealNumber(const char* path, double& value) = 0;
    virtual void Characters(const char* path, std::string& text, size_t width) = 0; // 0: length-prefixed
    virtual void Skip(size_t /* width */) { }
    virtual int Line() const { return 0; } // in a file that has lines
    virtual void Kind(const EventKind*& kind) = 0; // null when the file names none that is known

    // XML elements; false where the file has none of that name.
    virtual bool Enter(const char* /* path */) { return true; }
    virtual bool EnterItem(const char* /* path */, size_t index, size_t count) { return index < count; }
    virtual void Leave() { }

private:
    bool Has(const char* path) const { return !Failed() && (path || form == lpn); }
    void Scaled(const char* path, int32_t& value, float scale, Limits limits);
    void CheckedText(const char* path, std::string& text, size_t width, size_t longest);
    bool BeginItem(const char* path, size_t index, size_t count, size_t most);
    void EndItem();
    std::string Place() const;

    const YLPE_Event* event = nullptr; // that is being read or written, for messages
    size_t eventNumber = 0; // in its list, from 1
    std::set<int32_t> ids;
    const char* subject = "the lesson";
    int depth = 0; // of lists in lists
    size_t itemCount = 0; // of all lists
};
