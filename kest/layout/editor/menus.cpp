// Which buttons and menu items can be used, and the pop-up menu of a layout.
#include "kest/layout/editor/clayout.h"

#include "kest/layout/editor/commands.h"
#include "kest/layout/editor/controls.h"

void CLAYOUT::OnTimer(UINT_PTR id)
{
    if (id != statusTimer)
        return;
    ShowCursorPosition();
    UpdateButtons();
    if (!IsEditable())
        return;
    if (const VARE_LAYOUT* layout = CurrentLayout(config))
        EnableDropTarget(layout->panels.size() < panelCapacity - 1);
    else if (config->layouts.empty())
        EnableDropTarget(false);
}

// Each command has its button on one of the bars; the other takes no notice.
void CLAYOUT::EnableButtons(std::initializer_list<int> commands, bool enable)
{
    for (int command : commands) {
        Send(mainToolBar, TB_ENABLEBUTTON, command, enable);
        Send(layoutToolBar, TB_ENABLEBUTTON, command, enable);
    }
}

void CLAYOUT::UpdateButtons()
{
    constexpr int showPicture = 12, hidePicture = 13;
    EnableButtons({ commandPrint }, false);
    EnableWindow(layoutCombo, IsEditable() && !HasOpenDialog());
    if (!IsEditable()) {
        EnableButtons({ commandSave, commandSaveAs, commandUndo, commandRedo, commandDeletePanel,
                          commandDeleteLayout, commandThumbnails },
            false);
    } else if (HasOpenDialog()) {
        EnableButtons({ commandNew, commandOpen, commandSave, commandSaveAs, commandUndo, commandRedo,
                          commandDeleteLayout, commandInsertLayout, commandInsertFromFile,
                          commandLayoutManager, commandLayoutProperties },
            false);
    } else {
        EnableButtons({ commandNew, commandOpen, commandSaveAs, commandThumbnails, commandInsertLayout,
                          commandInsertFromFile },
            true);
        EnableButtons({ commandSave }, modified);
        EnableButtons({ commandUndo }, !undoBuffer.name.empty());
        EnableButtons({ commandRedo }, !redoBuffer.name.empty());
        EnableButtons({ commandDeletePanel }, !input.selectedPanel.empty());
        EnableButtons(
            { commandLayoutProperties, commandLayoutManager, commandDeleteLayout }, !config->layouts.empty());
        Send(mainToolBar, TB_CHANGEBITMAP, commandThumbnails, expanded ? hidePicture : showPicture);
    }
}

void CLAYOUT::UpdateMenus()
{
    const HMENU menu = GetMenu(window);
    const bool isFree = IsEditable() && !HasOpenDialog();
    auto offer = [&](std::initializer_list<int> commands, bool isPossible) {
        for (int command : commands)
            EnableMenuItem(menu, UINT(command), isPossible ? MF_ENABLED : MF_GRAYED);
    };
    const bool hasOtherDefault
        = !config->defaultLayout.empty() && !SameIgnoringCase(config->defaultLayout, config->currentName);
    const bool hasBackup
        = !backupFile.empty() && GetFileAttributesA(backupFile.c_str()) != INVALID_FILE_ATTRIBUTES;

    offer({ commandPrint, commandToolbarEditor }, false);
    offer({ commandNew, commandOpen }, !HasOpenDialog());
    offer({ commandSaveAs }, isFree);
    offer({ commandSave }, isFree && modified);
    offer({ commandBackup, commandThisConfig }, isFree && HasOwnName());
    offer({ commandOpenBackup }, isFree && hasBackup);
    offer({ commandUndo }, isFree && !undoBuffer.name.empty());
    offer({ commandRedo }, isFree && !redoBuffer.name.empty());
    offer({ commandCopyLayout, commandLayoutProperties, commandDeleteLayout, commandLayoutManager },
        isFree && !config->layouts.empty());
    offer({ commandPasteLayout }, isFree && !copyBuffer.name.empty() && HasRoomForLayout());
    offer({ commandPanelProperties, commandDeletePanel }, isFree && !input.selectedPanel.empty());
    offer({ commandDefaultLayout }, isFree && hasOtherDefault);
    offer({ commandInsertLayout, commandInsertFromFile, commandLayoutOffset }, isFree && HasRoomForLayout());
}

void CLAYOUT::AppendMenuItem(HMENU menu, int command, const char* text, UINT flags)
{
    AppendMenuA(menu, flags, UINT_PTR(command), text);
}

void CLAYOUT::CheckMenuCommand(HMENU menu, int command, bool checked)
{
    CheckMenuItem(menu, UINT(command), checked ? MF_CHECKED : MF_UNCHECKED);
}

void CLAYOUT::LayoutPopupMenu()
{
    const HMENU menu = CreatePopupMenu();
    const bool canPaste = !copyBuffer.name.empty() && HasRoomForLayout();
    AppendMenuItem(menu, commandSetAsDefault, "&Set As Default");
    AppendSeparator(menu);
    AppendMenuItem(menu, commandCopyLayout, "&Copy");
    AppendMenuItem(menu, commandPasteLayout, "Paste", canPaste ? MF_ENABLED : MF_GRAYED);
    AppendSeparator(menu);
    AppendMenuItem(menu, commandDeleteLayout, "&Delete");
    AppendSeparator(menu);
    AppendMenuItem(menu, commandLayoutProperties, "&Properties");
    TrackPopupMenu(menu, TPM_RIGHTBUTTON, input.popupPosition.x, input.popupPosition.y, 0, window, nullptr);
    DestroyMenu(menu);
}
