// The radar picture of a view: painted scan by scan, shown as a half disc.
#include "vlxgdi/view.h"

#include <algorithm>
#include <numbers>

constexpr int middle = WeatherMap::width / 2;

static void Clear(VGDIview* view)
{
    if (!view || view->weather.isClear)
        return;
    std::ranges::fill(view->weather.indexes, 0);
    view->weather.isClear = true;
}

void VGDIwxClearMap() { Clear(currentView); }
void VGDIwxClearMapInView(const char* view) { Clear(VGDIfindView(view)); }

// Where an edge of the beam crosses a row. An edge that points sideways or back reaches to the map's side.
static int ColumnOf(double angle, int row)
{
    if (std::abs(angle) >= 90)
        return angle < 0 ? 0 : WeatherMap::width;
    return int(
        std::clamp<double>(middle + row * std::tan(angle * std::numbers::pi / 180), 0, WeatherMap::width));
}

// The angle is from straight ahead, positive to the right. There is a sample for each pixel of range.
static void AddScan(VGDIview* view, double angle, double beamWidth, const BYTE* samples)
{
    if (!view || !(std::abs(angle) <= 90) || std::isnan(beamWidth)) // the angle may be NaN too
        return;
    WeatherMap& map = view->weather;
    map.indexes.resize(WeatherMap::width * WeatherMap::range);
    map.isClear = false;
    const double half = std::abs(beamWidth) / 2;
    for (int row = 0; row < WeatherMap::range; row++) {
        for (int column = ColumnOf(angle - half, row), end = ColumnOf(angle + half, row); column < end;
             column++) {
            const int distance = int(std::sqrt((column - middle) * (column - middle) + row * row));
            if (distance < WeatherMap::range)
                map.indexes[row * WeatherMap::width + column] = samples[distance];
        }
    }
}

void VGDIwxAddScan(double angle, double beamWidth, const BYTE* samples)
{
    AddScan(currentView, angle, beamWidth, samples);
}

void VGDIwxAddScanToView(const char* view, double angle, double beamWidth, const BYTE* samples)
{
    AddScan(VGDIfindView(view), angle, beamWidth, samples);
}

// Each of the colours is four bytes: red, green, blue and one that isn't used.
static void TakeColors(WeatherMap& map, const BYTE* colors, double gain)
{
    auto dimmed = [gain](BYTE channel) { return BYTE(ToInt32(channel * gain)); };
    for (RGBQUAD& color : map.colors) {
        color = { dimmed(colors[2]), dimmed(colors[1]), dimmed(colors[0]), 0 };
        colors += 4;
    }
    map.gain = gain;
}

static void Show(const VGDIview& view, VLXpoint centre, double radius)
{
    struct {
        BITMAPINFOHEADER header = DibHeader(WeatherMap::width, WeatherMap::range, 8);
        RGBQUAD colors[256] = {};
    } info;
    info.header.biClrUsed = WeatherMap::colorCount;
    std::ranges::copy(view.weather.colors, info.colors);
    StretchDIBits(DrawingSurface(), ToInt32((centre.x - radius) * view.scaleX),
        ToInt32((centre.y - radius) * view.scaleY), ToInt32(2 * radius * view.scaleX),
        ToInt32(radius * view.scaleY), 0, 0, WeatherMap::width, WeatherMap::range,
        view.weather.indexes.data(), reinterpret_cast<const BITMAPINFO*>(&info), DIB_RGB_COLORS, SRCCOPY);
}

void VGDIwxDisplay(const VLXpoint* centre, double radius, double, double gain, const BYTE* colors)
{
    VGDIpolyFlush();
    if (!currentView)
        return;
    WeatherMap& map = currentView->weather;
    if (!map.isClear) {
        gain *= currentView->luminance;
        if (map.needsColors || gain != map.gain)
            TakeColors(map, colors, gain);
        Show(*currentView, *centre + VGDIgetTranslation(), radius);
    }
    map.needsColors = map.isClear; // the first picture after a clear one takes the colours anew
}
