#pragma once

#include <string_view>

namespace Layer {

// In any letter case; '*' stands for any characters, '?' for one.
bool Matches(std::string_view name, std::string_view pattern);

}
