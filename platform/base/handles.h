// The table of kernel handles. A folder adds a kind of its own by deriving from KernelObject.
#pragma once

#include <memory>
#include <winbase.h>

namespace Layer {

class KernelObject {
public:
    virtual ~KernelObject() = default;
};

HANDLE NewHandle(std::shared_ptr<KernelObject> object);

size_t HandleCount();

// The object stays alive while the caller holds it, also when another thread closes the handle. Null, with
// ERROR_INVALID_HANDLE, for a handle that was never given out or is closed.
std::shared_ptr<KernelObject> FindObject(HANDLE handle);

// The same for one kind; a handle of another kind is just as invalid.
template <typename Kind> std::shared_ptr<Kind> FindObject(HANDLE handle)
{
    auto object = std::dynamic_pointer_cast<Kind>(FindObject(handle));
    if (!object)
        SetLastError(ERROR_INVALID_HANDLE);
    return object;
}

}
