#include "platform/user/template.h"

#include <cstring>
#include <winbase.h>

#include "platform/base/codepage.h"

namespace Layer {

// Reads little by little and remembers when something was missing.
class TemplateReader {
public:
    explicit TemplateReader(std::span<const BYTE> bytes)
        : bytes(bytes)
    {
    }

    template <typename Type> Type Read()
    {
        Type value = {};
        if (bytes.size() - at < sizeof value) {
            isWhole = false;
            at = bytes.size();
            return value;
        }
        memcpy(&value, &bytes[at], sizeof value);
        at += sizeof value;
        return value;
    }

    std::string ReadText()
    {
        std::string text;
        while (isWhole) {
            const char16_t character = Read<char16_t>();
            if (!character)
                break;
            text += FromUnicode(character);
        }
        return text;
    }

    // A number follows a mark, anything else is a text.
    NameOrNumber ReadName()
    {
        constexpr WORD mark = 0xFFFF;
        const size_t start = at;
        if (Read<WORD>() == mark)
            return { {}, Read<WORD>() };
        at = start;
        return { ReadText() };
    }

    std::vector<BYTE> ReadBytes(size_t count)
    {
        if (bytes.size() - at < count) {
            isWhole = false;
            count = bytes.size() - at;
        }
        const auto part = bytes.subspan(at, count);
        at += count;
        return { part.begin(), part.end() };
    }

    void Align()
    {
        at = (at + 3) & ~size_t { 3 };
        if (at > bytes.size()) {
            at = bytes.size();
            isWhole = false;
        }
    }

    bool isWhole = true;

private:
    std::span<const BYTE> bytes;
    size_t at = 0;
};

static RECT ReadPlace(TemplateReader& reader)
{
    const int x = reader.Read<SHORT>(), y = reader.Read<SHORT>();
    const int width = reader.Read<SHORT>(), height = reader.Read<SHORT>();
    return { x, y, x + width, y + height };
}

static NameOrNumber ReadControlClass(TemplateReader& reader)
{
    constexpr const char* classes[] = { "Button", "Edit", "Static", "ListBox", "ScrollBar", "ComboBox" };
    constexpr WORD first = 0x80; // the classes' numbers in templates, in this order: as in tools/rescomp
    NameOrNumber name = reader.ReadName();
    if (name.number >= first && name.number < first + std::size(classes))
        return { classes[name.number - first] };
    return name;
}

static DialogItem ReadItem(TemplateReader& reader)
{
    reader.Align();
    DialogItem item = { reader.Read<DWORD>(), reader.Read<DWORD>() };
    item.place = ReadPlace(reader);
    item.id = reader.Read<WORD>();
    item.windowClass = ReadControlClass(reader);
    item.title = reader.ReadName();
    item.data = reader.ReadBytes(reader.Read<WORD>());
    return item;
}

bool ReadTemplate(std::span<const BYTE> bytes, DialogTemplate* dialog)
{
    constexpr WORD extendedMark = 0xFFFF;
    TemplateReader reader(bytes);
    dialog->style = reader.Read<DWORD>();
    dialog->exStyle = reader.Read<DWORD>();
    const int count = reader.Read<WORD>();
    dialog->place = ReadPlace(reader);
    dialog->menu = reader.ReadName();
    dialog->windowClass = reader.ReadName();
    dialog->title = reader.ReadText();
    if (dialog->style & DS_SETFONT) {
        dialog->pointSize = reader.Read<WORD>();
        dialog->face = reader.ReadText();
    }
    for (int i = 0; i < count && reader.isWhole; i++)
        dialog->items.push_back(ReadItem(reader));
    if (reader.isWhole && HIWORD(dialog->style) != extendedMark)
        return true;
    SetLastError(ERROR_INVALID_PARAMETER);
    return false;
}

}
