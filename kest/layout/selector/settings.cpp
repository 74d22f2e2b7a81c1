#include "kest/layout/selector/settings.h"

#include "kest/generic/include/leadingnumber.h"
#include "kest/main/core/coptions.h"
#include "kest/main/windows/vare/core/names.h"

#include <optional>

constexpr auto section = "VPT_OPTIONS";
constexpr int mostInRow = 16, mostMonitors = mostInRow * mostInRow;
constexpr int farthest = 32'000; // mouse messages carry no larger positions

static int Option(
    const COptions& options, const char* section, const char* key, int missing, int least, int most)
{
    options.GetInt(section, key, &missing);
    return std::clamp(missing, least, most);
}

// "x,y" or "x,y,width,height"; nothing for an entry that is empty.
static std::optional<SelectorRect> ReadScreen(const COptions& options, int number, SIZE design)
{
    std::string text;
    options.GetString(section, ("SCREEN" + std::to_string(number)).c_str(), &text);
    if (text.empty())
        return {};
    int fields[] = { 0, 0, design.cx, design.cy };
    size_t count = 0;
    AnyName(text.substr(0, 100), [&](std::string_view field) {
        fields[count] = std::clamp(LeadingNumber<int>(field), count < 2 ? -farthest : 0, farthest);
        return ++count == std::size(fields);
    });
    SelectorRect screen;
    screen.Set(fields[0], fields[1], fields[2], fields[3]);
    return screen;
}

static void ReadScreens(const COptions& options, SIZE design, int count, SelectorSettings& settings)
{
    settings.virtualScreenWidth = Option(options, section, "VIRTUALSCREENWIDTH", 0, 0, farthest);
    settings.virtualScreenHeight = Option(options, section, "VIRTUALSCREENHEIGHT", 0, 0, farthest);
    for (int number = 1; number <= count; number++)
        settings.monitorRects.push_back(ReadScreen(options, number, design).value_or(SelectorRect {}));
}

// A grid with SCREEN entries is a list of as many monitors instead, read from SCREEN1 on: with SCREEN1 and
// SCREEN3 alone there are two, and the second is empty.
static void ReadGrid(const COptions& options, SIZE design, SelectorSettings& settings)
{
    settings.rows = Option(options, section, "NUMBEROFROW", 0, 0, mostInRow);
    settings.columns = Option(options, section, "NUMBEROFCOL", 0, 0, mostInRow);
    const int positions = settings.rows * settings.columns;
    if (positions == 0)
        return;
    int entries = 0;
    for (int number = 1; number <= positions; number++)
        entries += ReadScreen(options, number, design).has_value();
    ReadScreens(options, design, entries, settings);
    if (settings.virtualScreenWidth == 0)
        settings.virtualScreenWidth = std::min(ToInt32(double(design.cx) * settings.columns), farthest);
    if (settings.virtualScreenHeight == 0)
        settings.virtualScreenHeight = std::min(ToInt32(double(design.cy) * settings.rows), farthest);
}

SelectorSettings ReadSelectorSettings(const COptions& options, SIZE design)
{
    SelectorSettings settings;
    settings.enabled = Option(options, "ENABLE/DISABLE", "VPT", 0, -1, 1) != 0;
    if (!settings.enabled)
        return settings;
    settings.selectorWidth = Option(options, "SCREENSELECTOR", "WIDTH", 150, 100, 1000);
    if (const int monitors = Option(options, section, "NUMBEROFMONITORS", 0, 0, mostMonitors))
        ReadScreens(options, design, monitors, settings);
    else
        ReadGrid(options, design, settings);
    auto shade
        = [&](const char* key) { return BYTE(Option(options, "BACKGROUND", key, 0, INT32_MIN, INT32_MAX)); };
    settings.backgroundColour = RGB(shade("RED"), shade("GREEN"), shade("BLUE"));
    return settings;
}
