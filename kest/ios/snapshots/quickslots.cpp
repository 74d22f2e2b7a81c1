#include "kest/ios/snapshots/quickslots.h"

#include "kest/components/print.h"
#include "kest/ios/core/cios.h"
#include "kest/main/core/lastpress.h"
#include "kest/main/windows/vare/core/registry.h"

#include <utility>

static std::string KeyOf(int slot) { return Printed("SnapLimit%d", slot); }

// A lesson from the web has slots of its own. By their name the student's outlast the purge in folders.cpp.
static std::string FileOf(int slot)
{
    return Printed(MayKeep() ? "studentsnap%d.snp" : "lessonsnap%d.snp", slot);
}

bool QuickSlots::HandleQuickSlots(int command)
{
    if (!std::exchange(isLaidOut, true))
        LayOut();
    snapshots.HandleSnapshotPanel(commandSnapshotClose);
    const bool isShown = quickSlotsPanel.Shown();

    if ((command == commandSnapshotLoad || command == commandSnapshotSave) && !isShown) {
        isLoading = command == commandSnapshotLoad;
        Offer();
    } else if (IsAmong(command, commandFirstSlot, commandLastSlot)) {
        Take(command - commandFirstSlot + 1);
    } else if (command == commandSlotsCancel && isShown) {
        Close();
        snapshots.HandleSnapshotPanel(commandSnapshot);
    } else if (command == commandSlotsClose) {
        Close();
    }
    return true;
}

// As many keys as there are slots, in the middle of the bar.
void QuickSlots::LayOut()
{
    constexpr int gap = 10;
    const int count = config.SNAPSHOTLIMIT;
    const VARE_PANEL* panel = quickSlotsPanel.Find();
    if (!panel)
        return;
    for (int slot = 1; slot <= int(controls.slots.size()); slot++) {
        controls.slots[slot - 1].SetVisible(slot <= count);
        quickSlotsPanel.Show(KeyOf(slot), slot <= count);
    }
    const VARE_HOTSPOT* first = IBISfindHotspot(panelSystem.root, quickSlotsPanel.Name(), KeyOf(1));
    if (!first || count < 1)
        return;
    int rowWidth = count * Width(first->rect.design) + (count - 1) * gap;
    IBISsetHotspotX(quickSlotsPanel.Name(), first->name, (Width(panel->rect.design) - rowWidth) / 2);
    const POINT apart { gap, 0 };
    for (int slot = 2; slot <= count; slot++)
        IBISalignHotspot(
            panelSystem.root, quickSlotsPanel.Name(), KeyOf(slot - 1), KeyOf(slot), toRight, &apart);
}

// A single slot needs no choice.
void QuickSlots::Offer()
{
    if (config.SNAPSHOTLIMIT <= 1) {
        if (!isLoading || IsFilled(1))
            Take(1);
        else
            display.Report("File does not exist.", "Error", MB_ICONERROR);
        return;
    }
    for (int slot = 1; slot <= config.SNAPSHOTLIMIT; slot++)
        quickSlotsPanel.SetUsable(KeyOf(slot), !isLoading || IsFilled(slot));
    quickSlotsPanel.SetText("LABEL", isLoading ? "Load Snap" : "Save Snap");
    activeCommand = commandSnapshot;
    if (VARE_PANEL* panel = display.ShowPanel(quickSlotsPanel.Name(), showListed)) {
        switches.dialogFreeze = true;
        display.SetPanelModal(panel, true);
    }
}

void QuickSlots::Take(int slot)
{
    if (isLoading)
        ios.RequestChosenLoad(Folder(), FileOf(slot), pulseFrames);
    else
        ios.RequestSave(Folder(), FileOf(slot), pulseFrames);
    Close();
}

void QuickSlots::Close()
{
    if (VARE_PANEL* panel = quickSlotsPanel.Shown()) {
        display.HidePanelObject(panel);
        switches.dialogFreeze = false;
        dialogs.ReturnToPanelBelow();
    }
}

const std::string& QuickSlots::Folder() const
{
    return config.CONFIGURATION == startAtStand || !MayKeep() ? config.PATH_TMP : config.PATH_SNP;
}

bool QuickSlots::IsFilled(int slot) const
{
    return GetFileAttributesA((Folder() + "\\" + FileOf(slot)).c_str()) != INVALID_FILE_ATTRIBUTES;
}
