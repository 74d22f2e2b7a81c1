#pragma once

#include <windef.h>

namespace Layer {

struct Monitor {
    RECT whole, free; // free: what the desktop's own bars leave
};

}
