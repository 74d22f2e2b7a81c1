#pragma once

#include "script.h"

#include <span>

// Compiles the menu that begins in line `at` for LoadMenuA, and leaves `at` on its 'end'. An item has two
// words (flags, command) and a text with its zero. A sub-menu's items follow its title; MF_END ends a menu.
std::string CompileMenu(std::span<const Line> lines, size_t& at);
