#include "kest/lessons/events/trainer/componentlist.h"

#include "kest/components/print.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/lessons/engine/mailbox.h"
#include "kest/lessons/model/variables.h"

namespace {

class ComponentDialog : public LessonDialog {
public:
    ComponentDialog(HWND window, YLPE_TrigComp& component)
        : LessonDialog(window)
        , component(component)
    {
        SetText(nameLabel, NameOfComponent(component) + (component.IsTimeOut() ? " (seconds)" : ""));
        BindText(valueField, component.value, longestName);
        BindRadios({ equalChoice, greaterChoice, lessChoice }, component.relation);
        BindText(toleranceField, tolerance, 30);
    }

private:
    enum Id { nameLabel = 102, valueField, equalChoice, greaterChoice, lessChoice, toleranceField };

    bool Compares() const { return !component.isSet && !component.IsTimeOut(); }
    bool HasTolerance() const { return Compares() && component.relation == YLPE_TrigComp::equal; }

    void Update() override
    {
        Enable({ equalChoice, greaterChoice, lessChoice }, Compares());
        Enable({ toleranceField }, HasTolerance());
    }

    bool IsText() const
    {
        if (component.variable >= 0)
            return triggerCatalogue[component.variable].IsText();
        const int index = YLPE_ParamFind(*engine.lesson, component.parameter);
        return index >= 0 && engine.lesson->parameters[index].type == YLPE_LessonParam::text;
    }

    bool Accept() override
    {
        if (!IsText() && !TakeNumber(component.value))
            return false;
        if (HasTolerance() && !TakeNumber(tolerance))
            return false;
        component.tolerance = LeadingNumber<double>(tolerance);
        return true;
    }

    YLPE_TrigComp& component;
    std::string tolerance = Printed("%.15g", component.tolerance);
};

}

const DLGPROC YLPE_TrigCompDlgProc = LessonDialog::Procedure<ComponentDialog, YLPE_TrigComp>;

ComponentListDialog::ComponentListDialog(
    HWND window, YLPE_Event& event, Components& (*componentsOf)(YLPE_Event&))
    : EventDialog(window, event)
    , components(componentsOf(working))
{
    constexpr int extent = 255; // pixels
    Send(componentList, LB_SETHORIZONTALEXTENT, extent);
    Send(offerList, LB_SETHORIZONTALEXTENT, extent);
    BindButton(addButton, [this] { Add(); });
    BindButton(changeButton, [this] { Change(); });
    BindButton(deleteButton, [this] { Delete(); });
}

void ComponentListDialog::Update()
{
    std::vector<std::string> lines;
    for (size_t index = 0; index < components.size(); index++)
        lines.push_back(YLPE_TrigCompText(components, index));
    FillList(componentList, lines);
}

YLPE_TrigComp ComponentListDialog::ComponentOf(int32_t variable)
{
    Mailbox mail;
    const std::vector<std::string>& values = mail->variableValues;
    return { variable, size_t(variable) < values.size() ? values[variable].substr(0, longestName) : "0" };
}

bool ComponentListDialog::EditComponent(YLPE_TrigComp& component)
{
    YLPE_TrigComp copy = component;
    copy.isSet = isSetting;
    if (YLPE_LoadDialog("LPE_TrigParamDlg", dialog, YLPE_TrigCompDlgProc, &copy, true) != IDOK)
        return false;
    component = copy;
    return true;
}

bool ComponentListDialog::Append(YLPE_TrigComp component)
{
    if (!EditComponent(component))
        return false;
    components.push_back(std::move(component)); // last: an expression names each by its place
    return true;
}

void ComponentListDialog::Change()
{
    if (const int line = Selection(componentList); line < 0)
        YLPE_ErrorBox("No component was seleceted to edit");
    else
        EditComponent(components[line]);
}

void ComponentListDialog::Delete()
{
    if (const int line = Selection(componentList); line < 0)
        YLPE_ErrorBox("No item was seleceted to delete");
    else
        components.erase(components.begin() + line);
}
