#include "kest/main/core/unsaved.h"

#include <ownfolder.h>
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

std::string FindUnsaved(const std::string& copy)
{
    if (std::string file = UnsavedFile(copy); !file.empty())
        return file;
    const std::string folder = copy.substr(0, copy.rfind('\\')), name = copy.substr(folder.size());
    for (const std::string& other : FoldersWithOwners(folder.substr(0, folder.rfind('\\')))) {
        const std::string left = other + name;
        if (UnsavedFile(left).empty())
            continue;
        const FilePointer lock = HoldFolder(other);
        const std::string file = lock ? UnsavedFile(left) : "";
        if (file.empty() || !CopyFileA(left.c_str(), copy.c_str(), FALSE) || !NoteUnsaved(copy, file))
            continue;
        ForgetUnsaved(left);
        return file;
    }
    return "";
}
