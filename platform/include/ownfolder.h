// Folders that one running program has to itself, in a place that others share: on this machine, or on any
// with the same home. Its owner holds a lock in it, which goes with him however he ends.
#pragma once

#include <openfile.h>
#include <string>
#include <vector>

#pragma GCC visibility push(default)

struct OwnFolder {
    std::string path; // empty where none could be had
    FilePointer lock;
};

// "PARENT\NAME1", or the next one that nobody has now, with all that still lies in it. There are more only
// where several have run at once; then those that this machine has made come first.
OwnFolder TakeFolder(const std::string& parent, std::string_view name = "trainer-");

// All that there are, whether anybody has them or not.
std::vector<std::string> FoldersWithOwners(const std::string& parent, std::string_view name = "trainer-");

// Nothing while the folder has a living owner.
FilePointer HoldFolder(const std::string& folder);

// A file that only says that its owner lives; made where there is none. Nothing while somebody else holds it,
// with the error ERROR_NOT_OWNER, or where the disk knows no locks.
FilePointer HoldFile(const std::string& path);

#pragma GCC visibility pop
