// Line styles are only kept for the front end, which draws patterns itself: GDI's lines are always solid.
#include "vlxgdi/view.h"

static std::array<std::string, 255> styles; // each with its count in front; empty when free
static size_t nextFree; // where the next registration begins to look

int VGDIregisterLineStyle(const char* style)
{
    while (nextFree < styles.size() && !styles[nextFree].empty())
        nextFree++;
    if (nextFree == styles.size() || !style)
        return -1;
    VGDIsetLineStyle(int(nextFree), style);
    return int(nextFree++);
}

const char* VGDIgetLineStyle(int index)
{
    return size_t(index) < styles.size() && !styles[index].empty() ? styles[index].data() : nullptr;
}

void VGDIsetLineStyle(int index, const char* style)
{
    if (size_t(index) < styles.size() && style)
        styles[index].assign(style, 1 + BYTE(style[0]));
}
