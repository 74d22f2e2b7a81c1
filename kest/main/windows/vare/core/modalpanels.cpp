#include "kest/main/windows/vare/core/modalpanels.h"

#include "kest/main/windows/vare/core/input.h"
#include "kest/main/windows/vare/core/lessonhooks.h"

static std::vector<std::string> modalPanels;
static bool areLessons; // it has shown them, or has pressed the key that did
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

bool IsBehindInstructorsPanel(Text panel) { return !areLessons && IsBehindModalPanel(panel); }

bool IBISsetModalPanel(Text panel, bool add)
{
    auto found = FindModal(panel);
    bool isListed = found != modalPanels.end();
    if (isListed == add || (add && IBISgetModalCount() == mostModalPanels))
        return false;
    if (modalPanels.empty())
        areLessons = lessonHooks.HasShown("TITABS") || HasLessonPressedStation();
    if (add)
        modalPanels.emplace_back(panel);
    else
        modalPanels.erase(found);
    return true;
}
