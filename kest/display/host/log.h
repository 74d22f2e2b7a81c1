// One line for the debugger's output, under the display's name.
#pragma once

[[gnu::format(printf, 1, 2)]] void DisplayLog(const char* format, ...);
