// Run-length compression: snapshots are mostly zeros, and a run of them is stored as a zero and its length.
#pragma once

#include <optional>
#include <string>
#include <string_view>

std::string SnapCompress(std::string_view file);
bool SnapIsCompressed(std::string_view stored);
// Bytes beyond the size that the header gives are dropped; a file that was cut short gives fewer.
std::optional<std::string> SnapDecompress(std::string_view stored);
