// What the desktop makes of a path.
#pragma once

#include <optional>
#include <string>
#include <winbase.h>

#include "platform/shell/icons.h"

namespace Layer {

bool IsLinkName(std::string_view path);
ShellIcon IconOf(const std::string& path, DWORD attributes);
std::string DisplayName(const std::string& path);

// Where a link leads, through further links too; none when that isn't there or it leads in a circle.
std::optional<std::string> LinkTarget(const std::string& link);

}
