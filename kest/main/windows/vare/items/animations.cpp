#include "kest/main/windows/vare/items/animations.h"

#include "kest/components/print.h"
#include "kest/main/windows/vare/bitmaps/table.h"
#include "kest/main/windows/vare/core/panel.h"
#include "kest/main/windows/vare/draw/paint.h"
#include "kest/main/windows/vare/files/record.h"

constexpr size_t mostFrames = 60;

// @ANIMATION_012:{name}:delay,loop,frame,...
void IBISfileLoadAnimation(PanelRecord& record, VARE_ANIMATION& animation, VARE_PANEL& panel)
{
    animation = {};
    animation.name = Cut(SplitBraces(record.NextWithBraces()).first, 99);
    int loop = 0;
    record.Read(animation.delay) && record.Read(loop);
    animation.loops = loop == 1;
    std::string_view field;
    while (animation.frames.size() < mostFrames && !(field = record.Next()).empty()) {
        if (VARE_BITMAPSET* frame = ReadPicture(field, panel).bitmaps)
            animation.frames.push_back(frame);
    }
}

void IBISfileSaveAnimations(std::string& file, const VARE_PANEL& panel, const BitmapTable& bitmaps)
{
    file += "//Animations\n";
    for (const VARE_ANIMATION& animation : panel.animations) {
        Print(file, "@ANIMATION_%03d:{%s}:%d,%d", NumberOf(&animation, panel.animations),
            animation.name.c_str(), animation.delay, animation.loops);
        for (const VARE_BITMAPSET* frame : animation.frames)
            file += "," + bitmaps.FieldOf(frame);
        file += "\n";
    }
}

static int NextFrame(const VARE_ANIMATION& animation, int frame)
{
    int last = int(animation.frames.size()) - 1;
    if (frame < last)
        return frame + 1;
    return animation.loops ? 0 : last;
}

static void Step(VARE_ELEMENT& element, const VARE_PANEL& panel, int64_t now)
{
    const VARE_ANIMATION* animation = element.StatePicture(element.state).animation;
    if (!animation || animation->frames.empty())
        return;
    if (element.stepTime == 0)
        element.stepTime = now;
    if (now - element.stepTime < animation->delay)
        return;
    element.stepTime = now;
    int next = NextFrame(*animation, element.animationFrame);
    if (next == element.animationFrame)
        return;
    InvalidateArea(panel, ElementArea(element));
    element.animationFrame = next;
    InvalidateArea(panel, ElementArea(element));
}

void IBISstepAnimations(VARE_PANEL* panel)
{
    for (auto& subPanel : panel->subPanels)
        IBISstepAnimations(subPanel.get()); // it may be shown without its group
    if (!panel->isVisible || panel->animations.empty())
        return;
    int64_t now = ProcessClockMs();
    for (VARE_ELEMENT& element : panel->elements)
        Step(element, *panel, now);
}
