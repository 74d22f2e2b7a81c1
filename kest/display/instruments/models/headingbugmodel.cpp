#include "kest/display/instruments/models/headingbugmodel.h"

#include "kest/display/devices/navigation/navclients.h"
#include "kest/display/instruments/tasks/readers.h"
#include "kest/generic/include/toint32.h"

HeadingBugModel headingBugModel;

void HeadingBugModel::Set()
{
    try {
        SetHeading(ToInt32(Finite(navClients.ahrs1.GetMagHeading()) + 0.5));
    } catch (Bel::Client::Exception& exception) {
        exception.AddContext("in HeadingBugModel::Set");
    }
}

void HeadingBugModel::SetHeading(int degrees)
{
    int rest = degrees % 360;
    value = rest > 0 ? rest : rest + 360;
}
