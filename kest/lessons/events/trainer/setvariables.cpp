#include "kest/lessons/events/trainer/setvariables.h"

#include "kest/lessons/engine/mailbox.h"
#include "kest/lessons/events/trainer/componentlist.h"
#include "kest/lessons/model/variables.h"

static size_t MostComponents() { return 3 * triggerCatalogue.size(); }

static void ListFields(LessonFields& fields, YLPE_SetVarsEvData& record)
{
    fields.About("the number of the Setvars components");
    const size_t count = fields.Count("NUMBER", record.components.size(), MostComponents());
    fields.About("the Setvars components");
    ComponentFields(fields, record.components, count, MostComponents());
}

// The variables belong to the simulation thread, so a test leaves the writing to the player's next frame.
static bool YLPE_SetVarsEvStart(YLPE_Event& event)
{
    const std::vector<YLPE_TrigComp>& components = event.As<YLPE_SetVarsEvData>().components;
    for (const YLPE_TrigComp& component : components) {
        if (component.variable >= 0 && !triggerCatalogue[component.variable].address)
            YLPE_ErrorBox("The variable " + triggerCatalogue[component.variable].symbol + " is unknown");
    }
    if (engine.player)
        WriteVariables(components);
    else
        Mailbox()->variablesToWrite = components;
    return true;
}

namespace {

class SetVariablesDialog : public ComponentListDialog {
public:
    SetVariablesDialog(HWND window, YLPE_Event& event)
        : ComponentListDialog(window, event,
            [](YLPE_Event& copy) -> Components& { return copy.As<YLPE_SetVarsEvData>().components; })
    {
        isSetting = true;
        for (int32_t index = 0; index < int32_t(triggerCatalogue.size()); index++) {
            if (!triggerCatalogue[index].isSettable)
                continue;
            settable.push_back(index);
            Send(offerList, LB_ADDSTRING, 0, triggerCatalogue[index].displayName.c_str());
        }
    }

private:
    void Add() override
    {
        const int line = Selection(offerList);
        if (components.size() >= MostComponents())
            YLPE_ErrorBox("The number of the trigger parameters is overlimited");
        else if (line < 0)
            YLPE_ErrorBox("No parameter was selected to add");
        else
            Append(ComponentOf(settable[line]));
    }

    std::vector<int32_t> settable; // the variable of each line that is offered
};

}

constexpr DLGPROC YLPE_SetVarsEvDlgProc = LessonDialog::Procedure<SetVariablesDialog>;

const EventKind setVariablesKind = {
    .code = YLPE_EventKind::setVariables,
    .name = "Set Variables",
    .element = "EVENT.SETVARIABLE",
    .record = recordOf<YLPE_SetVarsEvData>,
    .dialog = { "LPE_InsertSetVariablesDlg", YLPE_SetVarsEvDlgProc },
    .start = YLPE_SetVarsEvStart,
};
