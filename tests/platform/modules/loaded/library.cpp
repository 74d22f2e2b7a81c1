#include <cstdlib>
#include <string>
#include <windows.h>

struct Life {
    std::string history = "constructed";
    std::string* report = nullptr;

    void Note(const char* event)
    {
        history += event;
        if (report)
            *report = history;
    }
    ~Life() { Note(", destroyed"); }
};

static Life life;

EXPORTED int LibraryMain(HINSTANCE library, DWORD reason)
{
    if (getenv("LIBRARY_REFUSES"))
        return FALSE;
    life.Note(reason == DLL_PROCESS_ATTACH ? ", attached" : ", detached");
    return library != nullptr;
}

EXPORTED const char* History() { return life.history.c_str(); }

EXPORTED void ReportTo(std::string* report) { life.report = report; }
