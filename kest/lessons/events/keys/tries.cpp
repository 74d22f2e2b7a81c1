#include "kest/lessons/events/keys/tries.h"

#include "kest/lessons/engine/events.h"
#include "kest/lessons/events/flow/jump.h"
#include "kest/lessons/events/show/area.h"
#include "kest/lessons/events/show/text.h"
#include "kest/main/windows/vare/core/registry.h"

void ShownPart::Show(YLPE_Event shown)
{
    Remove();
    YLPE_EventStart(event.emplace(std::move(shown)));
    EnableWindow(Window(), FALSE);
}

void ShownPart::Remove()
{
    if (event)
        RemoveEvent(*event);
    event.reset();
}

void ShownPart::FadeOut()
{
    if (!event || !event->kind->fadeOut || event->kind->fadeOut(*event))
        Remove();
}

RECT ToolbarOnScreen()
{
    RECT rect {};
    if (const VARE_PANEL* toolbar = IBISgetVisiblePanel("TIMTLB"))
        GetWindowRect(toolbar->window, &rect);
    return rect;
}

// Below the target, or above it near the foot of the screen.
static YLPE_Event Hint(const std::string& text, const LessonRect& target)
{
    constexpr int gap = 12, margin = 20;
    YLPE_TextEvData hint { .text = text, .background = RGB(255, 255, 200) };
    const TEXTMETRICA metrics = MetricsOf(hint.font);
    const int width = int(text.size()) * metrics.tmAveCharWidth + margin, height = metrics.tmHeight + margin;
    const SIZE screen = lessonScreen;
    const POINT view = sharedEngine.viewOffset;
    const int below = target.y + target.height + gap;
    hint.rect.x = std::max(std::min(target.x, view.x + screen.cx - width), view.x);
    hint.rect.y = below + height <= view.y + screen.cy ? below : target.y - gap - height;
    return { .kind = &textKind, .data = hint };
}

void Tries::Wrong(const YLPE_Attempts& table, const LessonRect& target)
{
    if (used >= table.attempts.size())
        return;
    const Attempt& attempt = table.attempts[used++];
    if (attempt.type & Attempt::highlights)
        highlight.Show(Highlight(target, attempt.color, std::clamp(attempt.width, 0, Attempt::widest)));
    if (attempt.type & Attempt::showsText)
        hint.Show(Hint(attempt.text, target));
    if (attempt.type & Attempt::jumps && attempt.jump) {
        engine.player->LoseQuestion();
        TakeNestedJump(attempt.jump);
    }
}

void Tries::TakeAway()
{
    highlight.Remove();
    hint.Remove();
}
