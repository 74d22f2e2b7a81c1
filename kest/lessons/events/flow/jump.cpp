#include "kest/lessons/events/flow/jump.h"

#include "kest/lessons/engine/events.h"
#include "kest/lessons/events/flow/bindings.h"
#include "kest/lessons/model/paths.h"

// A lesson in XML jumps to the XML form of its target, for a course is handed out in one form. The name keeps
// its capitals: a web server minds them, and the course may lie on one tomorrow.
static std::string NameInXml(const std::string& folder, const std::string& file)
{
    if (IsWebAddress(file))
        return file;
    const std::string name = RelativeName(folder, file);
    return HasExtension(name, ".lpn") ? OtherForm(name) : name;
}

static void ListFields(LessonFields& fields, YLPE_JumpEvData& jump)
{
    fields.About("the Jump event structure");
    if (fields.form == LessonFields::xlp && !fields.isReading) {
        std::string name = NameInXml(fields.folder, jump.fileName);
        fields.Text("FILENAME", name);
    } else {
        fields.FileName("FILENAME", jump.fileName);
    }
    fields.Text("SEGMENTID", jump.segmentId);
    fields.Flag("IS_RETURN", jump.isReturn);
    fields.Flag("IS_RESTORESCREENONRETURN", jump.restoresScreen, 4);
    fields.Flag("IS_RESTORESNAPONRETURN", jump.restoresSnapshot, 4);
    fields.Int("EVENTID", jump.eventId);
    fields.Unused(4);
    const size_t inputs = fields.Count("EVENT.LMSSETVALUES/NUMBER", jump.inputs.size(), mostBindings);
    fields.Unused(4);
    const size_t outputs = fields.Count("EVENT.LMSGETVALUES/NUMBER", jump.outputs.size(), mostBindings);
    InputFields(fields, jump.inputs, inputs);
    OutputFields(fields, jump.outputs, outputs);
}

const EventKind jumpKind = {
    .code = YLPE_EventKind::jump,
    .name = "Jump",
    .element = "EVENT.JUMP",
    .record = recordOf<YLPE_JumpEvData>,
    .dialog = { "LPE_InsertJumpDlg", YLPE_JumpEvDlgProc },
    .start = [](YLPE_Event& event) { return engine.player->Jump(event.As<YLPE_JumpEvData>()), true; },
    .isRemovable = false,
};

bool EditNestedJump(std::optional<YLPE_Event>& jump, const YLPE_Event& owner, HWND parent)
{
    return EditNestedEvent(jump, YLPE_EventKind::jump, owner, parent);
}

std::string NestedJumpText(const std::optional<YLPE_Event>& jump)
{
    if (!jump)
        return "Not set";
    const auto& record = jump->As<YLPE_JumpEvData>();
    return record.fileName + ',' + record.segmentId;
}

void TakeNestedJump(const std::optional<YLPE_Event>& jump)
{
    if (jump && engine.player)
        engine.player->Jump(jump->As<YLPE_JumpEvData>());
}
