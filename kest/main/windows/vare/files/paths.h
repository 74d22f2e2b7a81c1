// Paths of panel files and their like.
#pragma once

#include <string>
#include <string_view>

// The file's name without folder and extension; empty when it has no extension.
std::string IBISbaseName(std::string_view path);

// A path that is relative to a folder, as a full one.
std::string IBISresolvePath(const std::string& folder, std::string_view relative);

// The way from a folder to a target, in capitals; the whole target when they have nothing in common.
std::string IBISmakeRelativePath(const std::string& folder, const std::string& target);
