// The one configuration file of the time before user.cfg and options.dat. It isn't read at the start.
#pragma once

// Fills SimSettings. False, after a message, for a file that is missing or of another kind.
bool ReadLegacyConfig(const char* path);
