#include "kest/components/tables/lfi.h"

#include "kest/components/warning.h"

#include <algorithm>
#include <cmath>

using Point = Table1D::Point;

// Takes an array from front to back and never reads past its end.
class Reader {
public:
    explicit Reader(std::span<const float> source)
        : rest(source)
    {
    }

    float Next()
    {
        if (rest.empty() || !std::isfinite(rest[0])) {
            rest = {};
            failed = true;
            return 0;
        }
        float value = rest[0];
        rest = rest.subspan(1);
        return value;
    }

    // How many parts follow, each of at least the given number of values.
    size_t Count(size_t valuesEach)
    {
        float count = Next();
        if (count >= 0 && count <= rest.size() / valuesEach)
            return size_t(count);
        failed = true;
        return 0;
    }

    bool IsSingleCurve() const { return !rest.empty() && rest[0] < 2; }
    bool Failed() const { return failed; }

private:
    std::span<const float> rest;
    bool failed = false;
};

static bool ReadPoints(Reader& reader, Table1D& table, int number, const char* owner)
{
    size_t count = reader.Count(2);
    table.Reserve(count);
    for (size_t i = 0; i < count; i++) {
        float x = reader.Next();
        float y = reader.Next();
        if (!reader.Failed() && i > 0 && x == table.Points().back().x) {
            ShowWarning("%s : Cannot have two X coordinates the same (curve %d, point %d)", owner, number,
                int(i - 1));
            return false;
        }
        table.Add(x, y);
    }
    if (!reader.Failed() && count >= 2)
        return true;
    ShowWarning("%s : A curve needs two points or more, all of them numbers (curve %d)", owner, number);
    return false;
}

static size_t PointCount(const LFICurve& curve) { return curve.table.Points().size(); }

// Room for a blend of any two neighbours, and for one point a curve.
static void ReserveScratch(LFI& table)
{
    size_t most = table.curves.size();
    for (size_t i = 1; i < table.curves.size(); i++)
        most = std::max(most, PointCount(table.curves[i - 1]) + PointCount(table.curves[i]));
    table.scratch.Reserve(most);
}

static bool ReadFamily(Reader& reader, LFI& table, const char* owner)
{
    size_t count = reader.Count(4);
    if (count < 2) {
        ShowWarning("%s : A family needs two curves or more", owner);
        return false;
    }
    table.curves.resize(count);
    for (size_t i = 0; i < count; i++) {
        table.curves[i].z = reader.Next();
        if (!ReadPoints(reader, table.curves[i].table, int(i), owner))
            return false;
    }
    ReserveScratch(table);
    return true;
}

std::unique_ptr<LFI> LFIinit(std::span<const float> source, const char* owner)
{
    if (source.empty()) {
        ShowWarning("LFIinit Called with a NULL pointer");
        return nullptr;
    }
    Reader reader(source);
    auto table = std::make_unique<LFI>();
    if (!reader.IsSingleCurve())
        return ReadFamily(reader, *table, owner) ? std::move(table) : nullptr;
    reader.Next();
    table->curves.resize(1);
    return ReadPoints(reader, table->curves[0].table, 1, owner) ? std::move(table) : nullptr;
}

std::unique_ptr<LFI4D> LFIinit4D(std::span<const float> source, const char* owner)
{
    if (source.empty()) {
        ShowWarning("LFIinit4D Called with a NULL pointer");
        return nullptr;
    }
    Reader reader(source);
    auto table = std::make_unique<LFI4D>();
    table->blocks.resize(reader.Count(2));
    if (table->blocks.empty()) {
        ShowWarning("%s : A table needs a block or more", owner);
        return nullptr;
    }
    size_t most = 0, before = 0;
    for (LFI4D::Block& block : table->blocks) {
        block.w = reader.Next();
        if (!ReadFamily(reader, block.family, owner))
            return nullptr;
        size_t here = block.family.scratch.Points().capacity();
        most = std::max(most, before + here);
        before = here;
    }
    table->scratch.Reserve(most);
    return table;
}

// Two things around a value: curves around z, blocks around w. Both are the same one beyond the range.
template <typename Item> struct Neighbours {
    const Item* lower;
    const Item* upper;
    float fraction;

    bool AreOne() const { return lower == upper; }
};

template <typename Item>
static Neighbours<Item> Around(const std::vector<Item>& items, float Item::*position, float value)
{
    const Item* upper = items.data();
    const Item* end = upper + items.size();
    while (upper < end && value > upper->*position)
        upper++;
    if (upper == items.data())
        return { upper, upper, 0 };
    if (upper == end)
        return { end - 1, end - 1, 0 };
    const Item* lower = upper - 1;
    return { lower, upper, (value - lower->*position) / (upper->*position - lower->*position) };
}

static Neighbours<LFICurve> Around(const LFI& table, float z)
{
    return Around(table.curves, &LFICurve::z, z);
}

static Neighbours<LFI4D::Block> Around(const LFI4D& table, float w)
{
    return Around(table.blocks, &LFI4D::Block::w, w);
}

void LFIcreateData(float za, const Table1D& a, float zb, const Table1D& b, float z, Table1D& work)
{
    float fraction = za == zb ? 0 : (z - za) / (zb - za);
    work.Clear();
    auto nextA = a.Points().begin(), endA = a.Points().end();
    auto nextB = b.Points().begin(), endB = b.Points().end();
    while (nextA != endA || nextB != endB) {
        float x = nextB == endB || (nextA != endA && nextA->x < nextB->x) ? nextA->x : nextB->x;
        if (nextA != endA && nextA->x <= x)
            ++nextA;
        if (nextB != endB && nextB->x <= x)
            ++nextB;
        work.Add(x, std::lerp(a.Lookup(x), b.Lookup(x), fraction));
    }
}

static const Table1D& TableAt(const LFI& table, float z)
{
    Neighbours curves = Around(table, z);
    if (curves.AreOne())
        return curves.lower->table;
    const LFICurve &lower = *curves.lower, &upper = *curves.upper;
    LFIcreateData(lower.z, lower.table, upper.z, upper.table, z, table.scratch);
    return table.scratch;
}

void LFIblend(const LFI* table, Table1D* work, float z)
{
    if (table && work)
        *work = TableAt(*table, z);
}

void LFIcreateZY(const LFI* table, Table1D* work, float x, const char* owner)
{
    if (!table || !work) {
        ShowWarning("LFIcreateZY Called with a NULL pointer");
        return;
    }
    if (table->curves.size() == 1) {
        ShowWarning("LFIcreateZY Called for a 2D %s", owner);
        return;
    }
    work->Clear();
    for (const LFICurve& curve : table->curves)
        work->Add(curve.z, curve.table.Lookup(x));
}

float LFIgety(const LFI* table, float x, float z)
{
    if (!table) {
        ShowWarning("LFIgety Called with a NULL pointer");
        return 0;
    }
    Neighbours curves = Around(*table, z);
    float y = curves.lower->table.Lookup(x);
    return curves.AreOne() ? y : std::lerp(y, curves.upper->table.Lookup(x), curves.fraction);
}

float LFIgetx(const LFI* table, float y, float z) { return LFIgetx2(table, y, z, 1); }

float LFIgetx2(const LFI* table, float y, float z, int occurrence)
{
    if (!table) {
        ShowWarning("LFIgetx2 Called with a NULL pointer");
        return 0;
    }
    const Table1D& curve = TableAt(*table, z);
    // On a blended curve, an occurrence beyond the last crossing means the last one.
    if (&curve == &table->scratch)
        occurrence = std::min(occurrence, std::max(curve.CountCrossings(y), 1));
    return curve.Crossing(y, occurrence);
}

float LFIgetz(const LFI* table, float x, float y)
{
    if (!table) {
        ShowWarning("LFIgetz Called with a NULL pointer");
        return 0;
    }
    if (table->curves.size() == 1) {
        ShowWarning("LFIgetz Called for a 2D LFI");
        return 0;
    }
    for (size_t i = 1; i < table->curves.size(); i++) {
        const LFICurve &lower = table->curves[i - 1], &upper = table->curves[i];
        float start = lower.table.Lookup(x), end = upper.table.Lookup(x);
        if (start < end ? y <= start : y >= start)
            return lower.z;
        if (start < end ? y <= end : y >= end)
            return std::lerp(lower.z, upper.z, (y - start) / (end - start));
    }
    return table->curves.back().z;
}

constexpr auto missing4D = "LFI4Dgety Called with a NULL pointer"; // the one text of all three look-ups

float LFI4Dgety(const LFI4D* table, float x, float z, float w)
{
    if (!table) {
        ShowWarning(missing4D);
        return 0;
    }
    Neighbours blocks = Around(*table, w);
    float y = LFIgety(&blocks.lower->family, x, z);
    return blocks.AreOne() ? y : std::lerp(y, LFIgety(&blocks.upper->family, x, z), blocks.fraction);
}

float LFI4Dgetx(const LFI4D* table, float y, float z, float w)
{
    if (!table) {
        ShowWarning(missing4D);
        return 0;
    }
    Neighbours blocks = Around(*table, w);
    if (blocks.AreOne())
        return LFIgetx(&blocks.lower->family, y, z);
    const LFI4D::Block &lower = *blocks.lower, &upper = *blocks.upper;
    LFIcreateData(lower.w, TableAt(lower.family, z), upper.w, TableAt(upper.family, z), w, table->scratch);
    return table->scratch.Crossing(y, 1);
}

float LFI4Dgetz(const LFI4D* table, float x, float y, float w)
{
    if (!table) {
        ShowWarning(missing4D);
        return 0;
    }
    Neighbours blocks = Around(*table, w);
    if (blocks.AreOne())
        return LFIgetz(&blocks.lower->family, x, y);
    const LFI4D::Block &lower = *blocks.lower, &upper = *blocks.upper;
    LFIcreateZY(&lower.family, &lower.family.scratch, x);
    LFIcreateZY(&upper.family, &upper.family.scratch, x);
    LFIcreateData(lower.w, lower.family.scratch, upper.w, upper.family.scratch, w, table->scratch);
    return table->scratch.Crossing(y, 1);
}

template <typename Pick> static float Extreme(const LFI* table, float z, float Point::*coordinate, Pick pick)
{
    if (!table)
        return 0;
    auto of = [&](const LFICurve& curve) {
        return std::ranges::max_element(curve.table.Points(), pick, coordinate);
    };
    Neighbours curves = Around(*table, z);
    return std::lerp(&*of(*curves.lower)->*coordinate, &*of(*curves.upper)->*coordinate, curves.fraction);
}

float LFIgetMinX(const LFI* table, float z) { return Extreme(table, z, &Point::x, std::greater()); }

float LFIgetMaxX(const LFI* table, float z) { return Extreme(table, z, &Point::x, std::less()); }

float LFIgetMinY(const LFI* table, float z) { return Extreme(table, z, &Point::y, std::greater()); }

float LFIgetMaxY(const LFI* table, float z) { return Extreme(table, z, &Point::y, std::less()); }

void LFIbracketZ(const LFI* table, float z, float* upper, float* lower, float* fraction)
{
    if (!table || z > table->curves.back().z)
        return;
    Neighbours curves = Around(*table, z);
    bool onCurve = z == curves.upper->z;
    *upper = curves.upper->z;
    *lower = onCurve ? *upper : curves.lower->z;
    *fraction = onCurve ? 0 : curves.fraction;
}
