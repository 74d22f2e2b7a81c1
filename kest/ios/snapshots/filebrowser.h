// The station's own way to choose a snapshot: what its keys do, and what it asks before a file is lost.
#pragma once

#include "kest/ios/core/stationpart.h"
#include "kest/ios/snapshots/snapfilebrowser.h"

#include <optional>

constexpr PanelItems browserPanel("TIFOS");

enum BrowserAction : int {
    browserNothing,
    browserOpen, // with a BrowserMode
    browserPoll, // once a frame
    browserOk,
    browserCancel,
    browserAnswer = 7, // with the question in the low word and the answer in the high one
};

class FileBrowser : StationPart<UsesPublished, UsesControls, UsesKeys, AsksDisplay, AsksDialogs,
                        AsksSnapshots, AsksStation> {
public:
    using StationPart::StationPart;

    bool HandleFileBrowser(BrowserAction action, int argument = 0);

private:
    void Open(int mode);
    void Poll();
    void Accept();
    bool MayReplace(const std::string& path);
    void AskToDelete();
    void Delete();
    void Close();

    std::optional<SnapFileBrowser> browser; // from its first use on
    std::string askedToDelete; // its path
};
