// Folders that the program makes and empties for itself.
#pragma once

#include <ownfolder.h>
#include <string>

bool SetSnapshotFolder(const std::string& folder); // makes it, and then it is PATH_SNP
std::string FullPath(const std::string& path);

// An emptied folder that no other trainer uses, on this machine or another. It lies below the given one, or
// in the machine's temporary folder when that can't be.
OwnFolder TakeTemporaryFolder(const std::string& shared);

// Deletes the files in it but those that outlive the program: unsaved work and the quick slots.
void PurgeFolder(const std::string& folder);
