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

static std::string TakeOver(const std::string& left, const std::string& copy)
{
    const std::string file = UnsavedFile(left);
    if (file.empty() || !CopyFileA(left.c_str(), copy.c_str(), FALSE) || !NoteUnsaved(copy, file))
        return "";
    ForgetUnsaved(left);
    return file;
}

std::string FindUnsaved(const std::string& copy)
{
    if (std::string file = UnsavedFile(copy); !file.empty())
        return file;
    const std::string folder = copy.substr(0, copy.rfind('\\')), name = copy.substr(folder.size());
    const std::string shared = folder.substr(0, folder.rfind('\\'));
    for (const std::string& other : FoldersWithOwners(shared)) {
        if (UnsavedFile(other + name).empty())
            continue;
        const FilePointer lock = HoldFolder(other);
        if (const std::string file = lock ? TakeOver(other + name, copy) : ""; !file.empty())
            return file;
    }
    return TakeOver(shared + name, copy); // where earlier versions left it
}
