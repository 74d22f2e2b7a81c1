// Showing and closing the station's panels and boxes, and remembering for which command each is open.
#pragma once

#include "kest/VIWIN/messagebox.h"
#include "kest/ios/core/questions.h"
#include "kest/ios/core/stationpart.h"
#include "kest/main/windows/vare/core/places.h"

#include <memory>
#include <optional>

struct PanelEntry {
    std::string name;
    int command = commandNone; // active when it was shown
};

enum ShowMode : int {
    showOnly = -1,
    showListed = 0, // among the open panels
    showModal = 1, // the same, and it takes all clicks; in the lesson trainer like the next
    showAsTopDialog = 2, // in the lesson trainer: among the modal panels
};

// Where a panel stands by another one. With placeBelow their left edges are in line.
enum Placement : int { placeBelow = 0, placeBelowCentred = 3, placeCentred = 10 };

class PanelDisplay : StationPart<UsesSwitches, UsesCommand, AsksDialogs, AsksKeyboard, AsksHooks> {
public:
    using StationPart::StationPart;
    using Coordinate = std::optional<int>; // without one a panel is centred

    void Start();
    void Stop();

    // The place that the layout "IOS" has for the panel overrules x and y. Null when there is no such panel.
    VARE_PANEL* ShowPanelObject(VARE_PANEL* panel, ShowMode mode, Coordinate x = {}, Coordinate y = {});
    VARE_PANEL* ShowPanel(Text name, ShowMode mode, Coordinate x = {}, Coordinate y = {});
    VARE_PANEL* ShowPanelNear(Text name, Text reference, int dx, int dy, Placement placement, ShowMode mode);
    VARE_PANEL* ShowPopupObject(VARE_PANEL* panel, ShowMode mode, Coordinate x = {}, Coordinate y = {});
    VARE_PANEL* ShowPopup(Text name, ShowMode mode, Coordinate x = {}, Coordinate y = {});
    void HidePanelObject(VARE_PANEL* panel);
    void HidePanel(Text name);
    void HidePopupObject(VARE_PANEL* panel);
    void HidePopup(Text name);

    // Shows a dialog in the middle of the pages; it takes all clicks until it is closed.
    VARE_PANEL* ShowDialog(PanelItems dialog);

    // Puts a panel on the panel system's list of modal ones or takes it off; never on in the lesson trainer.
    void SetPanelModal(VARE_PANEL* panel, bool modal);
    void SetSimControlPagesModal(bool modal); // with true they are the active command again
    const PanelEntry* IsTopDialog(const VARE_PANEL* panel) const;
    void ForgetClosedPanels(); // those that others have closed
    static bool IsDialogOpen();
    void CloseDialogs();
    void KeepDialogsOnTop(); // whatever opens or grows over them
    void GiveKeysToBox();

    int MessageBox(HWND owner, const std::string& text, const char* caption, UINT type);
    // By the threaded box when there is one; else the frames wait, and the panel gets the focus back.
    void Report(const std::string& text, const char* caption, UINT icon, const VARE_PANEL* panel = nullptr);

    void CenterDialog(HWND dialogWindow) const; // moves its parent, the dialog itself
    static void HideDialogToolbarButtons(HWND toolbar);
    static RECT AlignRect(int x, int y, int cellWidth, int cellHeight);
    static VARE_PANEL* FindPanel(Text name);
    bool PollPanelNameText(); // the layout has changed since the last call

    Box area; // the instructor's part of the screen
    Box ConfiguredArea() const; // by SCREENCX and SCREENCY; without them `area`

    std::vector<PanelEntry> openPanels, modalPanels; // the latest last
    std::unique_ptr<IOS_MessageBox> messageBox; // only in the lesson trainer with its file browser
    int focusCountdown = 0; // frames until the top dialog gets the keyboard back

private:
    void Place(VARE_PANEL& panel, SIZE size, Coordinate x, Coordinate y);
    void Remember(std::vector<PanelEntry>& list, const VARE_PANEL& panel);
    VARE_PANEL* FindOrReport(Text name);

    std::vector<std::string> madeModal; // what the station has put on the panel system's list
    std::string polledLayoutName;
};

const PanelEntry* FindEntry(const std::vector<PanelEntry>& list, std::string_view panel);
RECT GetLayoutAreaRect(Text name); // a row of the current layout; all zero without one
