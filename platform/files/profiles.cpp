// Profile (.ini) files: keys and values in sections, found in any letter case.
#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <mutex>
#include <openfile.h>
#include <programtext.h>
#include <vector>
#include <windows.h>

#include "platform/base/codepage.h"
#include "platform/base/givetext.h"
#include "platform/files/failure.h"
#include "platform/print/job.h"

using namespace Layer;

using Lines = std::vector<std::string>;

UINT GetWindowsDirectoryA(LPSTR buffer, UINT size) { return GiveText("C:\\Windows", buffer, size); }

// A file that is named without a folder lies in the system's.
static std::string ProfilePath(const std::string& file)
{
    return file.find_first_of("\\/:") == std::string::npos ? "C:\\Windows\\" + file : file;
}

static Lines SplitLines(const std::string& content)
{
    Lines lines;
    for (size_t start = 0; start < content.size();) {
        size_t end = std::min(content.find('\n', start), content.size());
        lines.push_back(content.substr(start, end - start));
        start = end + 1;
    }
    return lines;
}

static std::string Trimmed(const std::string& text)
{
    size_t start = text.find_first_not_of(" \t\r");
    if (start == std::string::npos)
        return "";
    return text.substr(start, text.find_last_not_of(" \t\r") + 1 - start);
}

static std::string WithoutQuotes(const std::string& value)
{
    bool quoted = value.size() > 1 && strchr("\"'", value.front()) && value.front() == value.back();
    return quoted ? value.substr(1, value.size() - 2) : value;
}

static bool IsHeader(const std::string& line) { return Trimmed(line).starts_with('['); }

static bool IsHeaderOf(const std::string& line, const std::string& section)
{
    std::string header = Trimmed(line);
    return header.starts_with('[') && SameText(Trimmed(header.substr(1, header.find(']') - 1)), section);
}

static bool HasKey(const std::string& line, const std::string& key)
{
    size_t equals = line.find('=');
    return equals != std::string::npos && SameText(Trimmed(line.substr(0, equals)), key);
}

// The lines below a section's header, up to the next one.
struct Section {
    Lines::iterator header, end;
};

static Section FindSection(Lines& lines, const std::string& name)
{
    auto header
        = std::ranges::find_if(lines, [&](const std::string& line) { return IsHeaderOf(line, name); });
    if (header == lines.end())
        return { header, header };
    return { header, std::find_if(header + 1, lines.end(), IsHeader) };
}

static Lines::iterator FindKey(const Section& section, const std::string& key)
{
    return std::find_if(
        section.header, section.end, [&](const std::string& line) { return HasKey(line, key); });
}

static std::string ReadValue(LPCSTR section, LPCSTR key, LPCSTR fallback, LPCSTR file)
{
    std::string value = fallback ? fallback : "";
    if (!section || !key || !file)
        return value;
    Lines lines = SplitLines(ProgramText(ReadWholeFile(ProfilePath(file)).value_or("")));
    Section found = FindSection(lines, section);
    auto line = FindKey(found, key);
    return line == found.end ? value : WithoutQuotes(Trimmed(line->substr(line->find('=') + 1)));
}

DWORD GetPrivateProfileStringA(
    LPCSTR section, LPCSTR key, LPCSTR fallback, LPSTR buffer, DWORD size, LPCSTR file)
{
    if (!buffer || !size)
        return 0;
    return GiveText(ReadValue(section, key, fallback, file).substr(0, size - 1), buffer, size);
}

UINT GetPrivateProfileIntA(LPCSTR section, LPCSTR key, INT fallback, LPCSTR file)
{
    std::string value = ReadValue(section, key, std::to_string(fallback).c_str(), file);
    bool isHexadecimal = value.starts_with("0x") || value.starts_with("0X");
    return UINT(strtoll(value.c_str(), nullptr, isHexadecimal ? 16 : 10));
}

// "Device" of the section "windows" names the machine's printer: its device, driver (printer.drv) and port.
DWORD GetProfileStringA(LPCSTR section, LPCSTR key, LPCSTR fallback, LPSTR buffer, DWORD size)
{
    const bool isPrinter = section && key && SameText(section, "windows") && SameText(key, "Device");
    if (isPrinter && HasPrinter())
        fallback = "Printer,printer,lp";
    return GetPrivateProfileStringA(section, key, fallback, buffer, size, "win.ini");
}

static void SetValue(Lines& lines, const std::string& name, const std::string& key, LPCSTR value)
{
    Section section = FindSection(lines, name);
    auto line = FindKey(section, key);
    if (!value) {
        if (line != section.end)
            lines.erase(line);
        return;
    }
    std::string text = key + "=" + value;
    if (line != section.end) {
        *line = text;
        return;
    }
    if (section.header == lines.end()) {
        lines.insert(lines.end(), { "[" + name + "]", text });
        return;
    }
    while (Trimmed(section.end[-1]).empty())
        section.end--;
    lines.insert(section.end, text);
}

// Without a value the key goes, without a key the whole section.
BOOL WritePrivateProfileStringA(LPCSTR section, LPCSTR key, LPCSTR value, LPCSTR file)
{
    auto breaksLine = [](LPCSTR text) { return text && strpbrk(text, "\r\n"); };
    if (!section || !file || breaksLine(section) || breaksLine(key) || breaksLine(value))
        return FailedWith(ERROR_INVALID_PARAMETER);
    static std::mutex oneWriter;
    std::lock_guard hold(oneWriter);
    std::string path = ProfilePath(file);
    std::optional<std::string> old = ReadWholeFile(path);
    if (!old && GetFileAttributesA(path.c_str()) != INVALID_FILE_ATTRIBUTES) // there, but not readable
        return FailedWith(ERROR_ACCESS_DENIED);
    // A file keeps its encoding, but UTF-16 becomes UTF-8.
    const bool isUtf8 = old && ProgramText(*old) != *old;
    constexpr std::string_view mark = "\xEF\xBB\xBF";
    const bool isMarked = old && old->starts_with(mark);
    Lines lines = SplitLines(isUtf8 ? Utf8Text(*old) : old.value_or(""));
    auto stored = [&](LPCSTR text) { return isUtf8 ? ToUtf8(text) : std::string(text); };
    if (key) {
        SetValue(lines, stored(section), stored(key), value ? stored(value).c_str() : nullptr);
    } else {
        Section found = FindSection(lines, stored(section));
        lines.erase(found.header, found.end);
    }
    std::string content(isMarked ? mark : "");
    for (const std::string& line : lines)
        content += line + "\n";
    return ReplaceWholeFile(path, content) ? TRUE : FailedWith(ERROR_ACCESS_DENIED);
}
