// The exit question's answers and the maker's web page.
#pragma once

#include "kest/ios/core/stationpart.h"

enum ExitAction : int { exitAsk, exitConfirm, exitCancel };

class WindowServices : StationPart<UsesCountdowns, AsksDisplay> {
public:
    using StationPart::StationPart;

    void HandleExitPanel(ExitAction action); // the lesson module is the one that shows the panel
    void OpenWebPage() const;
    static int QueryAlphanumericKeyboard(int mode); // 0 and 1 ask whether there is one; else it says yes
};
