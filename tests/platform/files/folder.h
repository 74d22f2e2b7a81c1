// An empty folder of its own for each test, which is also the current one and holds the user's drive.
#pragma once

#include "tests/temporaryfolder.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

class InFolder : public testing::Test {
protected:
    InFolder()
    {
        fs::current_path(folder);
        setenv("LAYER_DRIVES", (folder / "drives").c_str(), 1);
    }

    ~InFolder() override { fs::current_path("/"); }

    void Write(const fs::path& path, const std::string& content)
    {
        if (path.has_parent_path())
            fs::create_directories(path.parent_path());
        std::ofstream(path) << content;
    }

    std::string Read(const fs::path& path)
    {
        std::ostringstream content;
        content << std::ifstream(path).rdbuf();
        return content.str();
    }

    // The test's folder as the program sees it: "C:\tmp\trainer-test-abc".
    std::string Shown()
    {
        std::string shown = "C:" + folder.string();
        std::replace(shown.begin(), shown.end(), '/', '\\');
        return shown;
    }

private:
    const TemporaryFolder temporary;

protected:
    const fs::path folder = temporary;
};
