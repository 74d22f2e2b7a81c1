// A learning management system that keeps what it is told.
#include <map>
#include <string>
#include <windows.h>

static std::map<std::string, std::string> values;

EXPORTED int LMSInitialize(const char*) { return 1; }
EXPORTED int LMSFinish(const char*) { return 1; }
EXPORTED int LMSCommit(const char*) { return 1; }
EXPORTED const char* LMSGetValue(const char* element) { return values[element].c_str(); }

EXPORTED int LMSSetValue(const char* element, const char* value)
{
    values[element] = value;
    return 1;
}
