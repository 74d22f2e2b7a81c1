#include "kest/main/core/simsettings.h"

SimSettingsRecord SimSettings;
