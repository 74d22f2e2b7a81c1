// The two ways to the rich text engine, which the libraries riched32 and riched20 offer to programs.
#pragma once

#include <textserv.h>

#pragma GCC visibility push(default)

namespace Layer {

constexpr auto richEditClass = "RichEdit"; // programs ask for it by this name

bool RegisterRichEdit(HINSTANCE library);
IUnknown* NewTextServices(ITextHost& host); // with a reference count of 1

}

#pragma GCC visibility pop
