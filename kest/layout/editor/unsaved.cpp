// Changes that aren't saved yet also lie in a file of their own, and are offered when the window opens next.
#include "kest/layout/editor/clayout.h"

#include "kest/layout/editor/controls.h"
#include "kest/main/core/filetime.h"
#include "kest/main/core/simsettings.h"
#include "kest/main/core/unsaved.h"

#include <utility>

static std::string UnsavedCopy() { return SimSettings.PATH_TMP + "\\$layout$.cfg"; }

// A panel that is being dragged changes in every frame.
void CLAYOUT::KeepUnsaved()
{
    if (GetKeyState(VK_LBUTTON) < 0 || !std::exchange(hasUnkeptChanges, false))
        return;
    if (IBISwriteConfig(UnsavedCopy(), config))
        NoteUnsaved(UnsavedCopy(), config->fileName);
}

void CLAYOUT::ForgetUnsavedChanges()
{
    hasUnkeptChanges = false;
    ForgetUnsaved(UnsavedCopy());
}

void CLAYOUT::OfferUnsaved()
{
    const std::string left = FindUnsaved(UnsavedCopy());
    if (left.empty())
        return;
    // Another copy of the program, such as the version before, has a panel folder of its own.
    const std::string file = settings.InPanelFolder(FileTitle(left));
    const std::string question = "The changes to " + FileTitle(file) + " were not saved. Open them?";
    const int answer = Ask(input.mainWindow, question, MB_ICONINFORMATION | MB_YESNO);
    if (answer == IDNO)
        ForgetUnsavedChanges();
    if (answer != IDYES || !OpenConfig(UnsavedCopy()))
        return;
    NoteUnsaved(UnsavedCopy(), file);
    config->fileName = file;
    storedContent = WrittenAt(left) > WrittenAt(UnsavedCopy()) ? 0 : ContentOf(left);
    SetModified(true);
}
