// The XML form, read and written through vxmldll.dll.
#include "kest/components/dynamiclibrary.h"
#include "kest/generic/include/text.h"
#include "kest/lessons/files/forms.h"
#include "kest/lessons/model/paths.h"
#include "outside/vxmldll/vxmldll.h"

#include <charconv>
#include <cstring>
#include <openfile.h>

namespace {

// An empty document, with the library that works on it.
struct Xml : DynamicLibrary {
    ~Xml()
    {
        if (document)
            Free(document);
    }

#define OPERATION(name) const Imported<decltype(Vxml##name)> name { *this, "Vxml" #name }
    OPERATION(Create);
    OPERATION(Free);
    OPERATION(Parse);
    OPERATION(Write);
    OPERATION(Top);
    OPERATION(FirstChild);
    OPERATION(NextSibling);
    OPERATION(Name);
    OPERATION(Line);
    OPERATION(HasMore);
    OPERATION(GetAttribute);
    OPERATION(GetText);
    OPERATION(AddChild);
    OPERATION(SetAttribute);
    OPERATION(SetText);
#undef OPERATION

    const bool isBound = Load(ProgramFile("vxmldll.dll").c_str()) && HasAllImports();
    VxmlDocument* const document = isBound ? Create() : nullptr;
};

constexpr const char* noLibrary = "XML lessons need the file vxmldll.dll";

bool IsElementText(std::string_view name)
{
    return name == "DESCRIPTION" || name == "QUESTION" || name == "ATTEMPT.TEXT";
}

class XlpFields : public LessonFields {
protected:
    struct Level {
        VxmlElement* element;
        VxmlElement* lastChild = nullptr; // that has been dealt with: the next one follows it
    };

    // An attribute or a child of an element.
    struct Spot {
        VxmlElement* element;
        const char* name;
    };

    XlpFields(const Xml& xml, bool isReading, const std::string& folder)
        : LessonFields(xlp, isReading, folder)
        , xml(xml)
        , levels { { xml.Top(xml.document) } }
    {
    }

    // Writing makes what isn't there yet.
    VxmlElement* Child(VxmlElement* parent, const char* name) const
    {
        VxmlElement* child = xml.FirstChild(parent, name);
        return child || isReading ? child : xml.AddChild(parent, name);
    }

    Spot Follow(const char* path) const
    {
        VxmlElement* element = levels.back().element;
        while (const char* end = strchr(path, '/')) {
            char name[64];
            SetText(name, { path, end });
            element = Child(element, name);
            path = end + 1;
        }
        return { element, path };
    }

    bool Push(VxmlElement* element)
    {
        if (element)
            levels.push_back({ element });
        return element;
    }

    bool Enter(const char* path) override
    {
        if (!path)
            return false;
        const auto [parent, name] = Follow(path);
        return Push(*name ? Child(parent, name) : parent);
    }

    void Leave() override
    {
        VxmlElement* left = levels.back().element;
        levels.pop_back();
        levels.back().lastChild = left;
    }

    const Xml& xml;
    std::vector<Level> levels;
};

class XlpReader : public XlpFields {
public:
    XlpReader(const Xml& xml, const std::string& folder)
        : XlpFields(xml, true, folder)
    {
    }

private:
    template <typename Value> void Parse(const char* path, Value& value)
    {
        const auto [element, name] = Follow(path);
        const char* stored = xml.GetAttribute(element, name);
        if (!stored)
            return;
        const std::string_view text = WithoutBlanks(stored);
        const auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), value);
        FailUnless(failure == std::errc() && end == text.data() + text.size());
    }

    int Line() const override { return xml.Line(xml.document, levels.back().element); }

    void Number(const char* path, int32_t& value, size_t) override { Parse(path, value); }
    void RealNumber(const char* path, double& value) override { Parse(path, value); }

    void Characters(const char* path, std::string& text, size_t) override
    {
        const auto [element, name] = Follow(path);
        VxmlElement* const child = IsElementText(name) ? xml.FirstChild(element, name) : nullptr;
        if (!child) { // in older files an attempt's text is an attribute
            if (const char* stored = xml.GetAttribute(element, name))
                text = stored;
        } else {
            text.clear();
            for (const char character : std::string_view(xml.GetText(child))) {
                if (character == '\n' && !text.ends_with('\r'))
                    text += '\r';
                text += character;
            }
        }
    }

    void Kind(const EventKind*& kind) override
    {
        VxmlElement* child = xml.FirstChild(levels.back().element, nullptr);
        for (kind = nullptr; child && !kind; child = xml.NextSibling(child, nullptr)) {
            const std::string_view name = xml.Name(child);
            const auto found = std::ranges::find(EventKinds(), name, &EventKind::element);
            kind = found == EventKinds().end() ? nullptr : *found;
        }
    }

    bool EnterItem(const char* path, size_t index, size_t) override
    {
        const auto [parent, name] = Follow(path);
        return Push(
            index == 0 ? xml.FirstChild(parent, name) : xml.NextSibling(levels.back().lastChild, name));
    }
};

class XlpWriter : public XlpFields {
public:
    XlpWriter(const Xml& xml, const std::string& folder)
        : XlpFields(xml, false, folder)
    {
    }

private:
    template <typename Value> void Store(const char* path, Value value)
    {
        char text[32] = "";
        std::to_chars(text, text + sizeof text - 1, value);
        const auto [element, name] = Follow(path);
        xml.SetAttribute(element, name, text);
    }

    void Number(const char* path, int32_t& value, size_t) override { Store(path, value); }
    void RealNumber(const char* path, double& value) override { Store(path, value); }

    void Characters(const char* path, std::string& text, size_t) override
    {
        const auto [element, name] = Follow(path);
        if (!IsElementText(name)) {
            xml.SetAttribute(element, name, text.c_str());
        } else if (!text.empty()) {
            std::string plain = text;
            std::erase(plain, '\r');
            xml.SetText(Child(element, name), plain.c_str());
        }
    }

    void Kind(const EventKind*&) override { } // the element's name says it

    bool EnterItem(const char* path, size_t index, size_t count) override
    {
        if (index >= count)
            return false;
        const auto [parent, name] = Follow(path);
        return Push(xml.AddChild(parent, name));
    }
};

}

// A tag or an attribute of a few bytes takes twenty times as much memory.
static bool HasTooManyParts(std::string_view file)
{
    constexpr size_t most = 7'500'000;
    size_t count = std::ranges::count(file, '<');
    for (size_t at = 0; (at = file.find('=', at)) != file.npos; at++)
        count += std::string_view("\"' \t\r\n").find(file[std::min(at + 1, file.size() - 1)]) != file.npos;
    return count > most;
}

std::string ReadXlp(std::string_view file, const std::string& folder, YLPE_Lesson& lesson)
{
    const Xml xml;
    if (!xml.isBound)
        return noLibrary;
    if (HasTooManyParts(file))
        return "The lesson is too large";
    if (const char* error = xml.Parse(xml.document, file.data(), file.size()))
        return error;
    if (!xml.FirstChild(xml.Top(xml.document), "LESSON"))
        return "It is no lesson file";
    XlpReader reader(xml, folder);
    reader.Within("LESSON", [&] { ListFields(reader, lesson); });
    return reader.error;
}

std::string WriteXlp(std::string& file, const std::string& folder, YLPE_Lesson& lesson)
{
    const Xml xml;
    if (!xml.isBound)
        return noLibrary;
    XlpWriter writer(xml, folder);
    writer.Within("LESSON", [&] { ListFields(writer, lesson); });
    file = xml.Write(xml.document);
    return writer.error.empty() && HasTooManyParts(file) ? "The lesson is too large" : writer.error;
}

bool HasMoreThanLesson(const std::string& file)
{
    const std::optional<std::string> before = ReadWholeFile(file);
    const Xml old, saved;
    YLPE_Lesson lesson;
    std::string after;
    return before && saved.isBound && ReadXlp(*before, FolderOf(file), lesson).empty()
        && WriteXlp(after, FolderOf(file), lesson).empty()
        && !old.Parse(old.document, before->data(), before->size())
        && !saved.Parse(saved.document, after.data(), after.size())
        && old.HasMore(old.document, saved.document);
}
