// The presentation player: a reel's frames are the slides. A click shows the next, a right one the previous.
#include "outside/slideshow/slideshow.h"

#include "outside/reel/screen.h"

#include <algorithm>
#include <memory>

class PPplayer : public ReelScreen {
public:
    PPplayer()
        : ReelScreen("Real presentations can't be shown here. HELP, Movies and slides, says what can.", false)
    {
    }

    void Begin(int firstSlide, int lastSlide)
    {
        const int count = int(reel.frames.size());
        if (count == 0)
            return;
        firstSlide = std::clamp(firstSlide, 1, count);
        first = firstSlide - 1;
        last = std::clamp(lastSlide == 0 ? count : lastSlide, firstSlide, count) - 1;
        Reach(first);
    }

private:
    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_LBUTTONDOWN && current < last)
            Reach(current + 1);
        else if (message == WM_RBUTTONDOWN && current > first)
            Reach(current - 1);
        else if (message == WM_LBUTTONUP) // the parent may have its own use for a click
            PostMessageA(GetParent(window), message, wParam, InParent(lParam));
        return {};
    }

    LPARAM InParent(LPARAM packed) const
    {
        POINT point = { SHORT(LOWORD(packed)), SHORT(HIWORD(packed)) };
        MapWindowPoints(window, GetParent(window), &point, 1);
        return MAKELPARAM(point.x, point.y);
    }

    size_t first = 0, last = 0; // frames
};

EXPORTED int LibraryMain(HINSTANCE library, DWORD reason)
{
    return ReelScreen::Attach(library, reason, "Slideshow");
}

PPplayer* PPplayerDisplay(
    HWND parent, const char* path, int first, int last, int x, int y, int width, int height)
{
    auto player = std::make_unique<PPplayer>();
    if (!player->Open(parent, path, x, y, width, height))
        return nullptr;
    player->Begin(first, last);
    return player.release();
}

void PPplayerClose(PPplayer* player) { delete player; }

void PPplayerResize(PPplayer* player, int x, int y, int width, int height)
{
    player->Move(x, y, width, height);
}
