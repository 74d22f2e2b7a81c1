// The keys that the panel system reports while layouts are edited.
#include "kest/layout/editor/clayout.h"

#include "kest/layout/editor/commands.h"
#include "kest/layout/editor/controls.h"

#include <utility>

struct Shortcut {
    int capital, small, command;
};

// As key codes, small letters are keys of the numeric keypad and function keys: with Ctrl these work too.
constexpr Shortcut shortcuts[] = {
    { 'C', 'c', commandCopyLayout },
    { 'N', 'n', commandNew },
    { 'O', 'o', commandOpen },
    { 'S', 's', commandSave },
    { 'V', 'v', commandPasteLayout },
    { 'Y', 'y', commandRedo },
    { 'Z', 'z', commandUndo },
};

struct Arrow {
    int key, direction;
    int Box::*position, Box::*size;
    const char* trace;
};

constexpr Arrow arrows[] = {
    { VK_LEFT, -1, &Box::x, &Box::width, "Left Arrow key pressed\n" },
    { VK_UP, -1, &Box::y, &Box::height, "Up Arrow key pressed\n" },
    { VK_RIGHT, 1, &Box::x, &Box::width, "Right Arrow key pressed\n" },
    { VK_DOWN, 1, &Box::y, &Box::height, "Down Arrow key pressed\n" },
};

// For as long as a key is held.
struct KeyRun {
    int frames = 0;
    bool hasUndo = false;
};

static KeyRun keyRun;

void CLAYOUT::HandleKeys()
{
    if (!input.keyDown || input.keyIsNew)
        keyRun = {};
    if (!input.keyDown)
        return;
    keyRun.frames++;
    if (input.withControl)
        HandleShortcut();
    if (VARE_LAYOUTPANEL* row = FindPanelRow(input.selectedPanel, config))
        HandlePanelKey(*row);
    else
        HandleLayoutKey();
}

void CLAYOUT::HandleShortcut()
{
    for (const Shortcut& shortcut : shortcuts) {
        if (input.keyCode == shortcut.capital || input.keyCode == shortcut.small)
            Send(window, WM_COMMAND, shortcut.command);
    }
}

void CLAYOUT::HandlePanelKey(VARE_LAYOUTPANEL& row)
{
    constexpr int slowFrames = 5, fastStep = 5, smallestToShrink = 11;
    if (input.keyCode == VK_RETURN)
        return void(ShowPanelProperties());
    if (input.keyCode == VK_DELETE)
        return DeletePanel();
    if (input.keyCode == 'H')
        return HidePanel(row.panel);
    const Arrow* arrow = std::ranges::find(arrows, input.keyCode, &Arrow::key);
    if (arrow == std::end(arrows))
        return;

    OutputDebugStringA(arrow->trace);
    if (!std::exchange(keyRun.hasUndo, true))
        SaveUndo();
    const int step = arrow->direction * (keyRun.frames > slowFrames ? fastStep : 1);
    Box place = ShownPlace(row);
    if (!input.withShift)
        place.*arrow->position += step;
    else if (step > 0 || place.*arrow->size >= smallestToShrink)
        place.*arrow->size += step;
    MoveRow(row, place);
}

void CLAYOUT::HandleLayoutKey()
{
    int index;
    if (input.keyCode < VK_LEFT || input.keyCode > VK_DOWN || !CurrentLayout(config, &index))
        return;
    const int last = int(config->layouts.size()) - 1;
    // Left, up, right, down.
    const int chosen[] = { std::max(index - 1, 0), 0, std::min(index + 1, last), last };
    index = chosen[input.keyCode - VK_LEFT];
    SelectLayout(config, index, config->layouts[size_t(index)].name);
    RequestLayout(config->currentName);
    ClearUndo();
}
