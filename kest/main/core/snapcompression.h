// Snapshots are mostly zeros: each run of them is stored as a zero and its length.
#pragma once

#include <optional>
#include <string>
#include <string_view>

std::string SnapCompress(std::string_view file);
bool SnapIsCompressed(std::string_view stored);
// Nothing when the stored bytes don't give the file that they promise.
std::optional<std::string> SnapDecompress(std::string_view stored);
