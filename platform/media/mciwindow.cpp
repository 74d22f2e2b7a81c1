// The MCI window: the film, and below it a bar with a play button, a menu, a slider and the time.
#include <algorithm>
#include <cstdio>
#include <vfw.h>
#include <windows.h>

#include "platform/controls/control.h"
#include "platform/media/playback.h"
#include "platform/user/classes.h"

namespace Layer {

constexpr int barHeight = 24, thumbWidth = 10, timeWidth = 72, margin = 6;

class MciWindow : public Control {
public:
    explicit MciWindow(HWND window)
        : Control(window)
    {
        font = HFONT(GetStockObject(DEFAULT_GUI_FONT));
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM, LPARAM lParam) override
    {
        switch (message) {
        case MCIWNDM_OPEN:
            return Open(reinterpret_cast<LPCSTR>(lParam));
        case MCIWNDM_GETPOSITION:
            return Position() / 1000;
        case MCIWNDM_GETLENGTH:
        case MCIWNDM_GETEND:
            return Length() / 1000;
        case MCIWNDM_GETMODE:
            return IsPlaying() ? MCI_MODE_PLAY : MCI_MODE_STOP;
        case MCI_PLAY:
        case MCI_PAUSE:
        case MCI_RESUME:
        case MCI_SEEK:
            return Command(message, lParam);
        case MCI_CLOSE:
        case WM_DESTROY:
            playback.reset();
            Repaint();
            return 0;
        case WM_SIZE:
            Arrange();
            return 0;
        case WM_TIMER:
            FollowPlayback();
            return 0;
        case WM_LBUTTONDOWN:
            Press(PointOf(lParam));
            return 0;
        case WM_MOUSEMOVE:
            Drag(PointOf(lParam));
            return 0;
        case WM_LBUTTONUP:
            if (GetCapture() == window)
                ReleaseCapture();
            return 0;
        case WM_CAPTURECHANGED:
            EndDrag();
            return 0;
        case WM_RBUTTONUP:
            OfferMenu(PointOf(lParam));
            return 0;
        }
        return {};
    }

    void Paint(HDC dc) override
    {
        const Parts parts = Layout();
        if (playback)
            playback->Paint(dc);
        else
            FillRect(dc, &parts.picture, HBRUSH(GetStockObject(BLACK_BRUSH)));
        if (!Has(MCIWNDF_NOPLAYBAR))
            PaintBar(dc, parts);
    }

private:
    struct Parts {
        RECT picture, bar, playButton, menuButton, slider, time;
    };

    int64_t Length() const { return playback ? playback->Length() : 0; }
    int64_t Position() const { return playback ? playback->Position() : 0; }
    bool IsPlaying() const { return playback && playback->IsPlaying(); }

    MCIERROR Open(LPCSTR path)
    {
        playback.reset();
        const MCIERROR error
            = path ? Playback::Open(path, Playback::anyFormat, playback) : MCIERR_MISSING_PARAMETER;
        Arrange();
        if (error) {
            char reason[256];
            mciGetErrorStringA(error, reason, sizeof reason);
            const std::string text = "Can't play " + std::string(path ? path : "") + "\n" + reason;
            MessageBoxA(nullptr, text.c_str(), "Media Error", MB_OK | MB_SYSTEMMODAL | MB_ICONWARNING);
        }
        return error;
    }

    MCIERROR Command(UINT command, int64_t milliseconds = 0)
    {
        if (!playback)
            return MCIERR_INVALID_DEVICE_ID;
        if (command == MCI_PLAY)
            playback->Play();
        else if (command == MCI_PAUSE)
            playback->Pause();
        else if (command == MCI_RESUME)
            playback->Resume();
        else
            playback->Seek(int64_t { LONG(milliseconds) } * 1000);
        FollowPlayback();
        return 0;
    }

    void FollowPlayback()
    {
        constexpr UINT timer = 1, period = 100;
        if (Has(MCIWNDF_NOPLAYBAR) || !IsWindowVisible(window))
            return;
        if (IsPlaying())
            SetTimer(window, timer, period, nullptr);
        else
            KillTimer(window, timer);
        const RECT bar = Layout().bar;
        InvalidateRect(window, &bar, FALSE);
    }

    Parts Layout() const
    {
        const RECT client = Client();
        if (Has(MCIWNDF_NOPLAYBAR))
            return { client };
        const LONG top = std::max<LONG>(client.bottom - barHeight, 0);
        auto part = [&](LONG left, LONG right) { return RECT { left, top, right, client.bottom }; };
        const LONG buttonsEnd = Has(MCIWNDF_NOMENU) ? barHeight : 2 * barHeight;
        const LONG timeStart = client.right - (client.right >= buttonsEnd + 2 * timeWidth ? timeWidth : 0);
        return { { 0, 0, client.right, top }, part(0, client.right), part(0, barHeight),
            part(barHeight, buttonsEnd), part(buttonsEnd + margin, timeStart - margin),
            part(timeStart, client.right) };
    }

    void Arrange()
    {
        const RECT picture = Layout().picture;
        if (playback)
            playback->ShowIn(window, { picture.right, picture.bottom });
        Repaint();
    }

    static LONG Travel(const RECT& slider)
    {
        return std::max<LONG>(slider.right - slider.left - thumbWidth, 1);
    }

    void Press(POINT point)
    {
        const Parts parts = Layout();
        if (PtInRect(&parts.playButton, point)) {
            Command(IsPlaying() ? MCI_PAUSE : MCI_PLAY);
        } else if (PtInRect(&parts.menuButton, point)) {
            OfferMenu({ parts.menuButton.left, parts.menuButton.bottom });
        } else if (PtInRect(&parts.slider, point)) {
            playsAfterDrag = IsPlaying();
            SetCapture(window);
            Drag(point);
        }
    }

    void Drag(POINT point)
    {
        if (!playback || GetCapture() != window)
            return;
        const RECT slider = Layout().slider;
        playback->Seek(Length() * (point.x - slider.left - thumbWidth / 2) / Travel(slider));
        FollowPlayback();
    }

    void EndDrag()
    {
        if (std::exchange(playsAfterDrag, false) && Position() < Length())
            Command(MCI_PLAY);
    }

    void OfferMenu(POINT point)
    {
        if (Has(MCIWNDF_NOMENU) || !playback)
            return;
        const HMENU menu = CreatePopupMenu();
        AppendMenuA(menu, IsPlaying() ? MF_GRAYED : MF_STRING, MCI_PLAY, "&Play");
        AppendMenuA(menu, IsPlaying() ? MF_STRING : MF_GRAYED, MCI_PAUSE, "P&ause");
        AppendMenuA(menu, MF_STRING, MCI_SEEK, "&Rewind");
        ClientToScreen(window, &point);
        const UINT chosen
            = TrackPopupMenu(menu, TPM_RETURNCMD | TPM_NONOTIFY, point.x, point.y, 0, window, nullptr);
        DestroyMenu(menu);
        if (chosen)
            Command(chosen);
    }

    // In one piece, or the thumb would flicker.
    void PaintBar(HDC target, const Parts& parts) const
    {
        const RECT& bar = parts.bar;
        const HDC dc = CreateCompatibleDC(target);
        const HBITMAP picture = CreateCompatibleBitmap(target, bar.right, barHeight);
        SelectObject(dc, picture);
        auto raised = [&](const RECT& part) { return RECT { part.left, 0, part.right, barHeight }; };
        const RECT whole = raised(bar);
        FillRect(dc, &whole, GetSysColorBrush(COLOR_BTNFACE));
        PaintButtons(dc, raised(parts.playButton), raised(parts.menuButton));
        PaintSlider(dc, raised(parts.slider));
        PaintTime(dc, raised(parts.time));
        BitBlt(target, 0, bar.top, bar.right, barHeight, dc, 0, 0, SRCCOPY);
        DeleteDC(dc);
        DeleteObject(picture);
    }

    void PaintButtons(HDC dc, RECT play, RECT menu) const
    {
        SelectObject(dc, GetStockObject(BLACK_BRUSH));
        DrawEdge(dc, &play, EDGE_RAISED, BF_RECT);
        if (IsPlaying()) {
            for (int left : { 7, 13 })
                PatBlt(dc, left, 7, 3, 10, BLACKNESS);
        } else {
            const POINT arrow[] = { { 9, 6 }, { 14, 11 }, { 9, 16 } };
            Polygon(dc, arrow, 3);
        }
        if (IsRectEmpty(&menu))
            return;
        DrawEdge(dc, &menu, EDGE_RAISED, BF_RECT);
        for (int top : { 7, 11, 15 })
            PatBlt(dc, menu.left + 6, top, 11, 2, BLACKNESS);
    }

    void PaintSlider(HDC dc, const RECT& slider) const
    {
        RECT groove = { slider.left, barHeight / 2 - 2, slider.right, barHeight / 2 + 2 };
        DrawEdge(dc, &groove, EDGE_SUNKEN, BF_RECT);
        const auto left = LONG(slider.left + Travel(slider) * Position() / std::max<int64_t>(Length(), 1));
        RECT thumb = { left, 3, left + thumbWidth, barHeight - 3 };
        DrawEdge(dc, &thumb, EDGE_RAISED, BF_RECT | BF_MIDDLE);
    }

    void PaintTime(HDC dc, RECT place) const
    {
        const int played = int(Position() / 1'000'000), all = int(Length() / 1'000'000);
        char text[64];
        snprintf(text, sizeof text, "%d:%02d / %d:%02d", played / 60, played % 60, all / 60, all % 60);
        SelectObject(dc, font);
        SetBkMode(dc, TRANSPARENT);
        DrawTextA(dc, text, -1, &place, DT_SINGLELINE | DT_CENTER | DT_VCENTER);
    }

    std::unique_ptr<Playback> playback;
    bool playsAfterDrag = false;
};

static const SystemClass mciWindow(MCIWND_WINDOW_CLASSA, ControlProcedure<MciWindow>, 0, controlBytes);

}

HWND MCIWndCreateA(HWND parent, HINSTANCE instance, DWORD style, LPCSTR file)
{
    if (HIWORD(style) == 0)
        style |= WS_CHILD | WS_VISIBLE | WS_BORDER;
    // A film draws all the time, and must leave alone what lies on top of it.
    const HWND window = CreateWindowExA(
        0, MCIWND_WINDOW_CLASSA, "", style | WS_CLIPSIBLINGS, 0, 0, 0, 0, parent, nullptr, instance, nullptr);
    if (window && file)
        SendMessageA(window, MCIWNDM_OPEN, 0, reinterpret_cast<LPARAM>(file));
    return window;
}
