// What the editor may overwrite: others may have changed the same file meanwhile, with any program.
#pragma once

#include <string>

bool IsNewer(const std::string& file, const std::string& other);

// Both ask the author, or tell him, where something would be lost. False when the file is to stay.
bool MayReplace(const std::string& file, size_t knownContent);
bool KeepNotes(const std::string& file); // comments, and what else isn't the lesson's
