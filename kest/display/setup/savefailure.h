// For those who can tell a person that the display's options aren't on the disk.
#pragma once

bool TakeSetupFailure(); // true when a save has failed since the last call
