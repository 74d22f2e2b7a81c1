// The keys of the Event Log page.
#pragma once

#include "kest/display/blocks/download.h"
#include "kest/display/maintenance/pages/actionkey.h"
#include "kest/display/maintenance/pages/optionkey.h"

class DownloadMethodKey : public OptionKey {
public:
    DownloadMethodKey();
    bool UsesArincPath() const; // else the serial one

private:
    bool onBench = false;
};

// Starts or cancels a download. Never lit: the page's status line shows what it has done.
class DownloadKey : public ActionKey {
public:
    DownloadKey(const KeyAction& caption, DownloadCommand::Mode mode)
        : ActionKey(caption)
        , mode(mode)
    {
    }

private:
    void Press() override;

    DownloadCommand::Mode mode;
};

extern DownloadMethodKey downloadMethodKey;
extern DownloadKey cancelKey, fullKey, twoHourKey;
extern ActionKey clearEventsKey;
