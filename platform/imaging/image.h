// The image that callers hold a pointer to, and how such objects are handed out and deleted.
#pragma once

#include <gdiplus.h>

#include "platform/imaging/gif.h"

struct GpImage {
    Imaging::Pixmap pixmap; // of the active frame
    std::optional<Imaging::Gif> gif;
};

namespace Imaging {

// Hands a new object to the caller.
template <typename Object> GpStatus Give(Object object, Object** result)
{
    if (!result)
        return InvalidParameter;
    *result = new Object(std::move(object));
    return Ok;
}

template <typename Object> GpStatus Refuse(GpStatus reason, Object** result)
{
    if (result)
        *result = nullptr;
    return reason;
}

template <typename Object> GpStatus Delete(Object* object)
{
    const GpStatus status = object ? Ok : InvalidParameter;
    delete object;
    return status;
}

}
