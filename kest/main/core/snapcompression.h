// Snapshots are mostly zeros: each run of them is stored as a zero and its length.
#pragma once

#include <optional>
#include <string>
#include <string_view>

std::string SnapCompress(std::string_view file);
bool SnapIsCompressed(std::string_view stored);
// What the stored bytes give beyond the size that they promise is dropped. A file that has been cut gives
// less.
std::optional<std::string> SnapDecompress(std::string_view stored);
