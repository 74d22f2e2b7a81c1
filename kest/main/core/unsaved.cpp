#include "kest/main/core/unsaved.h"

#include <openfile.h>
#include <winbase.h>

bool NoteUnsaved(const std::string& copy, const std::string& file)
{
    return UnsavedFile(copy) == file || ReplaceWholeFile(copy + unsavedNote, file);
}

void ForgetUnsaved(const std::string& copy) { DeleteFileA((copy + unsavedNote).c_str()); }

std::string UnsavedFile(const std::string& copy)
{
    return OpenFilePath(copy, "rb") ? ReadWholeFile(copy + unsavedNote).value_or("") : "";
}
