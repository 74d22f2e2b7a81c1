// Rows of bands, each with a name and a control. A band is dragged by its gripper: along its row, into
// another one, or below all of them into a new one.
#include <algorithm>
#include <vector>

#include "platform/controls/bar.h"
#include "platform/controls/imagelist.h"
#include "platform/user/classes.h"

namespace Layer {

class Rebar : public Bar {
public:
    using Bar::Bar;

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        switch (message) {
        case WM_CREATE:
            font = static_cast<HFONT>(GetStockObject(DEFAULT_GUI_FONT));
            return 0;
        case WM_SIZE:
            Arrange();
            return 0;
        case RB_SETBARINFO:
            if (const auto& info = *reinterpret_cast<const REBARINFO*>(lParam); info.fMask & RBIM_IMAGELIST)
                images = info.himl;
            Arrange();
            return TRUE;
        case RB_INSERTBANDA:
            Insert(wParam, *reinterpret_cast<const REBARBANDINFOA*>(lParam));
            return TRUE;
        case RB_GETBANDCOUNT:
            return LRESULT(bands.size());
        case RB_GETROWCOUNT:
            return std::ranges::count_if(bands, [](const Band& band) { return band.rect.left == 0; });
        case RB_GETBARHEIGHT:
            return height;
        case RB_GETRECT:
            if (wParam < bands.size())
                *reinterpret_cast<RECT*>(lParam) = bands[wParam].rect;
            return wParam < bands.size();
        case WM_LBUTTONDOWN:
            BeginDrag(PointOf(lParam));
            return 0;
        case WM_MOUSEMOVE:
            if (dragged)
                Drag(PointOf(lParam));
            return 0;
        case WM_LBUTTONUP:
            if (dragged)
                ReleaseCapture();
            return 0;
        case WM_CAPTURECHANGED:
            if (dragged)
                TellOfBand(RBN_ENDDRAG, *std::exchange(dragged, std::nullopt));
            return 0;
        }
        return HandleShared(message, wParam, lParam);
    }

    void Paint(HDC dc) override
    {
        const RECT client = Client();
        FillRect(dc, &client, GetSysColorBrush(COLOR_BTNFACE));
        SetBkMode(dc, TRANSPARENT);
        SetTextColor(dc, GetSysColor(COLOR_BTNTEXT));
        for (const Band& band : bands) {
            RECT rect = band.rect;
            PaintBackground(dc, band);
            RECT gripper = { rect.left + 2, rect.top + 2, rect.left + 5, rect.bottom - 2 };
            if (HasGripper(band))
                DrawEdge(dc, &gripper, BDR_RAISEDINNER, BF_RECT);
            const SIZE image = ImageSizeOf(band);
            rect.left += gripperWidth;
            ImageList_Draw(
                images, band.image, dc, rect.left, (rect.top + rect.bottom - image.cy) / 2, ILD_NORMAL);
            rect.left += image.cx;
            DrawTextA(dc, band.text.data(), int(band.text.size()), &rect, DT_SINGLELINE | DT_VCENTER);
            RECT below = { band.rect.left, band.rect.bottom, band.rect.right, band.rect.bottom + rowGap };
            DrawEdge(dc, &below, EDGE_ETCHED, BF_TOP);
        }
    }

private:
    static constexpr int gripperWidth = 9, rowGap = 2, padding = 4;

    struct Band {
        UINT style = 0, id = 0;
        std::string text;
        int image = -1, width = 0;
        HWND child = nullptr;
        SIZE smallest = {}; // of the child
        HBITMAP background = nullptr; // the caller's
        RECT rect = {};
    };

    void Insert(size_t index, const REBARBANDINFOA& info)
    {
        auto has = [&](UINT field) { return (info.fMask & field) != 0; };
        const Band band = { .style = has(RBBIM_STYLE) ? info.fStyle : 0,
            .id = has(RBBIM_ID) ? info.wID : 0,
            .text = has(RBBIM_TEXT) && info.lpText ? info.lpText : "",
            .image = has(RBBIM_IMAGE) ? info.iImage : -1,
            .width = has(RBBIM_SIZE) ? int(info.cx) : 0,
            .child = has(RBBIM_CHILD) ? info.hwndChild : nullptr,
            .smallest = has(RBBIM_CHILDSIZE) ? SIZE { int(info.cxMinChild), int(info.cyMinChild) } : SIZE {},
            .background = has(RBBIM_BACKGROUND) ? info.hbmBack : nullptr };
        bands.insert(bands.begin() + ptrdiff_t(std::min(index, bands.size())), band);
        if (band.child && GetParent(band.child) != window)
            SetParent(band.child, window);
        Arrange();
        ShowWindow(band.child, SW_SHOWNA);
    }

    bool HasGripper(const Band& band) const { return bands.size() > 1 || band.style & RBBS_GRIPPERALWAYS; }
    SIZE ImageSizeOf(const Band& band) const { return band.image >= 0 ? ImageSize(images) : SIZE {}; }
    int HeadOf(const Band& band) const
    {
        return gripperWidth + ImageSizeOf(band).cx + TextSize(band.text).cx + padding;
    }
    int SmallestWidth(const Band& band) const { return HeadOf(band) + band.smallest.cx + padding; }

    // The last band of a row takes what is left.
    int ArrangeRow(std::span<Band> row, int top, int width)
    {
        int rowHeight = TextSize("Ay").cy + padding, needed = 0;
        for (const Band& band : row) {
            rowHeight
                = std::max<int>(rowHeight, band.smallest.cy + (band.style & RBBS_CHILDEDGE ? padding : 0));
            needed += SmallestWidth(band);
        }
        int left = 0;
        for (Band& band : row) {
            needed -= SmallestWidth(band);
            const int wanted = &band == &row.back() ? width : left + band.width;
            const int right = std::max(left + SmallestWidth(band), std::min(wanted, width - needed));
            band.rect = { std::exchange(left, right), top, right, top + rowHeight };
            const int x = band.rect.left + HeadOf(band);
            MoveWindow(band.child, x, top + (rowHeight - band.smallest.cy) / 2, right - padding - x,
                band.smallest.cy, TRUE);
        }
        return top + rowHeight + rowGap;
    }

    void Arrange()
    {
        const int width = AlignedWidth();
        int bottom = 0;
        for (auto first = bands.begin(), end = first; first != bands.end(); first = end) {
            int needed = SmallestWidth(*end++);
            while (
                end != bands.end() && !(end->style & RBBS_BREAK) && (needed += SmallestWidth(*end)) <= width)
                end++;
            bottom = ArrangeRow({ first, end }, bottom, width);
        }
        const bool hasChanged = std::exchange(height, bottom) != bottom;
        Repaint();
        Align(Edge::Top, height);
        if (hasChanged)
            TellByNotify(RBN_HEIGHTCHANGE);
    }

    void PaintBackground(HDC dc, const Band& band) const
    {
        BITMAP tile = {};
        if (!GetObjectA(band.background, sizeof tile, &tile) || tile.bmWidth < 1 || tile.bmHeight < 1)
            return;
        const RECT& rect = band.rect;
        const POINT origin = band.style & RBBS_FIXEDBMP ? POINT {} : POINT { rect.left, rect.top };
        const HDC source = CreateCompatibleDC(dc);
        const int saved = SaveDC(dc);
        IntersectClipRect(dc, rect.left, rect.top, rect.right, rect.bottom);
        {
            Selection selected(source, band.background);
            for (int y = origin.y; y < rect.bottom; y += tile.bmHeight) {
                for (int x = origin.x; x < rect.right; x += tile.bmWidth)
                    BitBlt(dc, x, y, tile.bmWidth, tile.bmHeight, source, 0, 0, SRCCOPY);
            }
        }
        RestoreDC(dc, saved);
        DeleteDC(source);
    }

    LRESULT TellOfBand(UINT code, size_t index) const
    {
        NMREBAR told = { .uBand = UINT(index), .wID = bands[index].id };
        return TellByNotify(code, told);
    }

    std::optional<size_t> BandAt(POINT point) const
    {
        for (size_t i = 0; i < bands.size(); i++) {
            if (PtInRect(&bands[i].rect, point))
                return i;
        }
        return {};
    }

    void BeginDrag(POINT point)
    {
        const auto index = BandAt(point);
        if (!index || !HasGripper(bands[*index]) || TellOfBand(RBN_BEGINDRAG, *index))
            return;
        SetCapture(window);
        dragged = index;
    }

    // Puts the dragged band before the one that is at `to` now.
    void MoveBand(size_t to, bool startsRow)
    {
        const size_t from = *dragged;
        Band band = bands[from];
        if (band.rect.left == 0 && from + 1 < bands.size())
            bands[from + 1].style |= RBBS_BREAK;
        bands.erase(bands.begin() + ptrdiff_t(from));
        band.style = startsRow ? band.style | RBBS_BREAK : band.style & ~UINT(RBBS_BREAK);
        dragged = to > from ? to - 1 : to;
        bands.insert(bands.begin() + ptrdiff_t(*dragged), band);
    }

    void Drag(POINT point)
    {
        const RECT own = bands[*dragged].rect;
        const auto under = BandAt(point);
        if (point.y >= height + padding) {
            MoveBand(bands.size(), true);
        } else if (point.y >= own.top && point.y < own.bottom) {
            if (own.left > 0)
                bands[*dragged - 1].width = point.x - bands[*dragged - 1].rect.left;
        } else if (under) {
            bands[*under].width = point.x - bands[*under].rect.left;
            MoveBand(*under + 1, false);
        }
        Arrange();
    }

    std::vector<Band> bands;
    HIMAGELIST images = nullptr; // the caller's
    int height = 0;
    std::optional<size_t> dragged;
};

static const SystemClass rebar(REBARCLASSNAMEA, ControlProcedure<Rebar>, 0, controlBytes);

}
