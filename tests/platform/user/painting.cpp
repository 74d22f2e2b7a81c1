// What is painted, when, and what stays.
#include <string>

#include "tests/platform/sync/start.h"
#include "tests/platform/user/stage.h"

// Fills the whole client area at each WM_PAINT and counts.
static Answer Paint(int& paints, COLORREF color)
{
    return [&paints, color](HWND window, UINT message, WPARAM, LPARAM) -> std::optional<LRESULT> {
        if (message != WM_PAINT)
            return {};
        paints++;
        PAINTSTRUCT paint;
        HDC dc = BeginPaint(window, &paint);
        HBRUSH brush = CreateSolidBrush(color);
        RECT client;
        GetClientRect(window, &client);
        FillRect(dc, &client, brush);
        DeleteObject(brush);
        EndPaint(window, &paint);
        return DefWindowProcA(window, message, 0, 0); // finds nothing left to do
    };
}

static void Fill(HDC dc, int left, int top, int right, int bottom, COLORREF color)
{
    const RECT rect = { left, top, right, bottom };
    HBRUSH brush = CreateSolidBrush(color);
    FillRect(dc, &rect, brush);
    DeleteObject(brush);
}

static std::string Text(const RECT& rect)
{
    return std::to_string(rect.left) + "," + std::to_string(rect.top) + "-" + std::to_string(rect.right) + ","
        + std::to_string(rect.bottom);
}

TEST(Painting, HappensOnceAndOnlyWhereSomethingIsInvalid)
{
    int paints = 0;
    HWND window = Open(WS_POPUP | WS_VISIBLE, { 10, 10, 100, 100 }, nullptr, Paint(paints, red));
    EXPECT_EQ(paints, 0);
    UpdateWindow(window);
    UpdateWindow(window);
    Layer::WaitUntilIdle();
    EXPECT_EQ(paints, 1);
    EXPECT_EQ(Shown(window, 50, 50), red);

    // The window's own picture is drawn over; only the invalid part is repaired.
    HDC dc = GetDC(window);
    Fill(dc, 0, 0, 100, 100, blue);
    ReleaseDC(window, dc);
    const RECT part = { 20, 20, 40, 40 };
    InvalidateRect(window, &part, FALSE);
    HRGN region = CreateRectRgn(0, 0, 0, 0);
    EXPECT_EQ(GetUpdateRgn(window, region, FALSE), SIMPLEREGION);
    RGNDATA data[2]; // room for one box
    GetRegionData(region, sizeof data, data);
    EXPECT_EQ(Text(data->rdh.rcBound), "20,20-40,40");
    Layer::WaitUntilIdle();
    EXPECT_EQ(paints, 2);
    EXPECT_EQ(Shown(window, 39, 39), red);
    EXPECT_EQ(Shown(window, 40, 40), blue);
    EXPECT_EQ(GetUpdateRgn(window, region, FALSE), NULLREGION);
    DeleteObject(region);
}

TEST(Painting, ErasesInsideBeginPaintUnlessTheWindowSaysNo)
{
    struct Case {
        std::optional<LRESULT> answer;
        BOOL erase;
        COLORREF shown;
    };
    for (const Case& each : { Case { {}, TRUE, green }, Case { 1, TRUE, blue }, Case { {}, FALSE, blue } }) {
        std::optional<LRESULT> answer;
        HWND window = Open(
            WS_POPUP | WS_VISIBLE, { 0, 0, 50, 50 }, nullptr,
            [&](HWND, UINT message, WPARAM, LPARAM) {
                return message == WM_ERASEBKGND ? answer : std::optional<LRESULT>();
            },
            green);
        UpdateWindow(window);
        HDC dc = GetDC(window);
        Fill(dc, 0, 0, 50, 50, blue);
        ReleaseDC(window, dc);
        answer = each.answer;
        InvalidateRect(window, nullptr, each.erase);
        PAINTSTRUCT paint;
        BeginPaint(window, &paint);
        EXPECT_EQ(Shown(window, 5, 5), each.shown);
        EndPaint(window, &paint);
        DestroyWindow(window);
    }
}

TEST(Painting, KeepsOffTheWindowsThatStylesProtect)
{
    HWND parent = Open(WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, { 0, 0, 100, 100 });
    HWND upper = Open(WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS, { 10, 10, 40, 40 }, parent);
    HWND lower = Open(WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS, { 30, 30, 40, 40 }, parent);
    Layer::WaitUntilIdle();
    // Each draws far beyond itself, outside WM_PAINT.
    const std::pair<HWND, COLORREF> drawings[] = { { upper, green }, { lower, blue }, { parent, red } };
    for (auto [window, color] : drawings) {
        HDC dc = GetDC(window);
        Fill(dc, -100, -100, 200, 200, color);
        ReleaseDC(window, dc);
    }
    EXPECT_EQ(Shown(parent, 5, 5), red);
    EXPECT_EQ(Shown(parent, 15, 15), green);
    EXPECT_EQ(Shown(parent, 40, 40), green) << "the upper sibling is covered by the lower one";
    EXPECT_EQ(Shown(parent, 60, 60), blue);
    EXPECT_EQ(Shown(parent, 80, 80), red);

    SetWindowLongA(parent, GWL_STYLE, GetWindowLongA(parent, GWL_STYLE) & ~LONG_PTR(WS_CLIPCHILDREN));
    HDC dc = GetDC(parent);
    Fill(dc, 0, 0, 100, 100, red);
    ReleaseDC(parent, dc);
    EXPECT_EQ(Shown(parent, 15, 15), red);
}

// A window without WS_CLIPCHILDREN covers its children when it paints, so they are painted after it.
TEST(Painting, OfAParentIsFollowedByItsUnprotectedChildren)
{
    int parentPaints = 0, childPaints = 0;
    HWND parent = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 }, nullptr, Paint(parentPaints, red));
    HWND child = Open(WS_CHILD | WS_VISIBLE, { 50, 50, 20, 20 }, parent, Paint(childPaints, green));
    Layer::WaitUntilIdle();
    EXPECT_EQ(childPaints, 1);
    InvalidateRect(parent, nullptr, FALSE);
    UpdateWindow(parent);
    EXPECT_EQ(childPaints, 2);
    EXPECT_EQ(Shown(parent, 60, 60), green);
    const RECT elsewhere = { 0, 0, 50, 50 };
    InvalidateRect(parent, &elsewhere, FALSE);
    UpdateWindow(parent);
    EXPECT_EQ(childPaints, 2);
    EXPECT_EQ(parentPaints, 3);
    EXPECT_TRUE(IsWindow(child));
}

TEST(Painting, AKeptContextFollowsItsWindow)
{
    HWND parent = Open(WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, { 0, 0, 100, 100 });
    HWND child = Open(WS_CHILD, { 0, 0, 10, 10 }, parent);
    HDC kept = GetDC(child);
    Fill(kept, 0, 0, 10, 10, red); // hidden: nothing is seen of it
    Layer::WaitUntilIdle();
    EXPECT_EQ(Shown(parent, 5, 5), white);
    MoveWindow(child, 40, 40, 20, 20, TRUE);
    ShowWindow(child, SW_SHOW);
    Layer::WaitUntilIdle();
    Fill(kept, 0, 0, 100, 100, red);
    EXPECT_EQ(Shown(parent, 39, 39), white);
    EXPECT_EQ(Shown(parent, 40, 40), red);
    EXPECT_EQ(Shown(parent, 59, 59), red);
    EXPECT_EQ(Shown(parent, 60, 60), white);
    // Shown elsewhere, with all its pixels and without a WM_PAINT.
    MoveWindow(child, 45, 50, 20, 20, TRUE);
    Layer::WaitUntilIdle();
    EXPECT_EQ(Shown(parent, 42, 42), white) << "what the window left has to be repaired";
    EXPECT_EQ(Shown(parent, 64, 69), red);
    ReleaseDC(child, kept);
}

TEST(Painting, RepairsWhatAWindowUncovers)
{
    struct Case {
        const char* what;
        std::function<void(HWND)> leave;
    };
    const Case cases[] = {
        { "hidden", [](HWND window) { ShowWindow(window, SW_HIDE); } },
        { "moved", [](HWND window) { MoveWindow(window, 70, 70, 20, 20, TRUE); } },
        { "made smaller", [](HWND window) { MoveWindow(window, 10, 10, 5, 5, TRUE); } },
        { "ended", [](HWND window) { DestroyWindow(window); } },
        { "cut out", [](HWND window) { SetWindowRgn(window, CreateRectRgn(0, 0, 5, 5), TRUE); } },
        { "below",
            [](HWND window) { SetWindowPos(window, HWND_BOTTOM, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE); } },
    };
    for (const Case& each : cases) {
        HWND parent = Open(WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, { 0, 0, 100, 100 });
        HWND mover = Open(WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS, { 10, 10, 20, 20 }, parent, {}, red);
        Open(WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS, { 20, 20, 20, 20 }, parent, {}, green);
        Layer::WaitUntilIdle();
        EXPECT_EQ(Shown(parent, 25, 25), red);
        each.leave(mover);
        Layer::WaitUntilIdle();
        EXPECT_EQ(Shown(parent, 25, 25), green) << each.what;
        EXPECT_EQ(Shown(parent, 17, 17), each.what == std::string("below") ? red : white) << each.what;
        DestroyWindow(parent);
    }
}

TEST(Painting, ComesBackWhenAWindowWasTooLargeToBeShown)
{
    HWND window = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 50, 50 });
    MoveWindow(window, 0, 0, 200'000, 200'000, TRUE);
    Layer::WaitUntilIdle();
    MoveWindow(window, 0, 0, 50, 50, TRUE);
    Layer::WaitUntilIdle();
    EXPECT_EQ(Layer::PixelAt(10, 10), white);
}

TEST(Painting, ScrollingInvalidatesOnlyTheUncoveredStrip)
{
    HWND window = Open(WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, { 0, 0, 100, 100 });
    Layer::WaitUntilIdle();
    HDC dc = GetDC(window);
    Fill(dc, 0, 0, 100, 50, red);
    Fill(dc, 0, 50, 100, 100, blue);
    ReleaseDC(window, dc);
    RECT client = { 0, 0, 100, 100 }, uncovered;
    ScrollWindowEx(window, 0, -20, &client, &client, nullptr, &uncovered, SW_INVALIDATE);
    EXPECT_EQ(Text(uncovered), "0,80-100,100");
    PAINTSTRUCT paint;
    BeginPaint(window, &paint);
    EndPaint(window, &paint);
    EXPECT_EQ(Text(paint.rcPaint), "0,80-100,100");
    EXPECT_EQ(Shown(window, 50, 29), red);
    EXPECT_EQ(Shown(window, 50, 30), blue);
}

// The picture window of a panel belongs to another thread, which draws on while the panel is moved and
// painted.
TEST(Painting, AChildIsDrawnByAnotherThread)
{
    HWND panel = Open(WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, { 0, 0, 200, 200 });
    HWND picture = nullptr;
    HANDLE end = CreateEventA(nullptr, TRUE, FALSE, nullptr),
           ready = CreateEventA(nullptr, TRUE, FALSE, nullptr);
    HANDLE painter = Start([&] {
        picture = Open(WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS, { 20, 20, 100, 100 }, panel);
        HDC dc = GetDC(picture);
        SetEvent(ready);
        for (int i = 0; WaitForSingleObject(end, 0) == WAIT_TIMEOUT; i++)
            Fill(dc, 0, 0, 1000, 1000, i % 2 ? green : blue);
        Fill(dc, 0, 0, 1000, 1000, green);
        ReleaseDC(picture, dc);
        SetParent(picture, nullptr); // or the panel's end would wait for it
    });
    HandleMessagesUntil(ready); // the child's beginning is told to the panel
    for (int i = 0; i < 100; i++) {
        InvalidateRect(panel, nullptr, TRUE);
        UpdateWindow(panel);
        MoveWindow(panel, i, i, 200 + i, 200, TRUE);
    }
    EXPECT_EQ(Shown(panel, 10, 10), white);
    EXPECT_NE(Shown(panel, 20, 20), white);
    SetEvent(end);
    WaitForSingleObject(painter, INFINITE);
}
