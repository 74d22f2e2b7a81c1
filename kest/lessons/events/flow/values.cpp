#include "kest/lessons/events/flow/values.h"

#include "kest/components/print.h"
#include "kest/lessons/engine/engine.h"
#include "kest/lessons/model/boxes.h"
#include "kest/lessons/model/fields.h"

static void ListFields(LessonFields& fields, YLPE_SetValueEvData& record)
{
    fields.About("the SetValue event structure");
    fields.Text("NAME", record.name, longestValueName + 1);
    fields.Text("VALUE", record.value);
}

static void ListFields(LessonFields& fields, YLPE_LmsSetValueEvData& record)
{
    fields.About("the LMSSetValue parameter name");
    fields.String("NAME", record.name, longestValueName);
    fields.About("the LMSSetValue parameter value");
    fields.String("VALUE", record.value, longestName);
}

static void ListFields(LessonFields& fields, YLPE_LmsGetValueEvData& record)
{
    fields.About("the LMSGetValue parameter name");
    fields.String("NAME", record.name, longestValueName);
    fields.About("the LMSGetValue lesson parameter name");
    fields.String("PARAMETER", record.parameter, longestName);
}

static void ListFields(LessonFields& fields, YLPE_ParamValueEvData& record)
{
    fields.About("the DisplayParameterValue event structure");
    fields.Text("NAME", record.name, longestValueName + 1);
}

static YLPE_LessonParam* Parameter(const std::string& name)
{
    const int index = YLPE_ParamFind(*engine.lesson, name);
    return index < 0 ? nullptr : &engine.lesson->parameters[index];
}

bool YLPE_SetValueEvStart(YLPE_Event& event)
{
    const auto& [name, expression] = event.As<YLPE_SetValueEvData>();
    YLPE_LessonParam* parameter = Parameter(name);
    double number = 0;
    std::string text;
    if (!parameter || !YLPE_ExprEvaluate(expression, &number, &text).empty())
        return true;
    parameter->value
        = parameter->type == YLPE_LessonParam::text ? text : Printed("%f", number).substr(0, longestName);
    return true;
}

bool YLPE_ParamValueEvStart(YLPE_Event& event)
{
    const std::string& name = event.As<YLPE_ParamValueEvData>().name;
    const YLPE_LessonParam* parameter = Parameter(name);
    const std::string text = Printed("Event = %d (%s).\n%s = %s", event.id, event.description.c_str(),
        name.c_str(), parameter ? parameter->value.c_str() : "");
    MessageBoxA(BoxOwner(), text.c_str(), "LPE Debug", MB_OK);
    return true;
}

static bool SetLmsValue(YLPE_Event& event)
{
    engine.player->SetLmsValue(engine.player->CurrentRun(), event.As<YLPE_LmsSetValueEvData>(), lmsOfCaller);
    return true;
}

static bool GetLmsValue(YLPE_Event& event)
{
    engine.player->GetLmsValue(engine.player->CurrentRun(), event.As<YLPE_LmsGetValueEvData>(), lmsOfCaller);
    return true;
}

const EventKind setValueKind = {
    .code = YLPE_EventKind::setValue,
    .name = "Set Value",
    .element = "EVENT.SETVALUE",
    .record = recordOf<YLPE_SetValueEvData>,
    .dialog = { "LPE_InsertSetValueDlg", YLPE_SetValueEvDlgProc },
    .start = YLPE_SetValueEvStart,
};

const EventKind lmsSetValueKind = {
    .code = YLPE_EventKind::lmsSetValue,
    .name = "LMS Set Value",
    .element = "EVENT.LMSSETVALUE",
    .record = recordOf<YLPE_LmsSetValueEvData>,
    .dialog = { "LPE_InsertLMSSetValueDlg", YLPE_LmsSetValueEvDlgProc },
    .start = SetLmsValue,
};

const EventKind lmsGetValueKind = {
    .code = YLPE_EventKind::lmsGetValue,
    .name = "LMS Get Value",
    .element = "EVENT.LMSGETVALUE",
    .record = recordOf<YLPE_LmsGetValueEvData>,
    .dialog = { "LPE_InsertLMSGetValueDlg", YLPE_LmsGetValueEvDlgProc },
    .start = GetLmsValue,
};

const EventKind parameterValueKind = {
    .code = YLPE_EventKind::parameterValue,
    .name = "Display Parameter Value",
    .element = "EVENT.PARAMETERVALUE",
    .record = recordOf<YLPE_ParamValueEvData>,
    .dialog = { "LPE_InsertParameterValueDlg", YLPE_ParamValueEvDlgProc },
    .start = YLPE_ParamValueEvStart,
};
