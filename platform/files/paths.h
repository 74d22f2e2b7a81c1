// Paths as the program knows them, "C:\folder\Name", and as the operating system does.
#pragma once

#include <string>
#include <vector>

namespace Layer {

struct PathParts {
    char drive; // lower case, 0 without one
    bool rooted;
    std::vector<std::string> names; // without "." and doubled separators; ".." only in front
};

PathParts SplitPath(const std::string& path);

// A native absolute path as the program gets to see it. NativePath leads back to the same file.
std::string ShownPath(const std::string& native);

// Names of everything in a native folder but "." and "..", in no order; none when it can't be read.
std::vector<std::string> ListFolder(const std::string& native);

// Folders of C: that always lie on the user's own drive, also when the system's root has one of that name.
bool IsTheUsers(const std::string& name);

// The native folder that drive C: shows beside the root of the file system.
std::string OwnDrive();

}
