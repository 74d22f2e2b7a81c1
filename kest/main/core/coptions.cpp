#include "kest/main/core/coptions.h"

#include "kest/generic/include/bytesubstitution.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/generic/include/text.h"

#include <algorithm>
#include <openfile.h>
#include <programtext.h>

COptionFile UserCfg("user.cfg");
COptionFile OptionsDat("options.dat");

static int CopyText(std::string_view text, char* buffer, int length)
{
    if (!buffer || length < 1)
        return 1;
    buffer[text.copy(buffer, length - 1)] = 0;
    return 0;
}

int COptions::Get(const char* section, const char* key, char* buffer, int length) const
{
    const std::string* text = Find(section, key);
    return text ? CopyText(*text, buffer, length) : 1;
}

int COptions::GetString(const char* section, const char* key, char* buffer, int length) const
{
    return Get(section, key, buffer, length);
}

template <typename T>
static int Read(
    const COptions& options, const char* section, const char* key, T* value, T (*convert)(std::string_view))
{
    const std::string* text = options.Find(section, key);
    if (!text)
        return 1;
    *value = convert(*text);
    return 0;
}

int COptions::GetString(const char* section, const char* key, std::string* text) const
{
    return Read(
        *this, section, key, text, +[](std::string_view found) { return std::string(found); });
}

int COptions::GetInt(const char* section, const char* key, int* value) const
{
    const std::string* text = Find(section, key);
    return text && text->empty() ? 0 : Read(*this, section, key, value, LeadingNumber<int>);
}

int COptions::GetChar(const char* section, const char* key, char* value) const
{
    return Read(
        *this, section, key, value, +[](std::string_view text) { return char(LeadingNumber<int>(text)); });
}

int COptions::GetDouble(const char* section, const char* key, double* value) const
{
    return Read(*this, section, key, value, DecimalNumber<double>);
}

int COptions::GetFloat(const char* section, const char* key, float* value) const
{
    return Read(
        *this, section, key, value,
        +[](std::string_view text) { return float(DecimalNumber<double>(text)); });
}

int COptions::GetStringDef(
    const char* section, const char* key, char* buffer, int length, const char* missing) const
{
    const std::string* text = Find(section, key);
    return CopyText(text ? text->c_str() : missing, buffer, length);
}

int COptions::GetIntDef(const char* section, const char* key, int* value, int missing) const
{
    *value = missing;
    Read(*this, section, key, value, LeadingNumber<int>);
    return 0;
}

int COptions::GetCharDef(const char* section, const char* key, char* value, char missing) const
{
    *value = missing;
    GetChar(section, key, value);
    return 0;
}

int COptions::GetDoubleDef(const char* section, const char* key, double* value, double missing) const
{
    *value = missing;
    GetDouble(section, key, value);
    return 0;
}

int COptions::GetFloatDef(const char* section, const char* key, float* value, float missing) const
{
    *value = missing;
    GetFloat(section, key, value);
    return 0;
}

int COptionFile::Load(const std::string& folder) { return LoadPath(folder + "\\" + fileName); }

int COptionFile::LoadPath(const std::string& path)
{
    filePath = path;
    std::optional<std::string> stored = ReadWholeFile(path);
    if (!stored)
        return 1;
    Parse(*stored);
    return 0;
}

void COptionFile::Parse(std::string_view stored)
{
    std::string text = UndoByteSubstitution(ProgramText(stored));
    for (std::string_view rest = text; !rest.empty();)
        ParseLine(TakeLine(rest));
}

void COptionFile::ParseLine(std::string_view line)
{
    line = WithoutBlanks(line.substr(0, line.find_first_of(";#")));
    size_t close = line.find(']');
    if (line.starts_with('[') && close != line.npos) {
        sections.push_back({ std::string(WithoutBlanks(line.substr(1, close - 1))), {} });
        return;
    }
    // "key==value=more" has the value "value": several '=' separate like one, and the next ends the value.
    size_t keyStart = line.find_first_not_of('=');
    size_t keyEnd = line.find('=', keyStart);
    size_t valueStart = line.find_first_not_of('=', keyEnd);
    if (sections.empty() || keyEnd == line.npos)
        return;
    std::string_view key = WithoutBlanks(line.substr(keyStart, keyEnd - keyStart));
    if (valueStart == line.npos) {
        sections.back().emptyKeys.emplace_back(key);
        return;
    }
    std::string_view value = WithoutBlanks(line.substr(valueStart, line.find('=', valueStart) - valueStart));
    if (!key.empty() && !value.empty())
        sections.back().entries.push_back({ std::string(key), std::string(value) });
}

template <typename List, typename Name>
static auto FindNamed(List& list, Name name, const char* wanted) -> decltype(list.data())
{
    auto found = std::ranges::find_if(
        list, [&](const auto& entry) { return SameIgnoringCase(entry.*name, wanted); });
    return found == list.end() ? nullptr : &*found;
}

const std::string* COptionFile::Find(const char* section, const char* key) const
{
    if (!section || !key)
        return nullptr;
    const OptionSection* found = FindNamed(sections, &OptionSection::name, section);
    const OptionEntry* entry = found ? FindNamed(found->entries, &OptionEntry::key, key) : nullptr;
    return entry ? &entry->value : nullptr;
}

bool COptionFile::IsLeftEmpty(const char* section, const char* key) const
{
    const OptionSection* found = FindNamed(sections, &OptionSection::name, section);
    auto isSame = [key](const std::string& other) { return SameIgnoringCase(other, key); };
    const std::string* value = Find(section, key);
    return value ? value->empty() : found && std::ranges::any_of(found->emptyKeys, isSame);
}

int COptionFile::Set(const char* section, const char* key, const char* value)
{
    if (!section || !key || !value)
        return 1;
    OptionSection* found = FindNamed(sections, &OptionSection::name, section);
    if (!found)
        found = &sections.emplace_back(OptionSection { section, {} });
    if (OptionEntry* entry = FindNamed(found->entries, &OptionEntry::key, key))
        entry->value = value;
    else
        found->entries.push_back({ key, value });
    return 0;
}

void ReadDoubles(const COptions& options, std::initializer_list<DoubleOption> wanted)
{
    for (const DoubleOption& option : wanted)
        options.GetDouble(option.section, option.key, &option.value);
}

int GetOptionPath(const COptions& options, const std::string& folder, const char* section, const char* key,
    std::string* path)
{
    if (options.GetString(section, key, path))
        return 1;
    if (path->starts_with('.'))
        *path = folder + "\\" + *path;
    return 0;
}

int GetOptionPathList(const COptions& options, const std::string& folder, const char* section,
    const char* key, std::string* list)
{
    int missing = options.GetString(section, key, list);
    std::string completed;
    for (size_t start = 0; start < list->size();) {
        size_t end = std::min(list->find(',', start), list->size());
        std::string item = list->substr(start, end - start);
        if (!item.empty())
            completed += (completed.empty() ? "" : ",") + (item[0] == '.' ? folder + "\\" + item : item);
        start = end + 1;
    }
    *list = completed;
    return missing;
}

static bool Holds(const std::string& folder, const char* file)
{
    return OpenFilePath(folder + "\\" + file, "rb") != nullptr;
}

static std::string WithoutLastSeparators(const std::string& path)
{
    return path.substr(0, path.find_last_not_of("\\/") + 1);
}

static bool IsSamePath(std::string one, std::string other)
{
    std::ranges::replace(one, '/', '\\');
    std::ranges::replace(other, '/', '\\');
    return SameIgnoringCase(one, other);
}

int FindOptionFile(const COptionFile& options, const std::string& base, const char* section, const char* key,
    const char* file, std::string* folder)
{
    std::string list;
    options.GetString(section, key, &list);
    if (list.empty() || list == ".") {
        const std::string top = WithoutLastSeparators(base);
        std::string above = options.GetFilePath();
        for (size_t end; (end = above.find_last_of("\\/")) != above.npos;) {
            above = WithoutLastSeparators(above.erase(end));
            if (IsSamePath(above, top))
                return 1;
            if (Holds(above, file))
                return *folder = above, 0;
        }
        return 1;
    }
    for (size_t start = 0, end; start < list.size(); start = end + 1) {
        end = std::min(list.find_first_of(";,", start), list.size());
        const std::string item = (list[0] == '.' ? base + "\\" : "") + list.substr(start, end - start);
        if (end > start && Holds(item, file))
            return *folder = item, 0;
    }
    return 1;
}
