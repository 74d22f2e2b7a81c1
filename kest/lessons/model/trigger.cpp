#include "kest/lessons/model/trigger.h"

#include "kest/components/print.h"
#include "kest/lessons/model/fields.h"
#include "kest/lessons/model/variables.h"

std::string YLPE_TrigCompLabel(size_t index)
{
    const char letter = char('A' + index % 26);
    return index < 26 ? std::string(1, letter) : YLPE_TrigCompLabel(index / 26 - 1) + letter;
}

std::string NameOfComponent(const YLPE_TrigComp& component)
{
    if (component.variable >= 0)
        return triggerCatalogue[component.variable].displayName;
    return component.IsTimeOut() ? "Time Out" : component.parameter;
}

std::string YLPE_TrigCompText(std::span<const YLPE_TrigComp> components, size_t index)
{
    const YLPE_TrigComp& component = components[index];
    const std::string label = YLPE_TrigCompLabel(index), name = NameOfComponent(component);
    if (component.IsTimeOut())
        return Printed("%s: %s %s s", label.c_str(), name.c_str(), component.value.c_str());

    std::string text = Printed(
        "%s: %s %c %s", label.c_str(), name.c_str(), "=><"[component.relation], component.value.c_str());
    if (component.relation == YLPE_TrigComp::equal && component.tolerance != 0)
        Print(text, " ± %g", component.tolerance);
    return text;
}

void WriteVariables(std::span<const YLPE_TrigComp> components)
{
    for (const YLPE_TrigComp& component : components) {
        if (component.variable >= 0)
            triggerCatalogue[component.variable].Write(component.value);
    }
}

// .lpn has the variable's place in the catalogue, .xlp its symbol.
static void VariableField(LessonFields& fields, int32_t& variable)
{
    fields.Int(nullptr, variable, { -1, int32_t(triggerCatalogue.size()) - 1 });
    if (fields.form == LessonFields::lpn)
        return;
    std::string symbol = variable < 0 ? "" : triggerCatalogue[variable].symbol;
    fields.Text("SYMBOL", symbol);
    variable = symbol.empty() ? -1 : FindVariable(symbol);
    fields.FailUnless(symbol.empty() || variable >= 0);
}

void ComponentFields(LessonFields& fields, std::vector<YLPE_TrigComp>& components, size_t count, size_t most)
{
    fields.Items(
        "TRIGGER.COMPONENTS/TRIGGER.COMPONENT", components, count, most, [&](YLPE_TrigComp& component) {
            VariableField(fields, component.variable);
            fields.Text("VALUE", component.value);
            fields.Real("TOLERANCE", component.tolerance);
            fields.Byte("RELATION", component.relation, { YLPE_TrigComp::equal, YLPE_TrigComp::less });
            fields.Flag("IS_SET", component.isSet);
            fields.Text("PARAMETER", component.parameter);
        });
}

void ConditionFields(LessonFields& fields, YLPE_Trigger& trigger)
{
    fields.About("the Trigger components");
    constexpr size_t most = YLPE_Trigger::mostComponents;
    ComponentFields(fields, trigger.components, fields.Count(nullptr, trigger.components.size(), most), most);
    fields.About("the Trigger expression");
    fields.String("DESCRIPTION", trigger.expression, YLPE_Trigger::longestExpression);
}
