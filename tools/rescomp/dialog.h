// Turns dialogs into dialog templates, the binary form that windows are made from.
#pragma once

#include "script.h"

#include <span>
#include <string>

// The lines start with the dialog's own; its "end" is left out.
std::string CompileDialog(std::span<const Line> lines);
