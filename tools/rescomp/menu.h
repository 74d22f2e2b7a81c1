#pragma once

#include "script.h"

#include <span>

// The menu that begins in line `at`, which is left on its 'end'. An item is two words, flags and command, and
// a text with its zero; the items of a sub-menu follow the item that opens it. MF_END closes each menu.
std::string CompileMenu(std::span<const Line> lines, size_t& at);
