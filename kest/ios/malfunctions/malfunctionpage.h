// The page on which the instructor sets, arms and resets malfunctions. It shows them in a list whose chapters
// open and close, or in a tree when its panel has one.
#pragma once

#include "kest/ios/malfunctions/armdialog.h"
#include "kest/ios/malfunctions/malfunctiontree.h"
#include "kest/main/windows/vare/bitmaps/cache.h"
#include "kest/main/windows/vare/items/lists.h"

enum MalfunctionAction : int {
    malfunctionsNotify = -1, // the tree has a notification
    malfunctionsOpen,
    malfunctionsRebuild,
    malfunctionsSet,
    malfunctionsReset,
    malfunctionsAskResetAll,
    malfunctionsArm,
    malfunctionsArmOk,
    malfunctionsArmCancel,
    malfunctionsSelect,
    malfunctionsDoubleClick,
    malfunctionsRelease,
    malfunctionsResetAll = 13,
    malfunctionsUpdateItem,
    malfunctionsFired,
};

using MalfListItemData = MalfunctionItem;

class MalfunctionPage
    : StationPart<UsesControls, UsesCountdowns, AsksDisplay, AsksMalfunctions, AsksArmDialog> {
public:
    using StationPart::StationPart;

    // Without a page it works on the one that is shown. When none is, only malfunctionsRelease does anything.
    // Returns false for a refused OK.
    bool HandleMalfunctionPage(
        MalfunctionAction action, VARE_PANEL* page = nullptr, const MalfunctionEntry* malfunction = nullptr);
    void PollMalfunctionPage(); // once a frame while the pages are open
    void RememberSelection(); // once a frame

    // What has changed elsewhere.
    void ShowChanged(const MalfunctionEntry& malfunction);
    void ShowRestored();

    // The row's place in the table; -1 after a message. The flag changes nothing.
    int GetMalfInd(int row, bool flag = false);
    int FindChapterAbove(int position); // -1 for none

    struct Selection { // snapshots keep the name and topRow
        std::string name; // to select again when the page opens
        int32_t row = -1, topRow = 0;
    } selection;

private:
    // The threaded box and the plain one spell some texts differently.
    struct Message {
        const char *text, *threadedText, *caption;
        UINT icon;
        bool givesFocusBack;
    };
    void Say(const Message& message);

    // malfunctionpage.cpp
    void Open(VARE_PANEL& page);
    MalfunctionEntry* Target(const char* withoutSelection, bool givesFocusBack);
    void Set();
    void Reset();
    void AskResetAll();
    void ResetAll();
    void OpenArmDialog();
    bool AcceptArmDialog();
    void CloseArmDialog();
    void OnDoubleClick();
    void Changed(const MalfunctionEntry& malfunction);
    void OfferKeysFor(const MalfunctionEntry* selected);
    void OpenTree(VARE_PANEL& page);
    void FollowTree();
    void ShowWholeTree();

    // malfunctionlist.cpp
    void OpenList();
    void LoadIcons();
    void RebuildList();
    MalfListItemData RowData(const MalfunctionEntry& listed) const;
    void OnSelectionChange();
    MalfunctionEntry* EntryOfRow(int row);
    void RememberTopRow();

    enum Icon { closedIcon, openIcon, setIcon, offIcon, armedIcon, iconCount };
    std::array<VARE_BITMAP, iconCount> icons;
    std::vector<MalfListItemData> rowData; // by the places in the table
    MalfTree tree;
};

constexpr const char* malfunctionList = "MALFUNCTION";
