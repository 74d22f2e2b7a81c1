// Choosing a snapshot to load or to save. The snapshot module does the rest, and says when it fails.
#pragma once

#include "kest/ios/core/stationpart.h"

constexpr PanelItems snapshotPanel("TISNAP");

class SnapshotPanel : StationPart<UsesControls, UsesHost, UsesCommand, AsksDisplay, AsksDialogs,
                          AsksQuickSlots, AsksBrowser, AsksStation> {
public:
    using StationPart::StationPart;

    // From commandSnapshot to commandSnapshotClose. The options say where the file is chosen: among quick
    // slots, in the station's browser or in the standard dialog.
    void HandleSnapshotPanel(int action);
    void ShowRestoreOption(); // once a frame

    void Request(
        bool isLoad, const std::string& folder, const std::string& file, int frames); // hosts hear of it

private:
    void Open();
    void Close();
    void Choose(bool isLoad);
    void ChooseInDialog(bool isLoad);

    bool isOptionDim = false;
    COLORREF otherColor = RGB(100, 104, 110); // trades places with the option's text colour
};
