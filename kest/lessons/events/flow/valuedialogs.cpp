#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/engine/parameters.h"
#include "kest/lessons/events/flow/values.h"

namespace {

// Each of the four dialogs has one or two of three fields: outside variable, lesson parameter, expression.
class ValueDialog : public EventDialog {
protected:
    enum Id { lmsLabel = 102, lmsBox, parameterBox, parametersButton, valueField };
    enum Lines { namesAlone, withDescriptions };

    using EventDialog::EventDialog;

    void BindLmsName(std::string& name, const char* flashCaption)
    {
        BindText(lmsBox, name, longestValueName);
        const auto& [kind, names] = edited.state.Own<YLPE_VarListParam>();
        if (kind == YLPE_EventKind::flash || kind == YLPE_EventKind::flashControl) {
            SetWindowTextA(dialog, flashCaption);
            SetText(lmsLabel, "Flash variable");
        }
        for (size_t begin = 0, end; begin < names.size(); begin = end + 1) {
            end = std::min(names.find(',', begin), names.size());
            if (end > begin)
                Send(lmsBox, CB_ADDSTRING, 0, names.substr(begin, end - begin).c_str());
        }
    }

    void BindParameter(std::string& name, size_t longest, Lines lines)
    {
        parameter = { &name, longest, lines };
        BindText(parameterBox, name, longest);
        BindButton(parametersButton, [this] {
            if (YLPE_ParamListDlg(*engine.lesson, dialog))
                SendMessageA(dialog, refreshMessage, 0, 0);
        });
        FillParameters();
    }

    void BindExpression(std::string& value)
    {
        expression = &value;
        BindText(valueField, value, longestName);
    }

private:
    void FillParameters()
    {
        Send(parameterBox, CB_RESETCONTENT);
        for (const YLPE_LessonParam& each : engine.lesson->parameters) {
            const std::string line
                = parameter.lines == withDescriptions ? each.name + " (" + each.description + ")" : each.name;
            Send(parameterBox, CB_ADDSTRING, 0, line.c_str());
        }
        if (!parameter.name->empty())
            Send(parameterBox, CB_SELECTSTRING, -1, parameter.name->c_str());
    }

    void OnCommand(int id, int code) override
    {
        if (id != parameterBox || code != CBN_SELCHANGE)
            return;
        if (const LRESULT line = Send(parameterBox, CB_GETCURSEL); line >= 0)
            *parameter.name = engine.lesson->parameters[line].name.substr(0, parameter.longest);
        Refresh();
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == refreshMessage && parameter.name)
            FillParameters();
        return EventDialog::Handle(message, wParam, lParam);
    }

    bool Validate() override { return !expression || YLPE_TrigExprCheck(*expression); }

    struct {
        std::string* name = nullptr;
        size_t longest = 0;
        Lines lines = namesAlone;
    } parameter;
    const std::string* expression = nullptr;
};

struct SetValueDialog : ValueDialog {
    SetValueDialog(HWND window, YLPE_Event& event)
        : ValueDialog(window, event)
    {
        auto& record = working.As<YLPE_SetValueEvData>();
        BindParameter(record.name, longestValueName, withDescriptions);
        BindExpression(record.value);
    }
};

struct LmsSetValueDialog : ValueDialog {
    LmsSetValueDialog(HWND window, YLPE_Event& event)
        : ValueDialog(window, event)
    {
        auto& record = working.As<YLPE_LmsSetValueEvData>();
        BindLmsName(record.name, "Set Flash Variable");
        BindExpression(record.value);
    }
};

struct LmsGetValueDialog : ValueDialog {
    LmsGetValueDialog(HWND window, YLPE_Event& event)
        : ValueDialog(window, event)
    {
        auto& record = working.As<YLPE_LmsGetValueEvData>();
        BindLmsName(record.name, "Get Flash Variable");
        BindParameter(record.parameter, longestName, namesAlone);
    }
};

struct ParameterValueDialog : ValueDialog {
    ParameterValueDialog(HWND window, YLPE_Event& event)
        : ValueDialog(window, event)
    {
        BindParameter(working.As<YLPE_ParamValueEvData>().name, longestValueName, withDescriptions);
    }
};

}

// The dialog finds the names in the state of the event that it edits.
bool EditLmsEvent(YLPE_Event& event, const YLPE_VarListParam& variables, HWND parent)
{
    event.state.Own<YLPE_VarListParam>() = variables;
    return YLPE_EventEdit(event, parent);
}

INT_PTR YLPE_SetValueEvDlgProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    return LessonDialog::Procedure<SetValueDialog>(window, message, wParam, lParam);
}

INT_PTR YLPE_LmsSetValueEvDlgProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    return LessonDialog::Procedure<LmsSetValueDialog>(window, message, wParam, lParam);
}

INT_PTR YLPE_LmsGetValueEvDlgProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    return LessonDialog::Procedure<LmsGetValueDialog>(window, message, wParam, lParam);
}

INT_PTR YLPE_ParamValueEvDlgProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    return LessonDialog::Procedure<ParameterValueDialog>(window, message, wParam, lParam);
}
