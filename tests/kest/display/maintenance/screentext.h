// Reads what the display writes.
#pragma once

#include "tests/kest/display/maintenance/technician.h"

#include <gtest/gtest.h>

// The texts of the next picture in the order in which they are drawn, each followed by a bar.
std::string ScreenText(Technician& pfd);

testing::AssertionResult Shows(Technician& pfd, const std::string& text);
