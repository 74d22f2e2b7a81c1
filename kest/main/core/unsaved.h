// What an author has changed and not saved. Its working copy lies in the trainer's own temporary folder, with
// a note beside it that names the file it belongs to. Both outlive the program; the editor offers them when
// it opens next.
#pragma once

#include <string>

constexpr auto unsavedNote = ".unsaved"; // behind the copy's name

bool NoteUnsaved(const std::string& copy, const std::string& file);
void ForgetUnsaved(const std::string& copy); // the copy itself stays
std::string UnsavedFile(const std::string& copy); // empty when nothing is unsaved

// The same, but where nothing is unsaved, copy first gets the work that another, ended trainer has left.
std::string FindUnsaved(const std::string& copy);
