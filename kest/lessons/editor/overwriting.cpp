#include "kest/lessons/editor/overwriting.h"

#include "kest/lessons/files/forms.h"
#include "kest/lessons/model/boxes.h"
#include "kest/lessons/model/paths.h"
#include "kest/main/core/filetime.h"

bool IsNewer(const std::string& file, const std::string& other) { return WrittenAt(file) > WrittenAt(other); }

bool MayReplace(const std::string& file, size_t knownContent)
{
    const size_t content = ContentOf(file);
    return content == 0 || content == knownContent
        || YLPE_WarningBox("The file has been changed since it was opened. Overwrite it?") == IDYES;
}

static std::string CopyBeside(const std::string& file)
{
    constexpr int mostCopies = 100;
    for (int number = 1; number <= mostCopies; number++) {
        const std::string copy = file + ".bak" + (number == 1 ? "" : std::to_string(number));
        if (CopyFileA(file.c_str(), copy.c_str(), TRUE))
            return copy;
    }
    return "";
}

bool KeepNotes(const std::string& file)
{
    if (!HasExtension(file, ".xlp") || !HasMoreThanLesson(file))
        return true;
    const std::string lost = "The file " + NameOf(file)
        + " has comments or other entries that aren't part of the lesson, and the editor doesn't save "
          "them.\n";
    const std::string copy = CopyBeside(file);
    if (copy.empty())
        return YLPE_WarningBox(lost + "Save the lesson without them?") == IDYES;
    MessageBoxA(BoxOwner(), (lost + "The file as it was is now " + NameOf(copy) + ".").c_str(),
        "Lesson Plan Editor", MB_OK | MB_SYSTEMMODAL | MB_ICONINFORMATION);
    return true;
}
