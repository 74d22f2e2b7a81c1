// Folders that the program makes and empties for itself.
#pragma once

#include <ownfolder.h>
#include <string>

bool SetSnapshotFolder(const std::string& folder); // makes it, and then it is PATH_SNP
std::string FullPath(const std::string& path);

// One below the given folder that no other trainer has, wherever that runs, emptied. Where none can be made
// there, it lies in the machine's own temporary folder.
OwnFolder TakeTemporaryFolder(const std::string& shared);

// Deletes the files in it but those that outlive the program: unsaved work and the quick slots.
void PurgeFolder(const std::string& folder);
