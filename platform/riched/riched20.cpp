// Windowless rich text, for programs that draw it in a window of their own.
#include "platform/richtext/doors.h"

// Ordinal4, below, is for programs that ask for it by its number. No aggregation: outer must be null.
EXPORTED HRESULT CreateTextServices(IUnknown* outer, ITextHost* host, IUnknown** services)
{
    if (outer || !host || !services)
        return E_INVALIDARG;
    *services = Layer::NewTextServices(*host);
    return S_OK;
}

EXPORTED HRESULT Ordinal4(IUnknown*, ITextHost*, IUnknown**) __attribute__((alias("CreateTextServices")));
