// Formatted text for those who bring their own window.
#include "platform/richtext/doors.h"

// The services can't be made part of an outer object.
EXPORTED HRESULT CreateTextServices(IUnknown* outer, ITextHost* host, IUnknown** services)
{
    if (outer || !host || !services)
        return E_INVALIDARG;
    *services = Layer::NewTextServices(*host);
    return S_OK;
}

EXPORTED HRESULT Ordinal4(IUnknown*, ITextHost*, IUnknown**) __attribute__((alias("CreateTextServices")));
