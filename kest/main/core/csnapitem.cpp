#include "kest/main/core/csnapitem.h"

#include <algorithm>

static std::vector<CSnapItem*>& Items()
{
    static std::vector<CSnapItem*> items;
    return items;
}

static std::string_view TakeName(std::string_view& rest)
{
    rest.remove_prefix(std::min(rest.find_first_not_of('@'), rest.size()));
    const std::string_view name = rest.substr(0, rest.find('@'));
    rest.remove_prefix(name.size());
    return name;
}

// An item that lacks one of its two names isn't listed: its block could never be found again.
CSnapItem::CSnapItem(const char* name)
{
    std::string_view rest = name ? name : "";
    className = TakeName(rest);
    instanceName = TakeName(rest);
    if (!instanceName.empty())
        Items().push_back(this);
}

CSnapItem::~CSnapItem() { std::erase(Items(), this); }

void CSnapItem::Snap(SnapFields&) { }

const std::vector<CSnapItem*>& CSnapItem::All() { return Items(); }
