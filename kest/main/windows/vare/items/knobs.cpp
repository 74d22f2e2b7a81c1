#include "kest/main/windows/vare/items/knobs.h"

#include "kest/components/print.h"
#include "kest/main/windows/vare/core/panel.h"
#include "kest/main/windows/vare/files/record.h"

#include <cctype>

constexpr size_t mostSteps = 10;

// @KNOB_012:{name}{variable}:x,y,radius,T,startAngle,endAngle,startValue,endValue,initialValue
//                                    or S,count,angle,...
void IBISfileLoadKnob(PanelRecord& record, VARE_KNOB& knob, VARE_PANEL&)
{
    constexpr auto separators = ":,{}";
    knob = {};
    BracedTexts names = SplitBraces(record.NextWithBraces());
    knob.name = Cut(names.first, 29);
    knob.variable = Cut(names.second, 254);
    for (int* value : { &knob.centre.x, &knob.centre.y, &knob.radius })
        record.Read(*value, separators);
    std::string_view type = record.Next(separators);
    if (type.empty())
        return;
    knob.type = char(toupper(BYTE(type[0])));
    if (knob.type == 'T') {
        for (int* value :
            { &knob.startAngle, &knob.endAngle, &knob.startValue, &knob.endValue, &knob.initialValue })
            record.Read(*value, separators);
    } else if (knob.type == 'S') {
        int count = 0, angle = 0;
        record.Read(count, separators);
        while (int(knob.stepAngles.size()) < count && knob.stepAngles.size() < mostSteps
            && record.Read(angle, separators))
            knob.stepAngles.push_back(angle);
    }
}

void IBISfileSaveKnobs(std::string& file, const VARE_PANEL& panel)
{
    file += "//Knobs\n"
            "//"
            "@KNOB_nnn:{name}{varname}:CtrX,CtrY,radius,type(T),startangle,endangle,startval,endval,initval\n"
            "//@KNOB_nnn:{name}{varname}:CtrX,CtrY,radius,type(S),numofangles,angle0,angle1,angle2,.....\n";
    for (const VARE_KNOB& knob : panel.knobs) {
        Print(file, "@KNOB_%03d:{%s}", NumberOf(&knob, panel.knobs), knob.name.c_str());
        if (!knob.variable.empty())
            Print(file, "{%s}", knob.variable.c_str());
        Print(file, ":%d,%d,%d", knob.centre.x, knob.centre.y, knob.radius);
        if (knob.type == 'T') {
            Print(file, ",T,%d,%d,%d,%d,%d", knob.startAngle, knob.endAngle, knob.startValue, knob.endValue,
                knob.initialValue);
        } else if (knob.type == 'S') {
            Print(file, ",S,%d", int(knob.stepAngles.size()));
            for (int angle : knob.stepAngles)
                Print(file, ",%d", angle);
        }
        file += "\n";
    }
}
