#include "kest/display/maintenance/pages/downloadkeys.h"

#include "kest/display/maintenance/pages/eventlogpage.h"
#include "kest/display/maintenance/recording/healthserver.h"
#include "kest/display/maintenance/setupports.h"

// Nothing is erased: the log gets a mark.
static void ClearEvents()
{
    setupPorts.Command(HealthCommand::logEvent, { EventRecord::logCleared, 0, 0, 0 });
    eventLogPage.ResetView();
}

DownloadMethodKey downloadMethodKey;
DownloadKey cancelKey({ 'A', "Cancel", "Download" }, DownloadCommand::cancel);
DownloadKey fullKey({ 'B', "Download-", "Full" }, DownloadCommand::full);
DownloadKey twoHourKey({ 'C', "Download-", "2hr" }, DownloadCommand::twoHours);
ActionKey clearEventsKey({ '4', "Clear", "Events", ClearEvents });

DownloadMethodKey::DownloadMethodKey()
    : OptionKey({
        .code = 'D',
        .caption = "Method",
        .value = [] { return downloadMethodKey.onBench ? "On Bench" : "In Aircraft"; },
        .step = [] { downloadMethodKey.onBench = !downloadMethodKey.onBench; },
    })
{
}

bool DownloadMethodKey::UsesArincPath() const
{
    return !onBench && (systemSetup.GetMake() == Make::piper || systemSetup.GetModel() == Model::mirage);
}

void DownloadKey::Press()
{
    using namespace DownloadCommand;
    setupPorts.Command(downloadMethodKey.UsesArincPath() ? toArincServer : toSerialServer,
        { mode, 0, 0, 0, 0, 0, 0, 0, 0, 0 });
    active = false;
}
