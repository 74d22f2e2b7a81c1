// The two forms of a lesson file. Each function gives an error text, or an empty one.
#pragma once

#include "kest/lessons/model/fields.h"

void ListFields(LessonFields& fields, YLPE_Lesson& lesson);

std::string ReadLpn(std::string_view file, const std::string& folder, YLPE_Lesson& lesson);
std::string WriteLpn(std::string& file, const std::string& folder, YLPE_Lesson& lesson);

std::string ReadXlp(std::string_view file, const std::string& folder, YLPE_Lesson& lesson);
std::string WriteXlp(std::string& file, const std::string& folder, YLPE_Lesson& lesson);
// Whether an .xlp file has comments or other entries, which are lost when the lesson is saved.
bool HasMoreThanLesson(const std::string& file);
