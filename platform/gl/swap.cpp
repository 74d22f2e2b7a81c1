// From a recorded list to the window's pixels, as seldom as possible.
#include "platform/gl/swap.h"

#include <algorithm>
#include <utility>
#include <windows.h>

#include "platform/desk/desk.h"
#include "platform/gl/glcontext.h"
#include "platform/gl/painter.h"
#include "platform/user/contexts.h"
#include "platform/user/keptpicture.h"

namespace Layer {

// What was last swapped into a window.
struct Front {
    HWND window;
    DrawList list;
    SIZE size = {};
    bool isDrawn = false;
    std::shared_ptr<Surface> spare; // an older picture, which the next is painted over
};

// Taken before the windows' lock, and held while OpenGL draws: displays draw one after another.
static std::mutex frontsLock;
static auto& fronts = *new std::vector<Front>;

static constexpr char missingText[]
    = "OpenGL is missing. The packages libegl1, libegl-mesa0, libgl1 and libgl1-mesa-dri bring it.";

static void SayThatOpenGlIsMissing(const std::shared_ptr<Surface>& picture)
{
    static bool isLogged = false;
    if (!std::exchange(isLogged, true))
        OutputDebugStringA((std::string(missingText) + "\n").c_str());

    const RECT whole = { 0, 0, picture->width, picture->height };
    RECT place = { whole.right / 6, whole.bottom * 2 / 5, whole.right * 5 / 6, whole.bottom };
    const HDC dc = OpenContext(picture, {}, Region(whole));
    PatBlt(dc, 0, 0, whole.right, whole.bottom, BLACKNESS);
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, RGB(255, 255, 255));
    DrawTextA(dc, missingText, -1, &place, DT_CENTER | DT_WORDBREAK);
    CloseContext(dc);
}

static void Draw(Front& front)
{
    if (front.isDrawn || !IsClientSeen(front.window))
        return;
    std::shared_ptr<Surface>& picture = front.spare;
    if (!picture || picture->width != front.size.cx || picture->height != front.size.cy)
        picture = MakeSurface(front.size.cx, front.size.cy, 32);
    if (!picture)
        return;
    if (!Paint(front.list, *picture))
        SayThatOpenGlIsMissing(picture);
    picture = KeepPicture(front.window, std::move(picture));
    front.isDrawn = true;
}

static Front& FrontOf(HWND window)
{
    if (auto found = std::ranges::find(fronts, window, &Front::window); found != fronts.end())
        return *found;
    std::erase_if(fronts, [](const Front& front) { return !IsWindow(front.window); });
    return fronts.emplace_back(Front { window });
}

void DrawWaitingPictures()
{
    std::lock_guard lock(frontsLock);
    for (Front& front : fronts)
        Draw(front);
}

}

using namespace Layer;

BOOL SwapBuffers(HDC dc)
{
    const HWND window = WindowOfContext(dc);
    RECT client;
    if (!currentGl || !GetClientRect(window, &client))
        return FALSE;

    std::lock_guard lock(frontsLock);
    Front& front = FrontOf(window);
    if (front.size.cx != client.right || front.size.cy != client.bottom || front.list != currentGl->list) {
        std::swap(front.list, currentGl->list);
        front.size = { client.right, client.bottom };
        front.isDrawn = false;
    }
    currentGl->list.Clear();
    if (HasScreen() && IsInSight(window))
        Draw(front);
    return TRUE;
}
