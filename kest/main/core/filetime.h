#pragma once

#include <cstdint>
#include <string>

// When the file was last written; 0 when there is none. Only the order counts.
uint64_t WrittenAt(const std::string& file);
