// Names of a lesson's files: absolute in memory, relative to the lesson's folder in its file.
#pragma once

#include <string>

std::string FolderOf(const std::string& path); // without a separator at its end
std::string NameOf(const std::string& path); // without its folder
bool HasExtension(const std::string& path, const char* extension); // ".xlp", in any letter case
bool Exists(const std::string& path);
bool IsSameFile(const std::string& one, const std::string& other);
std::string ProgramFile(const char* name); // in the program folder
std::string LessonFolder(); // where the trainer's own lessons lie
constexpr const char* usersFolder = "C:\\trainer"; // what the user saves lies in it or below; see IsTheUsers

// The editor's lesson before it has a name, and the working copy, which has all unsaved changes.
constexpr const char* unnamedLesson = "noname.lpn";
std::string WorkingCopyFile();
constexpr char workingCopyName[] = "$temp$.lpn";

// A lesson whose file name is one has come from the web, and all its files have addresses too.
bool IsWebAddress(const std::string& name); // "http://" or "https://"
// For all that is shown or written: takes the passwords out of its addresses, and the session ids too.
std::string WithoutPasswords(std::string text);
std::string WithoutSession(std::string text); // without the session id of a learning management system
// Takes "user:password@" out of an address that has answered, never its host: it can't pose as another.
std::string WithoutUser(std::string address);

// An empty name stays empty. The folder may be a web address; "file://" begins a local path.
std::string AbsoluteName(const std::string& folder, const std::string& name);
std::string RelativeName(const std::string& folder, const std::string& name);

// A file in the lesson folder of another copy of the program becomes the same one of this copy, so a lesson
// that was copied from there keeps its pictures. Others stay, as do those below the lesson's own folder.
std::string WhereProgramIsNow(const std::string& lessonsFolder, const std::string& name);

// Finds a file that a lesson in this folder shows or plays: where it is named, or else below the folder, for
// both may have been copied to another machine.
std::string FindNamed(const std::string& folder, const std::string& name);

// A lesson may lie there as .lpn, .xlp or both. A jump that names a missing one means the other.
std::string OtherForm(const std::string& lesson); // empty for a name with another extension
std::string FormThatExists(const std::string& lesson);
