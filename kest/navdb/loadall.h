// Loads and frees whole databases.
#pragma once

#include <string>

// Exchanges the database for that of a folder. If a file there fails, the previous folder is loaded again and
// the answer is false.
bool NDBloadAll(std::string folder);
bool NDBloadAll(const char* folder); // null only frees the database
// Loads what can be loaded from the database folder; each failure has been reported.
void NDBloadAvailable();
void NDBfreeAll();

double NDBmemoryUsage(); // MB, also shown to the user
