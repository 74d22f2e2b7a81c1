#pragma once

#include <string>
#include <sys/stat.h>
#include <windef.h>

namespace Layer {

DWORD AttributesOf(const std::string& name, const struct stat& status);

}
