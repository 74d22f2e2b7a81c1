#include "kest/ios/snapshots/snapshotpanel.h"

#include "kest/components/warning.h"
#include "kest/ios/core/cios.h"
#include "kest/main/core/createfolder.h"
#include "kest/main/core/lastpress.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/items/texts.h"

#include <commdlg.h>
#include <openfile.h>
#include <programtext.h>
#include <utility>

void SnapshotPanel::HandleSnapshotPanel(int action)
{
    if (action == commandSnapshot)
        return Open();
    if (!snapshotPanel.Shown())
        return;
    if (action == commandSnapshotLoad || action == commandSnapshotSave)
        Choose(action == commandSnapshotLoad);
    else if (action == commandSnapshotClose)
        Close();
}

void SnapshotPanel::Close()
{
    display.HidePanelObject(snapshotPanel.Find());
    dialogs.ReturnToPanelBelow();
}

void SnapshotPanel::Open()
{
    VARE_PANEL* panel = snapshotPanel.Find();
    if (!panel)
        return;
    activeCommand = commandSnapshot;
    const Box area = display.ConfiguredArea();
    const RECT& rect = panel->rect.current;
    display.ShowPanelObject(panel, showListed, area.x + (area.width - Width(rect)) / 2,
        area.y + (area.height - Height(rect)) / 2);
    SetActiveWindow(panel->window);
}

// Otherwise whoever finds none of his snapshots there thinks that they are lost.
static void SayThatFolderIsMissing(const std::string& folder)
{
    const std::string text = "The folder of the snapshots can't be opened:\n"
        + ProgramText(NativePath(folder)) // as the desktop names it
        + "\nIts disk may be missing, or the folder or one above it belongs to another user.";
    MessageBoxA(MainWindowHandle, text.c_str(), "Snapshots", MB_ICONWARNING);
}

void SnapshotPanel::Choose(bool isLoad)
{
    if (!CreateFolderPath(config.PATH_SNP) || !SetCurrentDirectoryA(config.PATH_SNP.c_str())) {
        if (config.SNAPSHOTLIMIT == 0 || quickSlots.Folder() == config.PATH_SNP)
            SayThatFolderIsMissing(config.PATH_SNP);
        SetCurrentDirectoryA("C:\\"); // else the dialog would offer the program's own folder
    }
    if (config.SNAPSHOTLIMIT != 0) {
        quickSlots.HandleQuickSlots(isLoad ? commandSnapshotLoad : commandSnapshotSave);
    } else if (config.FILEOPENSAVE == 1 && browserPanel.Find()) {
        Close();
        activeCommand = commandSnapshot;
        browser.HandleFileBrowser(browserOpen, isLoad ? browseToLoad : browseToSave);
    } else {
        ChooseInDialog(isLoad);
    }
}

void SnapshotPanel::ChooseInDialog(bool isLoad)
{
    char path[255] = "", title[255] = "", folder[MAX_PATH] = "";
    OPENFILENAMEA request {};
    request.lStructSize = sizeof request;
    request.hwndOwner = panelSystem.mainWindow;
    request.lpstrFilter = "Snap File (*.snp)\0*.snp\0";
    request.lpstrFile = path;
    request.nMaxFile = sizeof path;
    request.lpstrFileTitle = title;
    request.nMaxFileTitle = sizeof title;
    request.lpstrInitialDir = config.PATH_SNP.c_str();
    request.lpstrDefExt = "snp";
    request.Flags
        = OFN_EXPLORER | OFN_FILEMUSTEXIST | OFN_PATHMUSTEXIST | OFN_ENABLEHOOK | OFN_OVERWRITEPROMPT;
    request.lpfnHook = DialogHooks::OpenFileDialogHookEntry;
    const bool isChosen = isLoad ? GetOpenFileNameA(&request) : GetSaveFileNameA(&request);
    snapshotPanel.Focus(); // so that Enter and Escape reach it, or the pages behind it
    if (!isChosen)
        return;

    GetCurrentDirectoryA(sizeof folder, folder); // the dialog has made the file's folder the current one
    std::string file = title;
    if (!isLoad && file.find('.') == file.npos)
        file += ".snp";
    Request(isLoad, folder, file, 2);
    HandleSnapshotPanel(commandSnapshotClose);
}

void SnapshotPanel::Request(bool isLoad, const std::string& folder, const std::string& file, int frames)
{
    if (isLoad)
        ios.RequestChosenLoad(folder, file, frames);
    else if (MayKeep())
        ios.RequestSave(folder, file, frames);
    host.CallHostSetState(isLoad ? hostIdSnapshotLoad : hostIdSnapshotSave, 1);
    host.CallHostSetString(hostIdSnapshotFile, file.c_str());
    host.CallHostSetString(hostIdSnapshotFolder, folder.c_str());
}

void SnapshotPanel::ShowRestoreOption()
{
    if (!IsOffered(items.snapRestoreSimulation) || !snapshotPanel.Shown())
        return;
    constexpr auto name = "SnapRestoreSimulation";
    const bool isFixed = lessonHooks.ownsPanels; // a lesson has arranged them, and they stay so
    IOSControl& choice = controls.snapRestoreSimulation;
    choice.SetEnabled(!isFixed);
    snapshotPanel.SetElement(name, isFixed || choice.IsOn());
    if (std::exchange(isOptionDim, isFixed) != isFixed)
        otherColor = IBISsetTextColorRef(snapshotPanel.Name(), name, otherColor);
}
