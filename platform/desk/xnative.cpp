#include "platform/desk/xnative.h"

std::vector<unsigned long> Layer::PropertyOf(Display* display, ::Window window, const char* name)
{
    constexpr long most = 10'000;
    Atom type;
    int bits = 0;
    unsigned long count = 0, rest;
    unsigned char* data = nullptr;
    XGetWindowProperty(display, window, XInternAtom(display, name, False), 0, most, False, AnyPropertyType,
        &type, &bits, &count, &rest, &data);
    const auto* numbers = reinterpret_cast<const unsigned long*>(data); // X gives 32-bit values as long
    const std::vector<unsigned long> all(numbers, numbers + (bits == 32 && data ? count : 0));
    if (data)
        XFree(data);
    return all;
}
