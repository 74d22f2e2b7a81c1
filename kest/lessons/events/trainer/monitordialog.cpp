// The trigger's dialog, and the monitor's, which adds a jump and two flags to it.
#include "kest/lessons/events/flow/jump.h"
#include "kest/lessons/events/trainer/componentlist.h"
#include "kest/lessons/events/trainer/monitor.h"
#include "kest/lessons/model/variables.h"

#include <utility>

namespace {

class TriggerDialog : public ComponentListDialog {
public:
    TriggerDialog(HWND window, YLPE_Event& event)
        : ComponentListDialog(
            window, event, [](YLPE_Event& copy) -> Components& { return copy.As<YLPE_Trigger>().components; })
    {
        BindText(expressionField, record.expression, YLPE_Trigger::longestExpression);
        BindRadios({ simulationChoice, lessonChoice }, source);
    }

protected:
    void Update() override
    {
        ComponentListDialog::Update();
        if (std::exchange(listedSource, source) != source)
            Send(offerList, LB_RESETCONTENT); // and its selection with it
        FillList(offerList, source == lesson ? ParameterLines() : VariableLines());
    }

    YLPE_Trigger& record = working.As<YLPE_Trigger>();

private:
    enum Id { expressionField = 107, simulationChoice = 120, lessonChoice };
    enum Source { simulation, lesson };

    bool Validate() override { return YLPE_TrigExprCheck(record.expression, components); }

    static std::vector<std::string> ParameterLines()
    {
        std::vector<std::string> lines;
        for (const YLPE_LessonParam& parameter : engine.lesson->parameters)
            lines.push_back(parameter.name + '(' + parameter.description + ')');
        return lines;
    }

    static std::vector<std::string> VariableLines()
    {
        std::vector<std::string> lines = { "Time Out" };
        for (const YLPE_TrigCompList& variable : triggerCatalogue)
            lines.push_back(variable.displayName);
        return lines;
    }

    YLPE_TrigComp Offered(int line) const
    {
        if (source == simulation)
            return line == 0 ? YLPE_TrigComp { .value = "5" } : ComponentOf(line - 1);
        const YLPE_LessonParam& parameter = engine.lesson->parameters[line];
        return { .value = parameter.value, .parameter = parameter.name };
    }

    void Add() override
    {
        const int line = Selection(offerList);
        if (components.size() >= YLPE_Trigger::mostComponents) {
            YLPE_ErrorBox("Exceeded maximum number of monitor parameters");
        } else if (line < 0) {
            YLPE_ErrorBox("No parameter was seleceted to add");
        } else if (Append(Offered(line))) {
            std::string& text = record.expression;
            text += (text.empty() ? "" : " & ") + YLPE_TrigCompLabel(components.size() - 1);
            text.resize(std::min(text.size(), YLPE_Trigger::longestExpression));
            Refresh();
        }
    }

    int32_t source = simulation, listedSource = -1;
};

class MonitorDialog : public TriggerDialog {
public:
    MonitorDialog(HWND window, YLPE_Event& event)
        : TriggerDialog(window, event)
    {
        BindCheck(maintainBox, record.isMaintained);
        BindCheck(onceBox, record.isCheckedOnce);
        BindButton(jumpButton, [this] { EditJump(); });
    }

private:
    enum Id { jumpButton = 130, jumpField, maintainBox, onceBox };

    static bool YLPE_MonitorEvReadDialog(HWND window, YLPE_Trigger& monitor)
    {
        monitor.isMaintained = IsDlgButtonChecked(window, maintainBox);
        return YLPE_TrigExprCheck(monitor.expression, monitor.components);
    }

    bool Validate() override { return YLPE_MonitorEvReadDialog(dialog, record); }

    void Update() override
    {
        TriggerDialog::Update();
        SetText(jumpField, NestedJumpText(record.jump));
        // A file may have both; then either can be taken back.
        Enable({ onceBox }, !record.isMaintained || record.isCheckedOnce);
        Enable({ maintainBox }, !record.isCheckedOnce || record.isMaintained);
    }

    // A jump that was there before keeps its changes, also when this dialog is cancelled.
    void EditJump()
    {
        std::optional<YLPE_Event>& before = edited.As<YLPE_Trigger>().jump;
        if (EditNestedJump(record.jump, working, dialog) && before)
            before = record.jump;
    }
};

}

const DLGPROC YLPE_TriggerEvDlgProc = LessonDialog::Procedure<TriggerDialog>;
const DLGPROC YLPE_MonitorEvDlgProc = LessonDialog::Procedure<MonitorDialog>;
