#include "kest/lessons/engine/parameters.h"

#include "kest/lessons/engine/dialog.h"
#include "kest/lessons/model/boxes.h"

namespace {

enum Id { nameField = 102, descriptionField, valueField, typeBox, list, addButton, editButton, deleteButton };

using Parameters = std::vector<YLPE_LessonParam>;

class ParameterDialog : public LessonDialog {
public:
    ParameterDialog(HWND window, YLPE_LessonParam& parameter)
        : LessonDialog(window)
    {
        const char* const types[] = { "Number", "Text string" };
        BindText(nameField, parameter.name, longestName);
        BindText(descriptionField, parameter.description, longestName);
        BindChoice(typeBox, parameter.type, types);
        BindText(valueField, parameter.value, longestName);
    }
};

class ParameterListDialog : public LessonDialog {
public:
    ParameterListDialog(HWND window, Parameters& parameters)
        : LessonDialog(window)
        , parameters(parameters)
    {
        BindButton(addButton, [this] { Edit(int(this->parameters.size())); });
        BindButton(editButton, [this] { Edit(Selection(list)); });
        BindButton(deleteButton, [this] {
            if (Selection(list) >= 0)
                this->parameters.erase(this->parameters.begin() + Selection(list));
        });
    }

private:
    void Update() override
    {
        std::vector<std::string> lines;
        for (const auto& [name, description, type, value] : parameters)
            lines.push_back(name + " = " + value + (description.empty() ? "" : "  (" + description + ")"));
        FillList(list, lines);
    }

    bool IsFree(const std::string& name, int own) const
    {
        for (int index = 0; index < int(parameters.size()); index++) {
            if (index != own && parameters[index].name == name)
                return false;
        }
        return !name.empty();
    }

    // Behind the last one stands a new one.
    void Edit(int index)
    {
        if (index < 0)
            return;
        const bool isNew = index == int(parameters.size());
        YLPE_LessonParam edited = isNew ? YLPE_LessonParam() : parameters[index];
        while (YLPE_LoadDialog(
                   "LPE_ParamDlg", dialog, Procedure<ParameterDialog, YLPE_LessonParam>, &edited, true)
            == IDOK) {
            if (IsFree(edited.name, index)) {
                (isNew ? parameters.emplace_back() : parameters[index]) = edited;
                return;
            }
            YLPE_ErrorBox("A parameter needs a name that no other one has");
        }
    }

    Parameters& parameters;
};

}

bool YLPE_ParamListDlg(YLPE_Lesson& lesson, HWND parent)
{
    Parameters copy = lesson.parameters;
    if (YLPE_LoadDialog(
            "LPE_ParamListDlg", parent, LessonDialog::Procedure<ParameterListDialog, Parameters>, &copy, true)
        != IDOK)
        return false;
    lesson.parameters = std::move(copy);
    return true;
}
