#include "kest/lessons/events/keys/attempts.h"

void ListFields(LessonFields& fields, YLPE_Attempts& table)
{
    fields.About("the Attempts");
    fields.List(
        "ATTEMPTS/NUMBER", "ATTEMPTS/ATTEMPT", table.attempts, YLPE_Attempts::most, [&](Attempt& attempt) {
            fields.Int(
                "TYPE", attempt.type, { 0, Attempt::showsText | Attempt::highlights | Attempt::jumps });
            fields.Color("COLOR", attempt.color);
            fields.Int("WIDTH", attempt.width);
            fields.Text("ATTEMPT.TEXT", attempt.text);
            fields.Nested(attempt.jump, YLPE_EventKind::jump);
        });
}
