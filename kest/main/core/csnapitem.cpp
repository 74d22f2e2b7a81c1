#include "kest/main/core/csnapitem.h"

#include <cassert>

static std::vector<CSnapItem*>& Items()
{
    static std::vector<CSnapItem*> items;
    return items;
}

CSnapItem::CSnapItem(const char* name)
{
    std::string_view full = name;
    size_t separator = full.find('@');
    assert(separator != full.npos && separator > 0 && separator + 1 < full.size());
    className = full.substr(0, separator);
    instanceName = full.substr(separator + 1);
    Items().push_back(this);
}

CSnapItem::~CSnapItem() { std::erase(Items(), this); }

void CSnapItem::Snap(SnapFields&) { }

const std::vector<CSnapItem*>& CSnapItem::All() { return Items(); }
