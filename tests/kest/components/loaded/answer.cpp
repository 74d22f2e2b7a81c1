// A library for the tests to load.
#include <windows.h>

EXPORTED int Answer() { return 42; }
