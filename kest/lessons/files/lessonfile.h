// Lesson files. The extension chooses the form: ".xlp" is XML, anything else the binary form of ".lpn".
#pragma once

#include "kest/lessons/model/lesson.h"

#include <openfile.h>

enum LoadFlags { loadAloud, loadQuietly };

// A file that is damaged is refused whole, with a message, and the lesson stays as it was.
// The names in a working copy are relative to the folder of the lesson that it stands for.
bool YLPE_LessonLoad(const std::string& file, YLPE_Lesson& lesson, LoadFlags flags = loadAloud,
    const std::string& standsFor = "");
bool YLPE_LessonSave(const std::string& file, YLPE_Lesson& lesson, const std::string& standsFor = "");
void YLPE_LessonFree(YLPE_Lesson& lesson);

// The lesson itself and every file that it names are opened through these. What has a web address is
// downloaded first, by itself or in a cabinet of its name; a cabinet stands for its last file.
FilePointer YLPE_OpenLessonFile(const std::string& name, const char* mode);
std::optional<std::string> ReadLessonFile(const std::string& name);
// The local path, for callers that open the file themselves; empty on failure. Many servers send a web page
// in place of a missing file, so pages are refused unless a document is wanted.
enum class WebPages { areRefused, areWanted };
std::string LocalLessonFile(const std::string& name, WebPages pages = WebPages::areRefused);
