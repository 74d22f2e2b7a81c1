#include "kest/display/instruments/tasks/readers.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"

AttitudeReaders attitudeReaders;
VerticalReaders altitudeReaders, vsiReaders;
AirspeedReaders airspeedReaders;
AnnunciatorReaders annunciatorReaders;

bool VerticalReaders::IsCutOff() const
{
    return DatabusDriver::Instance().IsCopilotChassis() && companion.IsLinkLost();
}
