#include "platform/controls/listitems.h"

#include <algorithm>
#include <winbase.h>

#include "platform/base/codepage.h"

namespace Layer {

int ListItems::Find(std::string_view text, int after, Match match) const
{
    int count = Count();
    for (int i = 0; i < count; i++) {
        int index = (std::max(after, -1) + 1 + i) % count;
        std::string_view candidate = items[size_t(index)].text;
        if (match == Match::Start)
            candidate = candidate.substr(0, text.size());
        if (SameText(candidate, text))
            return index;
    }
    return LB_ERR;
}

static bool IsBefore(std::string_view one, std::string_view other)
{
    return std::ranges::lexicographical_compare(one, other, {}, LowerCase, LowerCase);
}

int ListItems::PlaceInOrder(std::string_view text) const
{
    auto place = std::ranges::find_if(items, [&](const ListItem& item) { return IsBefore(text, item.text); });
    return int(place - items.begin());
}

std::vector<std::string> FolderEntries(UINT attributes, LPCSTR pattern)
{
    constexpr UINT onlyThese = 0x8000, drives = 0x4000;
    std::vector<std::string> names;
    WIN32_FIND_DATAA found;
    HANDLE search = FindFirstFileA(pattern, &found);
    for (BOOL goesOn = search && search != INVALID_HANDLE_VALUE; goesOn;
         goesOn = FindNextFileA(search, &found)) {
        bool isFolder = found.dwFileAttributes & FILE_ATTRIBUTE_DIRECTORY;
        std::string name = found.cFileName;
        if (isFolder && attributes & FILE_ATTRIBUTE_DIRECTORY && name != ".")
            names.push_back("[" + name + "]");
        else if (!isFolder && !(attributes & onlyThese))
            names.push_back(name);
    }
    if (search && search != INVALID_HANDLE_VALUE)
        FindClose(search);
    if (attributes & drives)
        names.push_back("[-c-]");
    return names;
}

}
