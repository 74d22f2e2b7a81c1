#include "kest/main/windows/vare/core/modalpanels.h"

static std::vector<std::string> modalPanels;
constexpr int mostModalPanels = 50;

void ForgetModalPanels() { modalPanels.clear(); }

int IBISgetModalCount() { return int(modalPanels.size()); }

bool IBISisModalOpen() { return !modalPanels.empty(); }

static auto FindModal(std::string_view panel)
{
    return std::ranges::find_if(
        modalPanels, [&](const std::string& name) { return SameIgnoringCase(name, panel); });
}

bool IBISisModalPanel(Text panel) { return FindModal(panel) != modalPanels.end(); }

bool IsBehindModalPanel(Text panel) { return IBISisModalOpen() && !IBISisModalPanel(panel); }

bool IBISsetModalPanel(Text panel, bool add)
{
    auto found = FindModal(panel);
    bool isListed = found != modalPanels.end();
    if (isListed == add || (add && IBISgetModalCount() == mostModalPanels))
        return false;
    if (add)
        modalPanels.emplace_back(panel);
    else
        modalPanels.erase(found);
    return true;
}
