#include "kest/main/windows/vare/files/paths.h"

#include "kest/main/windows/vare/bitmaps/cache.h"

#include <algorithm>

std::string IBISbaseName(std::string_view path)
{
    std::string_view file = path.substr(path.rfind('\\') + 1);
    size_t dot = file.rfind('.');
    return dot == file.npos ? "" : std::string(file.substr(0, dot));
}

static std::string FullPath(const std::string& path)
{
    std::string full = IBISnormalizePath(path);
    if (full.ends_with('\\'))
        full.pop_back();
    return full;
}

std::string IBISresolvePath(const std::string& folder, std::string_view relative)
{
    constexpr std::string_view up = "\\..";
    std::string base = FullPath(folder), rest = "\\" + std::string(relative);
    if (relative.starts_with('\\') || relative.starts_with(':'))
        return rest;
    while (rest == up || (rest.starts_with(up) && rest[up.size()] == '\\')) {
        base.resize(std::min(base.rfind('\\'), base.size()));
        rest.erase(0, up.size());
    }
    return base + rest;
}

static std::string InCapitals(std::string text)
{
    for (char& letter : text)
        letter = letter >= 'a' && letter <= 'z' ? char(letter - 'a' + 'A') : letter;
    return text;
}

std::string IBISmakeRelativePath(const std::string& folder, const std::string& target)
{
    // With a backslash behind each, only whole names count as common.
    std::string from = InCapitals(FullPath(folder)) + "\\", to = InCapitals(FullPath(target)) + "\\";
    size_t alike = size_t(std::ranges::mismatch(from, to).in1 - from.begin());
    size_t common = from.substr(0, alike).rfind('\\') + 1;
    std::string way;
    for (char letter : from.substr(common))
        way += letter == '\\' && common > 0 ? "..\\" : "";
    way += to.substr(common);
    return way.substr(0, way.size() - !way.empty());
}
