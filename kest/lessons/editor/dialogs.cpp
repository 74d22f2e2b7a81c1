#include "kest/lessons/editor/dialogs.h"

#include "kest/components/print.h"
#include "kest/lessons/engine/engine.h"
#include "kest/lessons/engine/nameddialog.h"
#include "kest/lessons/model/paths.h"

namespace {

enum Id { nameField = 102, descriptionField, sizeText, backgroundButton = 107 };

class SegmentDialog : public LessonDialog {
public:
    SegmentDialog(HWND window, Named<YLPE_Segment>& segment)
        : LessonDialog(window)
        , segment(segment)
    {
        BindText(nameField, segment.value.name, longestField);
        BindText(descriptionField, segment.value.description, longestName);
        BindButton(backgroundButton, [this] { SetText(nameField, std::string(backgroundSegmentName)); });
    }

private:
    // Jumps and the player would find only the first of the two.
    bool Accept() override
    {
        if (segment.value.name.empty() || segment.HasFreeName())
            return true;
        YLPE_ErrorBox("Another segment has this name");
        return false;
    }

    Named<YLPE_Segment>& segment;
};

class PropertiesDialog : public LessonDialog {
public:
    PropertiesDialog(HWND window, std::string& databaseFolder)
        : LessonDialog(window)
        , databaseFolder(databaseFolder)
    {
        SetText(sizeText, Printed("%d x %d", engine.lesson->designWidth, engine.lesson->designHeight));
        BindText(nameField, databaseFolder, longestName);
    }

private:
    bool Accept() override
    {
        databaseFolder = AbsoluteName(FolderOf(engine.lesson->fileName), Text(nameField));
        const DWORD attributes = GetFileAttributesA(databaseFolder.c_str());
        const bool isFolder = attributes != INVALID_FILE_ATTRIBUTES && attributes & FILE_ATTRIBUTE_DIRECTORY;
        if (databaseFolder.empty() || isFolder)
            return true;
        YLPE_ErrorBox("There is no such folder");
        return false;
    }

    std::string& databaseFolder;
};

}

bool EditSegment(YLPE_Segment& segment, HWND parent)
{
    return EditNamed<SegmentDialog>("LPE_SegmentDlg", segment, engine.lesson->segments, parent);
}

bool EditProperties(YLPE_Lesson& lesson, HWND parent)
{
    constexpr DLGPROC procedure = LessonDialog::Procedure<PropertiesDialog, std::string>;
    std::string folder = lesson.databaseFolder;
    if (YLPE_LoadDialog("LPE_PropertiesDlg", parent, procedure, &folder, true) != IDOK)
        return false;
    lesson.databaseFolder = folder;
    return true;
}
