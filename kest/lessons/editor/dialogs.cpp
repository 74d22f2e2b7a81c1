#include "kest/lessons/editor/dialogs.h"

#include "kest/components/print.h"
#include "kest/lessons/engine/dialog.h"
#include "kest/lessons/engine/engine.h"

namespace {

enum Id { nameField = 102, descriptionField, sizeText, backgroundButton = 107 };

class SegmentDialog : public LessonDialog {
public:
    SegmentDialog(HWND window, YLPE_Segment& segment)
        : LessonDialog(window)
    {
        BindText(nameField, segment.name, 249);
        BindText(descriptionField, segment.description, longestName);
        BindButton(backgroundButton, [this] { SetText(nameField, std::string(backgroundSegmentName)); });
    }
};

class PropertiesDialog : public LessonDialog {
public:
    PropertiesDialog(HWND window, std::string& databaseFolder)
        : LessonDialog(window)
    {
        SetText(sizeText, Printed("%d x %d", engine.lesson->designWidth, engine.lesson->designHeight));
        BindText(nameField, databaseFolder, longestName);
    }
};

template <typename Dialog, typename Value> bool EditCopy(const char* name, Value& value, HWND parent)
{
    Value copy = value;
    if (YLPE_LoadDialog(name, parent, LessonDialog::Procedure<Dialog, Value>, &copy, true) != IDOK)
        return false;
    value = std::move(copy);
    return true;
}

}

bool EditSegment(YLPE_Segment& segment, HWND parent)
{
    return EditCopy<SegmentDialog>("LPE_SegmentDlg", segment, parent);
}

bool EditProperties(YLPE_Lesson& lesson, HWND parent)
{
    return EditCopy<PropertiesDialog>("LPE_PropertiesDlg", lesson.databaseFolder, parent);
}
