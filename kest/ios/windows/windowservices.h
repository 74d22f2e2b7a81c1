// The exit question's answers and the maker's web page.
#pragma once

#include "kest/ios/core/stationpart.h"

enum ExitAction : int { exitAsk, exitConfirm, exitCancel };

class WindowServices : StationPart {
public:
    using StationPart::StationPart;

    void HandleExitPanel(int action); // the lesson module is the one that shows the panel
    void OpenWebPage() const;
    static int QueryAlphanumericKeyboard(int mode);
};
