#include "kest/navdb/settings.h"

#include "kest/main/core/simsettings.h"

NdbSettings ndbSettings;

bool NDBinit(unsigned loadMask)
{
    if (ndbSettings.folder.empty())
        ndbSettings.folder = SimSettings.PATH_NDB;
    if (ndbSettings.initialised)
        return true;
    ndbSettings.loadMask = loadMask;
    ndbSettings.initialised = true;
    return false;
}
