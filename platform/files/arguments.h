// Command lines are one text here and a list of arguments for the operating system.
#pragma once

#include <string>
#include <vector>

namespace Layer {

// Blanks separate; quotes hold an argument together; a backslash counts as itself unless a quote follows.
std::vector<std::string> SplitArguments(const std::string& commandLine);
std::string JoinArguments(const std::vector<std::string>& arguments);

}
