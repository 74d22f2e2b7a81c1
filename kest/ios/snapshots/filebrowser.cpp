#include "kest/ios/snapshots/filebrowser.h"

#include "kest/components/print.h"
#include "kest/ios/core/cios.h"
#include "kest/main/core/lastpress.h"

constexpr UINT yesOrNo = MB_YESNO | MB_ICONWARNING;

bool FileBrowser::HandleFileBrowser(BrowserAction action, int argument)
{
    if (action == browserOpen)
        Open(argument);
    if (action == browserOpen || action == browserNothing || !browser || !browserPanel.Shown())
        return true;

    if (action == browserOk) {
        Accept();
    } else if (action == browserCancel) {
        Close();
    } else if (action != browserAnswer) {
        Poll();
    } else if (argument == MAKELONG(questionDelete, IDYES)) {
        Delete();
    } else if (argument == MAKELONG(questionReplace, IDYES) && browser->GetMode() == browseToSave) {
        ios.RequestSave(published.snapshotFolder, published.snapshotFile, 1);
        Close();
    }
    return true;
}

void FileBrowser::Open(int mode)
{
    VARE_PANEL* panel = display.ShowPanelNear(
        browserPanel.Name(), snapshotPanel.Name(), 0, 0, placeCentred, showAsTopDialog);
    if (!panel)
        return;
    if (!browser)
        browser.emplace(keys);
    controls.browserDelete.SetEnabled(display.messageBox != nullptr);
    browser->SetFilter("*.snp");
    browser->AttachPanel(panel);
    browser->SetMode(mode);
    browser->FillLocationCombo();
    browser->Navigate(config.PATH_SNP);
    browser->ScrollLocations();
}

void FileBrowser::Poll()
{
    const BrowserResult result = browser->Poll();
    if (result == browserAccepts)
        Accept();
    else if (result == browserCancels)
        Close();
    if (!browserPanel.Shown())
        return;
    if (controls.browserAdd.IsPressed())
        browser->AddNewFolder();
    if (controls.directoryUp.IsPressed())
        browser->GoUp();
    if (controls.browserDelete.IsPressed() || result == browserDeletes)
        AskToDelete();
}

// Snapshots and folders may have the same name.
static bool IsFile(const std::string& path)
{
    const DWORD attributes = GetFileAttributesA(path.c_str());
    return attributes != INVALID_FILE_ATTRIBUTES && !(attributes & FILE_ATTRIBUTE_DIRECTORY);
}

void FileBrowser::Accept()
{
    std::string name = browser->TakeFileName();
    if (name.empty())
        return;
    if (!SnapFileBrowser::IsPlainName(name)) {
        display.Report(SnapFileBrowser::badName, "Error", MB_ICONERROR, browserPanel.Find());
        return;
    }
    const bool isLoad = browser->GetMode() == browseToLoad;
    if (!isLoad && !MayKeep()) // nothing will be saved, so nothing is asked
        return Close();
    if (!isLoad || !IsFile(browser->GetFolder() + name))
        name = SnapFileBrowser::AsSnapshot(name);
    published.snapshotFolder = browser->GetFolder();
    published.snapshotFile = name;

    const std::string path = browser->GetFolder() + name;
    const bool exists = IsFile(path);
    if (isLoad && !exists) {
        display.Report("File does not exist.", "Error", MB_ICONERROR, browserPanel.Find());
        return;
    }
    if (!isLoad && exists && !MayReplace(path))
        return;
    snapshots.Request(isLoad, browser->GetFolder(), name, 1);
    Close();
}

// The threaded box gives its answer in a later frame.
bool FileBrowser::MayReplace(const std::string& path)
{
    std::string question = Printed("%s\nThis file already exists.\n\nReplace existing file?", path.c_str());
    if (!display.messageBox)
        return display.MessageBox(inputs.mainWindow, question, "Snap", yesOrNo | MB_SYSTEMMODAL) == IDYES;
    display.messageBox->SetUserValue(questionReplace).Show(question, "IOS", yesOrNo);
    return false;
}

// Only the lesson trainer's box asks; without it nothing is deleted.
void FileBrowser::AskToDelete()
{
    if (!display.messageBox || !MayKeep())
        return;
    const std::string name = browser->SelectedName();
    const bool isFile = !name.empty() && !browser->IsFolderItem(-1);
    std::string question;
    if (name.empty())
        question = "Are you sure you want to remove the current folder?\n" + browser->GetFolder();
    else if (isFile)
        question = Printed("Are you sure you want to delete '%s'?", name.c_str());
    else
        question = Printed("Are you sure you ant to remove the folder '%s'?", name.c_str());
    askedToDelete = browser->GetFolder() + name;
    const char* caption = isFile ? "Comfirm File Delete" : "Confirm Folder Delete";
    display.messageBox->SetUserValue(questionDelete).Show(question, caption, yesOrNo);
}

// The list takes clicks while the question stands: a yes is good only for what was named in it.
void FileBrowser::Delete()
{
    if (browser->GetFolder() + browser->SelectedName() == askedToDelete)
        browser->DeleteSelected();
}

void FileBrowser::Close()
{
    browser->EmptyFileList();
    display.HidePanel(browserPanel.Name());
    dialogs.ReturnToPanelBelow();
}
