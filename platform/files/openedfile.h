// What a file handle stands for.
#pragma once

#include <unistd.h>

#include "platform/base/handles.h"

namespace Layer {

class OpenedFile : public KernelObject {
public:
    OpenedFile(int number, bool mayWrite)
        : number(number)
        , mayWrite(mayWrite)
    {
    }
    ~OpenedFile() override { close(number); }

    const int number; // the operating system's
    const bool mayWrite;
};

}
