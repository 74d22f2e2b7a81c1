// For tests: the multi-function display's own end of its ports.
#pragma once

#include "outside/kr7300/kr7300.h"

#include <functional>
#include <string_view>

class [[gnu::visibility("default")]] KR7300FarEnd
{
public:
    explicit KR7300FarEnd(KR7300 & display)
        : unit(*display.unit)
    {
    }

    // Hears all that is sent to the display, on the sender's thread. To be set while nobody sends.
    void Listen(std::function<void(std::string_view port, std::string_view bytes)> listener);
    void Send(const char* port, std::string_view bytes); // to the host
    void Feed(const char* port, std::string_view bytes); // to the display, as if from the host

    void Break(const char* port);
    void Restore(const char* port); // for the host the port stays broken until it disconnects

    int Repositions() const;
    int Pictures() const; // drawn so far

private:
    Mfd::Unit& unit;
};
