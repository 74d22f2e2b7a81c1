#include "kest/lessons/model/paths.h"

#include "kest/components/print.h"
#include "kest/generic/include/text.h"
#include "kest/lessons/model/lesson.h"
#include "kest/main/core/simsettings.h"

#include <charconv>
#include <cstring>

constexpr const char* separators = "\\/";

// The position behind "scheme://", however that is spelled; 0 for a name that begins otherwise.
static size_t BehindScheme(std::string_view name, std::string_view scheme)
{
    const size_t size = scheme.size();
    const bool hasIt = name.size() >= size + 3 && SameIgnoringCase(name.substr(0, size), scheme)
        && name[size] == ':' && name.substr(size + 1, 2).find_first_not_of(separators) == name.npos;
    return hasIt ? size + 3 : 0;
}

static size_t HostStart(std::string_view name)
{
    return std::max(BehindScheme(name, "http"), BehindScheme(name, "https"));
}

bool IsWebAddress(const std::string& name) { return HostStart(name) != 0; }

// A password may hold any character, also one that no address allows there.
std::string WithoutPasswords(std::string text)
{
    for (size_t start = 0; start < text.size(); start++) {
        const size_t length = HostStart(std::string_view(text).substr(start));
        if (length == 0)
            continue;
        const size_t colon = text.find_first_of(":/\\\n", start + length);
        if (colon == text.npos || text[colon] != ':')
            continue;
        if (text.find_first_not_of("0123456789", colon + 1) == text.find_first_of(separators, colon))
            continue; // a port
        const size_t end = text.rfind('@', text.find('\n', colon));
        if (end != text.npos && end > colon)
            text.erase(colon, end - colon);
    }
    return WithoutSession(std::move(text));
}

std::string WithoutSession(std::string text)
{
    constexpr std::string_view key = "aicc_sid=";
    for (size_t at = 0; (at = LowerCase(text).find(key, at)) != text.npos;) {
        at += key.size();
        text.erase(at, std::min(text.find_first_of("&#; \"\r\n", at), text.size()) - at);
    }
    return text;
}

std::string WithoutUser(std::string address)
{
    const size_t host = HostStart(address);
    const size_t end = address.rfind('@', address.find_first_of("\\/?#", host));
    return host == 0 || end == address.npos ? address : address.erase(host, end + 1 - host);
}

std::string FolderOf(const std::string& path)
{
    if (const size_t host = HostStart(path)) {
        const std::string address = path.substr(0, path.find('?'));
        const size_t last = address.find_last_of(separators);
        return last < host ? address : address.substr(0, last);
    }
    const size_t last = path.find_last_of(separators);
    return last == path.npos ? "" : path.substr(0, last);
}

std::string NameOf(const std::string& path) { return path.substr(path.find_last_of(separators) + 1); }

bool HasExtension(const std::string& path, const char* extension)
{
    return LowerCase(path).ends_with(extension);
}

std::string ProgramFile(const char* name) { return SimSettings.PATH_EXE + '\\' + name; }

std::string LessonFolder()
{
    return SimSettings.PATH_LPN.empty() ? ProgramFile("lpn") : SimSettings.PATH_LPN;
}

std::string WorkingCopyFile() { return SimSettings.PATH_TMP + "\\" + workingCopyName; }

static bool IsAbsolute(const std::string& path)
{
    return path.find_first_of(separators) == 0 || (path.size() > 1 && path[1] == ':');
}

static std::string FullName(const std::string& path)
{
    char full[4 * MAX_PATH];
    const DWORD length = GetFullPathNameA(path.c_str(), sizeof full, full, nullptr);
    return length > 0 && length < sizeof full ? full : path;
}

bool Exists(const std::string& path) { return GetFileAttributesA(path.c_str()) != INVALID_FILE_ATTRIBUTES; }

bool IsSameFile(const std::string& one, const std::string& other)
{
    if (IsWebAddress(one) || IsWebAddress(other))
        return one == other;
    return SameIgnoringCase(FullName(one), FullName(other));
}

// Appends a file's name: characters that mean something in an address are escaped, ".." stops at the host.
static std::string AddressIn(std::string address, std::string_view name)
{
    while (!name.empty()) {
        const std::string_view step = name.substr(0, name.find_first_of(separators));
        name.remove_prefix(std::min(step.size() + 1, name.size()));
        if (step == "..") {
            address = FolderOf(address);
        } else if (!step.empty() && step != ".") {
            address += '/';
            for (const char sign : step)
                address += strchr("%?#@", sign) ? Printed("%%%02X", sign) : std::string(1, sign);
        }
    }
    return address;
}

// What follows "file://": "/home/a%20b", "localhost/home/a", "/C:/a" or "C:\a".
static std::string LocalPathOf(std::string_view rest)
{
    if (rest.starts_with("localhost/"))
        rest.remove_prefix(rest.find('/'));
    if (rest.size() > 2 && rest[0] == '/' && rest[2] == ':')
        rest.remove_prefix(1);
    std::string path;
    while (!rest.empty()) {
        uint8_t sign = 0;
        const bool isSpelled = rest.size() >= 3 && rest[0] == '%'
            && std::from_chars(rest.data() + 1, rest.data() + 3, sign, 16).ptr == rest.data() + 3
            && sign != 0;
        path += isSpelled ? char(sign) : rest[0];
        rest.remove_prefix(isSpelled ? 3 : 1);
    }
    return path;
}

std::string AbsoluteName(const std::string& folder, const std::string& name)
{
    if (name.empty())
        return "";
    if (IsWebAddress(name))
        return name;
    if (const size_t rest = BehindScheme(name, "file"))
        return FullName(LocalPathOf(std::string_view(name).substr(rest)));
    if (IsWebAddress(folder) && !IsAbsolute(name))
        return AddressIn(folder, name);
    return FullName(IsAbsolute(name) || folder.empty() ? name : folder + '\\' + name);
}

std::string RelativeName(const std::string& folder, const std::string& name)
{
    if (!IsAbsolute(name))
        return name;
    const std::string full = FullName(name);
    std::string shared = FullName(folder), upwards;
    if (shared.ends_with('\\'))
        shared.pop_back();
    while (!SameIgnoringCase(full.substr(0, shared.size() + 1), shared + '\\')) {
        if (shared.find('\\') == shared.npos)
            return name; // on another drive
        shared = FolderOf(shared);
        upwards += "..\\";
    }
    const std::string relative = upwards + full.substr(shared.size() + 1);
    return relative.size() <= longestName ? relative : name;
}

static bool IsBelow(const std::string& folder, const std::string& name)
{
    const std::string relative = RelativeName(folder, name);
    return !IsAbsolute(relative) && !relative.starts_with("..");
}

// The last two folders of the path are the same in any copy of the program.
static std::string EndOfLessonFolder(const std::string& folder)
{
    const size_t last = folder.find_last_of(separators);
    const size_t before
        = last == folder.npos || last == 0 ? folder.npos : folder.find_last_of(separators, last - 1);
    return before == folder.npos ? "" : LowerCase(folder.substr(before)) + '\\';
}

std::string WhereProgramIsNow(const std::string& lessonsFolder, const std::string& name)
{
    const std::string folder = FullName(LessonFolder()), end = EndOfLessonFolder(folder);
    const size_t found = end.empty() ? name.npos : LowerCase(name).rfind(end);
    if (found == name.npos || IsWebAddress(name) || Exists(name) || IsBelow(lessonsFolder, name))
        return name;
    const std::string moved = folder + name.substr(found + end.size() - 1);
    return Exists(moved) ? moved : name;
}

std::string FindNamed(const std::string& folder, const std::string& name)
{
    const std::string named = AbsoluteName(folder, name);
    if (named.empty() || IsWebAddress(folder) || IsWebAddress(named) || Exists(named))
        return named;
    const std::string relative = RelativeName(folder, named);
    if (!relative.starts_with(".."))
        return named;
    for (size_t at = relative.find_first_of(separators); at != relative.npos;
         at = relative.find_first_of(separators, at + 1)) {
        const std::string below = AbsoluteName(folder, relative.substr(at + 1));
        if (relative[at + 1] != '.' && Exists(below))
            return below;
    }
    return named;
}

std::string OtherForm(const std::string& lesson)
{
    const std::string stem = lesson.substr(0, lesson.size() - std::min<size_t>(lesson.size(), 3));
    return HasExtension(lesson, ".lpn") ? stem + "xlp" : HasExtension(lesson, ".xlp") ? stem + "lpn" : "";
}

std::string FormThatExists(const std::string& lesson)
{
    const std::string other = OtherForm(lesson);
    return IsWebAddress(lesson) || other.empty() || Exists(lesson) || !Exists(other) ? lesson : other;
}
