// The current layout: choosing it, undo and redo by one step, copy and paste.
#include "kest/layout/editor/clayout.h"

#include "kest/layout/editor/controls.h"

#include <utility>

const char* CLAYOUT::CurrentLayoutName(const VARE_CONFIG* config)
{
    return config ? config->currentName.c_str() : nullptr;
}

void CLAYOUT::SelectLayout(VARE_CONFIG* config, int index, const std::string& name)
{
    config->currentLayout = index;
    config->currentName = name;
}

VARE_LAYOUT* CLAYOUT::FindDefaultLayout(VARE_CONFIG* config, int* index)
{
    if (index)
        *index = IBIScfgIndexOf(config->defaultLayout, config);
    return IBISfindConfig(config->defaultLayout, config);
}

bool CLAYOUT::ApplyComboLayout(HWND combo) { return SwitchToLayout(int(Send(combo, CB_GETCURSEL))); }

// All panels close first, so that they open again in the order of the rows.
bool CLAYOUT::SwitchToLayout(int index)
{
    if (index < 0 || index >= int(config->layouts.size()))
        return false;
    SelectLayout(config, index, config->layouts[size_t(index)].name);
    Send(layoutCombo, CB_SETCURSEL, index);
    requests.hideAllCountdown = requestFrames;
    RequestLayout(config->currentName, 1);
    ForgetHiddenPanels();
    ClearUndo();
    return true;
}

void CLAYOUT::ShowDefaultLayout() { SwitchToLayout(FirstLayoutToShow(*config)); }

bool CLAYOUT::SaveUndo(const VARE_LAYOUT* layout)
{
    layout = layout ? layout : CurrentLayout(config);
    if (!layout)
        return false;
    undoBuffer = *layout;
    redoBuffer = {};
    return true;
}

// The other buffer takes the layout also when there is nothing to bring back.
bool CLAYOUT::UndoRedo(VARE_LAYOUT* layout, bool redo)
{
    layout = layout ? layout : CurrentLayout(config);
    if (!layout)
        return false;
    VARE_LAYOUT& source = redo ? redoBuffer : undoBuffer;
    (redo ? undoBuffer : redoBuffer) = *layout;
    if (!SameIgnoringCase(source.name, layout->name))
        return false;
    *layout = std::exchange(source, {});
    RequestLayout(layout->name);
    SetModified(true);
    return true;
}

void CLAYOUT::ClearUndo() { undoBuffer = redoBuffer = {}; }

bool CLAYOUT::CopyLayout()
{
    const VARE_LAYOUT* layout = CurrentLayout(config);
    if (layout)
        copyBuffer = *layout;
    return layout != nullptr;
}

std::string CLAYOUT::NameOfCopy(const std::string& name) const
{
    std::string copy;
    for (int number = 1; copy.empty() || IBISfindConfig(copy, config); number++)
        copy = name + " Copy" + std::to_string(number);
    return copy;
}

bool CLAYOUT::PasteLayout()
{
    if (copyBuffer.name.empty() || !HasRoomForLayout())
        return false;
    VARE_LAYOUT pasted = copyBuffer;
    pasted.name = NameOfCopy(pasted.name);
    AppendAndShow(std::move(pasted));
    return true;
}
