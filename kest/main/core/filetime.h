#pragma once

#include <cstdint>
#include <string>

size_t ContentOf(const std::string& file); // a hash of its bytes; 0 for no file

// When the file was last written; 0 when there is none. Only the order counts.
uint64_t WrittenAt(const std::string& file);
