// Snapshots are mostly zeros: each run of them is stored as a zero and its length.
#pragma once

#include <optional>
#include <string>
#include <string_view>

std::string SnapCompress(std::string_view file);
bool SnapIsCompressed(std::string_view stored);
// Nothing when the stored bytes give less than they promise; more is dropped.
std::optional<std::string> SnapDecompress(std::string_view stored);
