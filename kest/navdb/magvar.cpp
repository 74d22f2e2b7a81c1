#include "kest/navdb/magvar.h"

#include "kest/components/warning.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/generic/include/text.h"
#include "kest/navdb/records.h"
#include "kest/navdb/settings.h"

#include <array>
#include <cmath>
#include <openfile.h>

constexpr int rows = 91, columns = 181; // from -90 and from -180 degrees
using Grid = std::array<std::array<float, columns>, rows>;

static std::unique_ptr<Grid> grid;

static const std::string_view currentHeader = "@QXVMAGVARv1_0";

// One point: longitude, latitude, variation and yearly change in fixed columns.
static void ReadPoint(std::string_view line, float years)
{
    auto columnsFrom
        = [&](size_t first, size_t width) { return line.substr(std::min(first, line.size()), width); };
    int longitude = LeadingNumber<int>(columnsFrom(0, 9)), latitude = LeadingNumber<int>(columnsFrom(9, 8));
    if (line.empty() || std::abs(latitude) > 90 || std::abs(longitude) > 180)
        return;
    float variation = LeadingNumber<float>(columnsFrom(17, 8)),
          yearlyChange = LeadingNumber<float>(columnsFrom(27, 7));
    (*grid)[(latitude + 90) / 2][(longitude + 180) / 2] = variation + yearlyChange * years;
}

// yearsSince(epoch) says for how long the yearly change is added.
template <typename Years> static void Load(const char* fileName, Years yearsSince)
{
    NDBinit(ndbStandardFiles);
    grid = std::make_unique<Grid>();

    std::string path = ndbSettings.folder + "\\" + fileName;
    std::optional<std::string> content = ReadWholeFile(path);
    if (!content) {
        ShowError("Error: Unable to open magvar file [%s]", path.c_str());
        return;
    }

    std::string_view text = *content;
    float years = 0;
    if (text.starts_with(currentHeader))
        years
            = yearsSince(LeadingNumber<float>(text.substr(std::min(currentHeader.size() + 1, text.size()))));
    else
        ShowWarning("Magnetic variation table is out of date\n loading anyway");
    TakeLine(text);
    while (!text.empty())
        ReadPoint(TakeLine(text), years);
}

void NDBloadMagVar(const char* fileName)
{
    Load(fileName, [](float) { return 10; });
}

void NDBloadMagVarDated(const char* fileName, int year, int month, int day)
{
    if (year < 1900 || year > 2020 || month < 1 || month > 12 || day < 1 || day > 31) {
        SYSTEMTIME now;
        GetLocalTime(&now);
        year = now.wYear, month = now.wMonth, day = now.wDay;
    }
    Load(fileName, [&](float epoch) { return year + month / 12.0f + day / 365.0f - epoch; });
}

void NDBfreeMagVar() { grid.reset(); }

float NDBmagVar(float latitude, float longitude)
{
    float row = (latitude + 90) / 2, column = (longitude + 180) / 2;
    if (!grid || !(row >= 0 && row < rows - 1 && column >= 0 && column < columns - 1))
        return 0;

    int south = int(row), west = int(column);
    float north = row - south, east = column - west; // weights
    const auto& below = (*grid)[south];
    const auto& above = (*grid)[south + 1];
    return std::lerp(
        std::lerp(below[west], below[west + 1], east), std::lerp(above[west], above[west + 1], east), north);
}

float NDBrecordMagVar(const NdbFacility* record)
{
    if (!record)
        return noValue;
    return record->variation != noValue ? record->variation : NDBmagVar(record->latitude, record->longitude);
}
