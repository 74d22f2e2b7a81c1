// An empty folder, named by its path. It goes with all that is in it when the test has ended.
#pragma once

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

struct TemporaryFolder : std::string {
    TemporaryFolder()
        : std::string(std::filesystem::temp_directory_path() / "trainer-test-XXXXXX")
    {
        if (!mkdtemp(data()))
            throw std::runtime_error("no temporary folder can be made");
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    ~TemporaryFolder() { std::filesystem::remove_all(*this); }
    operator std::filesystem::path() const { return c_str(); }
};
