// The bar that shows how far something has come.
#include <algorithm>
#include <commctrl.h>

#include "platform/controls/control.h"
#include "platform/user/classes.h"

namespace Layer {

class Progress : public Control {
public:
    using Control::Control;

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        switch (message) {
        case PBM_SETRANGE: {
            LRESULT previous = MAKELONG(lowest, highest);
            SetRange(LOWORD(ULONG_PTR(lParam)), HIWORD(ULONG_PTR(lParam)));
            return previous;
        }
        case PBM_SETRANGE32:
            SetRange(int(wParam), int(lParam));
            return 0;
        case PBM_GETRANGE:
            return wParam ? lowest : highest;
        case PBM_GETPOS:
            return position;
        case PBM_SETPOS:
            return MoveTo(int(wParam));
        case PBM_DELTAPOS:
            return MoveTo(position + int(wParam));
        case PBM_SETSTEP:
            return std::exchange(step, int(wParam));
        case PBM_STEPIT: // starts again when it has come to the end
            return MoveTo(position + step > highest ? lowest + position + step - highest : position + step);
        case PBM_SETBARCOLOR:
            return SetColor(barColor, COLORREF(lParam));
        case PBM_SETBKCOLOR:
            return SetColor(groundColor, COLORREF(lParam));
        }
        return {};
    }

    void Paint(HDC dc) override
    {
        RECT rect = Client();
        Fill(dc, rect, groundColor, COLOR_BTNFACE);
        DrawEdge(dc, &rect, BDR_SUNKENOUTER, BF_RECT | BF_ADJUST);
        InflateRect(&rect, -1, -1);
        bool isVertical = Has(PBS_VERTICAL);
        int length = isVertical ? rect.bottom - rect.top : rect.right - rect.left;
        int thickness = isVertical ? rect.right - rect.left : rect.bottom - rect.top;
        int done = highest > lowest ? int(int64_t { position - lowest } * length / (highest - lowest)) : 0;
        // Without PBS_SMOOTH it is made of blocks.
        int block = Has(PBS_SMOOTH) ? done : std::max(thickness * 2 / 3, 1), gap = Has(PBS_SMOOTH) ? 0 : 2;
        for (int at = 0; at < done; at += block + gap) {
            int end = std::min(at + block, length);
            RECT part = isVertical ? RECT { rect.left, rect.bottom - end, rect.right, rect.bottom - at }
                                   : RECT { rect.left + at, rect.top, rect.left + end, rect.bottom };
            Fill(dc, part, barColor, COLOR_HIGHLIGHT);
        }
    }

private:
    static void Fill(HDC dc, const RECT& rect, COLORREF color, int usual)
    {
        HBRUSH brush = CreateSolidBrush(color == CLR_DEFAULT ? GetSysColor(usual) : color);
        FillRect(dc, &rect, brush);
        DeleteObject(brush);
    }

    LRESULT SetColor(COLORREF& color, COLORREF next)
    {
        Repaint();
        return LRESULT(std::exchange(color, next));
    }

    void SetRange(int low, int high)
    {
        lowest = low;
        highest = std::max(low, high);
        MoveTo(position);
        Repaint();
    }

    int MoveTo(int next)
    {
        int previous = std::exchange(position, std::clamp(next, lowest, highest));
        if (position != previous)
            Repaint();
        return previous;
    }

    int lowest = 0, highest = 100, position = 0, step = 10;
    COLORREF barColor = CLR_DEFAULT, groundColor = CLR_DEFAULT;
};

static const SystemClass progress(
    PROGRESS_CLASSA, ControlProcedure<Progress>, CS_HREDRAW | CS_VREDRAW, controlBytes);

}

// The classes are there from the start.
void InitCommonControls() { }

BOOL InitCommonControlsEx(const INITCOMMONCONTROLSEX* controls) { return controls != nullptr; }
