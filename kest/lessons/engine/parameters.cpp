#include "kest/lessons/engine/parameters.h"

#include "kest/lessons/engine/engine.h"
#include "kest/lessons/engine/nameddialog.h"
#include "kest/lessons/model/boxes.h"

namespace {

enum Id { nameField = 102, descriptionField, valueField, typeBox, list, addButton, editButton, deleteButton };

using Parameters = std::vector<YLPE_LessonParam>;

struct EditedParameters {
    Parameters parameters;
    std::vector<std::string> oldNames {}; // of each; empty for a new one
};

class ParameterDialog : public LessonDialog {
public:
    ParameterDialog(HWND window, Named<YLPE_LessonParam>& parameter)
        : LessonDialog(window)
        , parameter(parameter)
    {
        const char* const types[] = { "Number", "Text string" };
        BindText(nameField, parameter.value.name, longestName);
        BindText(descriptionField, parameter.value.description, longestName);
        BindChoice(typeBox, parameter.value.type, types);
        BindText(valueField, parameter.value.value, longestName);
    }

private:
    bool Accept() override
    {
        auto& [name, description, type, value] = parameter.value;
        if (name.empty() || !parameter.HasFreeName()) {
            YLPE_ErrorBox("A parameter needs a name that no other one has");
            return false;
        }
        return type == YLPE_LessonParam::text || value.empty() || TakeNumber(value);
    }

    Named<YLPE_LessonParam>& parameter;
};

class ParameterListDialog : public LessonDialog {
public:
    ParameterListDialog(HWND window, EditedParameters& edited)
        : LessonDialog(window)
        , parameters(edited.parameters)
        , oldNames(edited.oldNames)
    {
        BindButton(addButton, [this] { Add(); });
        BindButton(editButton, [this] { EditSelected(); });
        BindButton(deleteButton, [this] {
            if (Selection(list) < 0)
                return;
            parameters.erase(parameters.begin() + Selection(list));
            oldNames.erase(oldNames.begin() + Selection(list));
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

    void OnCommand(int id, int code) override
    {
        if (id != list || code != LBN_DBLCLK)
            return;
        EditSelected();
        Refresh();
    }

    bool Edit(YLPE_LessonParam& parameter)
    {
        return EditNamed<ParameterDialog>("LPE_ParamDlg", parameter, parameters, dialog);
    }

    void EditSelected()
    {
        if (Selection(list) >= 0)
            Edit(parameters[Selection(list)]);
    }

    void Add()
    {
        YLPE_LessonParam added;
        if (!Edit(added))
            return;
        parameters.push_back(added);
        oldNames.emplace_back();
        Refresh();
        Send(list, LB_SETCURSEL, parameters.size() - 1);
    }

    Parameters& parameters;
    std::vector<std::string>& oldNames;
};

}

bool YLPE_ParamListDlg(YLPE_Lesson& lesson, HWND parent)
{
    EditedParameters copy = { lesson.parameters };
    for (const YLPE_LessonParam& parameter : copy.parameters)
        copy.oldNames.push_back(parameter.name);
    constexpr DLGPROC procedure = LessonDialog::Procedure<ParameterListDialog, EditedParameters>;
    if (YLPE_LoadDialog("LPE_ParamListDlg", parent, procedure, &copy, true) != IDOK)
        return false;

    ParameterNames renamed;
    for (size_t index = 0; index < copy.parameters.size(); index++) {
        if (const std::string& old = copy.oldNames[index]; !old.empty() && old != copy.parameters[index].name)
            renamed[old] = copy.parameters[index].name;
    }
    if (!renamed.empty())
        engine.renamedParameters.push_back(renamed);
    lesson.parameters = std::move(copy.parameters);
    return true;
}
