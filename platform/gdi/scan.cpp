#include "platform/gdi/scan.h"

#include <algorithm>

namespace Layer {

// Where an edge crosses the current row: the first grid point at or right of it. No row needs a division.
struct Edge {
    int top, bottom; // rows top ... bottom - 1
    int direction;
    int x;
    int64_t rest, denominator; // x is rounded up; rest / denominator of a pixel is left over
    int64_t step, restStep;

    void Advance()
    {
        x += int(step);
        rest += restStep;
        if (rest >= denominator) {
            rest -= denominator;
            x++;
        }
    }
};

static int64_t FloorDivide(int64_t number, int64_t divisor)
{
    int64_t quotient = number / divisor;
    return quotient - (quotient * divisor > number);
}

static constexpr int RowAtOrBelow(int sixteenths) { return (sixteenths + 15) >> 4; }

static bool MakeEdge(POINT from, POINT to, int firstRow, int lastRow, Edge& edge)
{
    edge.direction = 1;
    if (from.y > to.y) {
        std::swap(from, to);
        edge.direction = -1;
    }
    edge.top = std::max(RowAtOrBelow(from.y), firstRow);
    edge.bottom = std::min(RowAtOrBelow(to.y), lastRow);
    if (edge.top >= edge.bottom)
        return false;
    int64_t width = int64_t { to.x } - from.x, height = int64_t { to.y } - from.y;
    int64_t down = int64_t { edge.top } * 16 - from.y;
    edge.denominator = height * 16;
    int64_t position = width * down + int64_t { from.x } * height + edge.denominator - 1;
    int64_t x = FloorDivide(position, edge.denominator);
    edge.x = int(x);
    edge.rest = position - x * edge.denominator;
    edge.step = FloorDivide(width, height);
    edge.restStep = (width - edge.step * height) * 16;
    return true;
}

void Outline::Close()
{
    if (!corners.empty() && (ends.empty() || ends.back() < corners.size()))
        ends.push_back(corners.size());
}

void Outline::Clear()
{
    corners.clear();
    ends.clear();
}

Outline& EmptyOutline()
{
    static thread_local Outline outline;
    outline.Clear();
    return outline;
}

// Few edges change their order from one row to the next.
static void SortByPosition(std::vector<Edge>& edges)
{
    for (size_t i = 1; i < edges.size(); i++) {
        if (edges[i - 1].x <= edges[i].x)
            continue;
        Edge edge = edges[i];
        size_t place = i;
        for (; place > 0 && edges[place - 1].x > edge.x; place--)
            edges[place] = edges[place - 1];
        edges[place] = edge;
    }
}

static void AddRuns(const std::vector<Edge>& active, int y, int fillMode, std::vector<Run>& runs)
{
    int inside = 0, left = 0;
    for (const Edge& edge : active) {
        int before = inside;
        inside = fillMode == WINDING ? inside + edge.direction : !inside;
        if (!before)
            left = edge.x;
        else if (!inside && left < edge.x)
            runs.push_back({ y, left, edge.x });
    }
}

// Keeps its memory from one drawing call to the next.
struct ScanMemory {
    std::vector<Edge> edges, active;
    std::vector<Run> runs;
};

std::span<const Run> Outline::Scan(int fillMode, int top, int bottom) const
{
    static thread_local ScanMemory memory;
    auto& [edges, active, runs] = memory;
    edges.clear();
    active.clear();
    runs.clear();
    size_t start = 0;
    for (size_t end : ends) {
        POINT from = corners[end - 1];
        for (size_t i = start; i < end; i++) {
            Edge edge;
            if (MakeEdge(from, corners[i], top, bottom, edge))
                edges.push_back(edge);
            from = corners[i];
        }
        start = end;
    }
    if (edges.empty())
        return {};
    std::ranges::sort(edges, {}, &Edge::top);
    auto next = edges.begin();
    for (int y = edges.front().top; next != edges.end() || !active.empty(); y++) {
        std::erase_if(active, [y](const Edge& edge) { return edge.bottom <= y; });
        if (active.empty() && next != edges.end())
            y = next->top;
        for (; next != edges.end() && next->top == y; ++next)
            active.push_back(*next);
        SortByPosition(active);
        AddRuns(active, y, fillMode, runs);
        for (Edge& edge : active)
            edge.Advance();
    }
    return runs;
}

}
