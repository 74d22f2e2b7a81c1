#include "kest/display/devices/navigation/navclients.h"

NavClients navClients;
