#include "kest/display/maintenance/pages/progressbar.h"

#include "kest/display/maintenance/pages/pagetext.h"

#include <algorithm>

void ProgressBar::Draw(int percent, GraphicsContext& context) const
{
    constexpr int segment = 10, pitch = 12;
    const Edges frame = { float(left), float(right), float(bottom), float(top) };
    context.SetColor(Color::DarkGray);
    context.FillRect(frame);
    context.SetColor(Color::Gray);
    DrawOutline(context, frame);
    context.SetColor(Color::Black);
    DrawPath(context,
        { { frame.left + 1, frame.bottom }, { frame.left + 1, frame.top - 1 },
            { frame.right - 1, frame.top - 1 } });

    int filled = left + (right - left) * std::clamp(percent, 0, 100) / 100;
    context.SetColor(Color::Cyan);
    for (int start = left; start < filled; start += pitch)
        context.FillRect(
            { float(start), float(std::min(start + segment, filled)), frame.bottom + 2, frame.top - 2 });
}
