// Every task of the flight display, and the two schedules that they run in.
#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databuspumptask.h"
#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/dualportcontroller.h"
#include "kest/display/devices/adahrs/adahrstask.h"
#include "kest/display/devices/arinc/airdataoutputtask.h"
#include "kest/display/devices/arinc/arincinputtask.h"
#include "kest/display/devices/arinc/navdataoutputtask.h"
#include "kest/display/devices/autopilot/s55apserver.h"
#include "kest/display/devices/companion/companionpfdtask.h"
#include "kest/display/devices/engine/enginedatatask.h"
#include "kest/display/devices/engine/engineserialtask.h"
#include "kest/display/devices/engine/fuellinktask.h"
#include "kest/display/devices/receivers/gpstasks.h"
#include "kest/display/devices/receivers/vhftasks.h"
#include "kest/display/host/application.h"
#include "kest/display/host/frametasks.h"
#include "kest/display/host/log.h"
#include "kest/display/host/serialtasks.h"
#include "kest/display/instruments/tasks/airspeedtask.h"
#include "kest/display/instruments/tasks/altitudetask.h"
#include "kest/display/instruments/tasks/annunciatortask.h"
#include "kest/display/instruments/tasks/attitudetask.h"
#include "kest/display/instruments/tasks/enginedisplaytask.h"
#include "kest/display/instruments/tasks/navdisplaytask.h"
#include "kest/display/instruments/tasks/vsitask.h"
#include "kest/display/maintenance/bezel/bezeltask.h"
#include "kest/display/maintenance/bezel/shelltask.h"
#include "kest/display/maintenance/download/arincfileserver.h"
#include "kest/display/maintenance/download/serialfileserver.h"
#include "kest/display/maintenance/recording/fdrtask.h"
#include "kest/display/maintenance/recording/healthserver.h"
#include "kest/display/maintenance/setuptask.h"
#include "kest/display/maintenance/storage/flashmanager.h"
#include "kest/display/maintenance/storage/hobbstimetask.h"

// In the order of their initialisation. The controller and the pump bring the data bus up for the others.
static const struct {
    const char* name;
    Task& task;
} tasks[] = {
    { "DualPortController", dualPortController },
    { "DatabusPumpTask", databusPumpTask },
    { "HealthServer", healthServer },
    { "HobbsTimeTask", hobbsTimeTask },
    { "SerialInputTask", serialInputTask },
    { "AdahrsTask", adahrsTask },
    { "AirspeedTask", airspeedTask },
    { "AltitudeTask", altitudeTask },
    { "AttitudeTask", attitudeTask },
    { "VsiTask", vsiTask },
    { "AnnunciatorTask", annunciatorTask },
    { "BezelTask", bezelTask },
    { "NavDisplayTask", navDisplayTask },
    { "FrameBeginTask", frameBeginTask },
    { "FrameEndTask", frameEndTask },
    { "ShellTask", shellTask },
    { "VHF2Task", vhf2Task },
    { "GPS2Task", gps2Task },
    { "VHF1Task", vhf1Task },
    { "GPS1Task", gps1Task },
    { "S55ApServer", s55ApServer },
    { "ArincInputTask", arincInputTask },
    { "AirDataOutputTask", airDataOutputTask },
    { "NavDataOutputTask", navDataOutputTask },
    { "CompanionPfdTask", companionPfdTask },
    { "EngineDisplayTask", engineDisplayTask },
    { "EngineDataTask", engineDataTask },
    { "EngineSerialTask", engineSerialTask },
    { "FuelLinkTask", fuelLinkTask },
    { "FdrTask", fdrTask },
    { "EngineDauInputTask", engineDauInputTask },
    { "FlashManager", flashManager },
    { "SetupTask", setupTask },
    { "SerialFileServer", serialFileServer },
    { "ArincFileServer", arincFileServer },
};

PfdApplication& PfdApplication::Instance()
{
    static PfdApplication application;
    return application;
}

bool PfdApplication::Init()
{
    for (const auto& [name, task] : tasks) {
        if (!task.Init()) {
            DisplayLog("%s::Init failed", name);
            return false;
        }
    }
    return true;
}

bool PfdApplication::Schedule()
{
    AddSchedule(MaintenanceSchedule); // move no task to another group: many count time in cycles
    AddGroup(Group200Hz, { &serialInputTask, &serialFileServer });
    AddGroup(Group100Hz, {});
    AddGroup(Group50Hz, // the order within a group is free where nothing is drawn
        { &flashManager, &adahrsTask, &dualPortController, &databusPumpTask, &healthServer, &engineDataTask,
            &navDataOutputTask });
    AddGroup(Group25Hz, { &vhf1Task, &vhf2Task, &s55ApServer, &gps2Task, &gps1Task, &airDataOutputTask });
    AddGroup(Group20Hz, { &frameBeginTask, &setupTask, &frameEndTask, &arincInputTask });
    AddGroup(Group10Hz, { &shellTask, &hobbsTimeTask, &arincFileServer });

    AddSchedule(NormalSchedule);
    AddGroup(Group200Hz, { &serialInputTask });
    AddGroup(Group100Hz, {});
    AddGroup(Group50Hz,
        { &flashManager, &adahrsTask, &dualPortController, &databusPumpTask, &healthServer, &companionPfdTask,
            &engineSerialTask, &engineDauInputTask, &navDataOutputTask });
    AddGroup(Group25Hz,
        { &engineDataTask, &vhf1Task, &vhf2Task, &s55ApServer, &gps2Task, &gps1Task, &airDataOutputTask,
            &fdrTask });
    AddGroup(Group20Hz, // each task draws over those before it; full: one more, and the last is left out
        { &frameBeginTask, &attitudeTask, &bezelTask, &altitudeTask, &airspeedTask, &vsiTask, &navDisplayTask,
            &annunciatorTask, &engineDisplayTask, &frameEndTask });
    AddGroup(Group10Hz, { &shellTask, &hobbsTimeTask, &fuelLinkTask });

    SelectSchedule(NormalSchedule);
    return true;
}
