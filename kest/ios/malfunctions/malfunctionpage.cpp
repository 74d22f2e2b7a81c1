#include "kest/ios/malfunctions/malfunctionpage.h"

#include "kest/ios/core/cios.h"
#include "kest/main/windows/vare/core/registry.h"

#include <utility>

constexpr auto nothingToRun = "No malfunction was selected to run";
constexpr auto nothingToReset = "No malfunction was selected to reset";

bool MalfunctionPage::HandleMalfunctionPage(
    MalfunctionAction action, VARE_PANEL* page, const MalfunctionEntry* malfunction)
{
    if (action == malfunctionsRelease) {
        armDialog.choices = {};
        icons = {};
        tree = {};
        selection = {};
        return true;
    }
    page = page ? page : malfunctionsPage.Shown();
    if (!page)
        return true;
    switch (action) {
    case malfunctionsOpen:
        Open(*page);
        break;
    case malfunctionsRebuild:
        RebuildList();
        break;
    case malfunctionsSet:
        Set();
        break;
    case malfunctionsReset:
        Reset();
        break;
    case malfunctionsAskResetAll:
        AskResetAll();
        break;
    case malfunctionsResetAll:
        ResetAll();
        break;
    case malfunctionsArm:
        armPanel.Shown() ? armDialog.Follow() : OpenArmDialog();
        break;
    case malfunctionsArmOk:
        return AcceptArmDialog();
    case malfunctionsArmCancel:
        CloseArmDialog();
        break;
    case malfunctionsSelect:
        OnSelectionChange();
        break;
    case malfunctionsDoubleClick:
        OnDoubleClick();
        break;
    case malfunctionsUpdateItem:
    case malfunctionsFired:
        if (malfunction)
            tree.Show(*malfunction);
        if (malfunction && malfunction->isChapter && tree)
            tree.ClearSelection();
        break;
    default:
        FollowTree();
    }
    return true;
}

void MalfunctionPage::PollMalfunctionPage()
{
    VARE_PANEL* page = malfunctionsPage.Shown();
    if (!page || page != SimControlPages::GetVisibleSimControlPage() || inputs.restoreDone)
        return;
    if (IBISgetListValue(page->name, malfunctionList)) {
        OnDoubleClick();
    } else if (IBISgetListData(page->name, malfunctionList)) {
        OnSelectionChange();
        OfferKeysFor(EntryOfRow(IBISgetListSel(page->name, malfunctionList)));
    } else {
        controls.malfunctionResetAll.SetEnabled(!malfunctions.active.entries.empty());
        if (armPanel.Shown())
            armDialog.Follow();
    }
    FollowTree();
}

void MalfunctionPage::Open(VARE_PANEL& page)
{
    selection.row = -1;
    // A restore can close the dialog that has locked the list.
    IBISenableList(page.name, malfunctionList, !armPanel.Shown());
    if (page.treeViews.empty())
        OpenList();
    else
        OpenTree(page);
}

void MalfunctionPage::Say(const Message& message)
{
    if (display.messageBox) {
        display.Report(message.threadedText, message.caption, message.icon);
        return;
    }
    display.MessageBox(inputs.mainWindow, message.text, message.caption, message.icon | MB_SYSTEMMODAL);
    if (message.givesFocusBack)
        malfunctionsPage.Focus();
}

// The selected malfunction; null for none, and for a chapter.
MalfunctionEntry* MalfunctionPage::Target(const char* withoutSelection, bool givesFocusBack)
{
    MalfunctionEntry* target = nullptr;
    if (tree) {
        target = tree.Selected();
    } else if (int row = IBISgetListSel(malfunctionsPage.Name(), malfunctionList); row < 0) {
        Say({ withoutSelection, withoutSelection, "Malfunction Error", MB_ICONERROR, givesFocusBack });
    } else if (int position = GetMalfInd(selection.row = row); position >= 0) {
        target = &malfunctions.Listed()[position];
    }
    return target && !target->isChapter ? target : nullptr;
}

void MalfunctionPage::Changed(const MalfunctionEntry& malfunction)
{
    countdown.malfunctionChanged = 1;
    ShowChanged(malfunction);
}

// The tree keeps up while the page is closed; the list is filled anew when it opens.
void MalfunctionPage::ShowChanged(const MalfunctionEntry& malfunction)
{
    if (tree) {
        tree.Show(malfunction);
    } else if (malfunctionsPage.Shown()) {
        RememberTopRow();
        RebuildList();
    }
}

void MalfunctionPage::ShowRestored()
{
    ShowWholeTree();
    if (tree)
        tree.ClearSelection();
    if (VARE_PANEL* page = malfunctionsPage.Shown())
        Open(*page);
    if (selection.name.empty())
        OfferKeysFor(nullptr);
}

void MalfunctionPage::Set()
{
    MalfunctionEntry* target = Target(nothingToRun, true);
    if (!target)
        return;
    if (malfunctions.active.IsActiveSet(target->identifier)) {
        Say({ "The mulfunction is already running.", "The malfunction is already running.", "Warning",
            MB_ICONWARNING, true });
        return;
    }
    malfunctions.Set(*target);
    Changed(*target);
}

void MalfunctionPage::Reset()
{
    if (MalfunctionEntry* target = Target(nothingToReset, true)) {
        malfunctions.Clear(*target);
        Changed(*target);
    }
}

void MalfunctionPage::AskResetAll()
{
    constexpr auto question = "Reset all malfunctions. Do you want to proceed?",
                   caption = "Reset All Malfunctions";
    constexpr UINT type = MB_ICONWARNING | MB_YESNO;
    if (display.messageBox)
        display.messageBox->SetUserValue(questionResetAll).Show(question, caption, type);
    else if (display.MessageBox(inputs.mainWindow, question, caption, type) == IDYES)
        ResetAll();
}

void MalfunctionPage::ResetAll()
{
    malfunctions.ClearAll();
    selection.row = selection.topRow = -1;
    countdown.malfunctionChanged = 1;
    if (tree) {
        ShowWholeTree();
    } else {
        RebuildList();
        OfferKeysFor(nullptr);
    }
}

void MalfunctionPage::OpenArmDialog()
{
    const MalfunctionEntry* target = Target(nothingToReset, true);
    if (!target || !armDialog.Open(*target))
        return;
    armPanel.Focus(); // a double click has left the keyboard in the list
    IBISenableList(malfunctionsPage.Name(), malfunctionList, false);
}

bool MalfunctionPage::AcceptArmDialog()
{
    if (!armPanel.Shown() || !armDialog.TakeValues())
        return false;
    MalfunctionEntry* target = Target(nothingToReset, false);
    if (!target)
        return false;
    armDialog.choices.identifier = target->identifier;
    if (armDialog.HasCondition())
        malfunctions.Arm(*target, armDialog.choices);
    else
        malfunctions.Clear(*target);
    CloseArmDialog();
    ShowChanged(*target);
    if (tree)
        tree.Focus();
    return true;
}

void MalfunctionPage::CloseArmDialog()
{
    if (!armPanel.Shown())
        return;
    IBISenableList(malfunctionsPage.Name(), malfunctionList, true);
    armDialog.Close();
}

// A set malfunction is always reset. What becomes of the others is an option.
void MalfunctionPage::OnDoubleClick()
{
    constexpr int sets = 1, arms = 2;
    IBISsetListValue(malfunctionsPage.Name(), malfunctionList, 0);
    MalfunctionEntry* target = display.modalPanels.empty() ? Target(nothingToRun, false) : nullptr;
    if (!target)
        return;
    bool isSet = malfunctions.active.IsActiveSet(target->identifier);
    if (!isSet && config.MALFARMDOUBLECLICKED == arms)
        return OpenArmDialog();
    if (!isSet && config.MALFARMDOUBLECLICKED == sets)
        malfunctions.Set(*target);
    else
        malfunctions.Clear(*target);
    Malfunctions::ResetArmConditions(*target);
    Changed(*target);
}

void MalfunctionPage::OfferKeysFor(const MalfunctionEntry* selected)
{
    bool isMalfunction = selected && !selected->isChapter;
    controls.malfunctionSet.SetEnabled(isMalfunction && selected->state != malfunctionSet);
    controls.malfunctionReset.SetEnabled(isMalfunction && selected->state != malfunctionOff);
    controls.malfunctionArm.SetEnabled(isMalfunction);
}

void MalfunctionPage::OpenTree(VARE_PANEL& page)
{
    tree.Attach(page.treeViews[0], malfunctions.Listed());
    if (VARE_LIST* list = IBISfindList(page.name, malfunctionList); list && list->window)
        DestroyWindow(std::exchange(list->window, nullptr));
    MalfunctionEntry* remembered = malfunctions.FindMalfunction(selection.name, Malfunctions::byDescription);
    if (remembered && remembered->isChapter) {
        remembered->open = true;
        tree.Show(*remembered);
    }
}

void MalfunctionPage::ShowWholeTree()
{
    for (const MalfunctionEntry& listed : malfunctions.Listed())
        tree.Show(listed);
}

void MalfunctionPage::FollowTree()
{
    if (!tree)
        return;
    const auto notification = UINT(tree.TakeNotification());
    MalfunctionEntry* selected = tree.Selected();
    if (selected && notification == NM_CLICK) {
        if (selected->isChapter)
            selected->open = !selected->open;
        selection.name = !selected->isChapter || selected->open ? selected->description : "";
        tree.Show(*selected);
    } else if (notification == NM_DBLCLK) {
        OnDoubleClick();
    }
    OfferKeysFor(selected);
}
