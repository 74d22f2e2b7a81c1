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
constexpr const char* usersFolder = "C:\\trainer"; // for what users save; platform/files/paths.cpp names it

// The editor's lesson before it has a name, and the working copy, which has all unsaved changes.
constexpr const char* unnamedLesson = "noname.lpn";
std::string WorkingCopyFile();
constexpr char workingCopyName[] = "$temp$.lpn";

// A lesson from the web has an address as its file name, and so have all files that it names.
bool IsWebAddress(const std::string& name); // "http://" or "https://"
// For all that is shown or written: takes the passwords out of its addresses, and the session ids too.
std::string WithoutPasswords(std::string text);
std::string WithoutSession(std::string text); // without the session id of a learning management system
// Takes only "user:password@" out of an address that has answered, so that people see the true host.
std::string WithoutUser(std::string address);

// An empty name stays empty. The folder may be a web address; "file://" begins a local path.
std::string AbsoluteName(const std::string& folder, const std::string& name);
std::string RelativeName(const std::string& folder, const std::string& name);

// Turns a name in the lesson folder of another copy of the program into the same name in this copy's, so that
// a lesson that was copied from there keeps its pictures. Names below the lesson's own folder stay.
std::string WhereProgramIsNow(const std::string& lessonsFolder, const std::string& name);

// Finds a file that a lesson in this folder shows or plays: where its name says, or else below the folder,
// for the lesson may have been copied to another machine together with the file.
std::string FindNamed(const std::string& folder, const std::string& name);

// A lesson may exist as .lpn, as .xlp or as both. A jump to a form that is missing leads to the other.
std::string OtherForm(const std::string& lesson); // empty for a name with another extension
std::string FormThatExists(const std::string& lesson);
