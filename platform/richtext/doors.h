// The two ways to the engine, for the libraries that offer them by name.
#pragma once

#include <textserv.h>

#pragma GCC visibility push(default)

namespace Layer {

constexpr auto richEditClass = "RichEdit";

bool RegisterRichEdit(HINSTANCE library);
IUnknown* NewTextServices(ITextHost& host); // with one user

}

#pragma GCC visibility pop
