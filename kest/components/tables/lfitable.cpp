#include "kest/components/tables/lfitable.h"

#include "kest/components/warning.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/generic/include/text.h"

#include <algorithm>
#include <openfile.h>
#include <optional>
#include <programtext.h>
#include <string_view>

static std::vector<std::string> searchPath;

void LFIsetSearchPath(const char* folders)
{
    if (!folders || !*folders)
        return;
    searchPath.clear();
    std::string_view rest = folders;
    while (!rest.empty()) {
        size_t end = rest.find(',');
        if (end == rest.npos)
            end = rest.find(';');
        searchPath.emplace_back(rest.substr(0, end));
        rest.remove_prefix(end == rest.npos ? rest.size() : end + 1);
    }
}

void LFIfreeSearchPath() { searchPath.clear(); }

static std::string CellText(std::string_view cell)
{
    std::string text;
    for (char c : cell) {
        if (c != ' ' && c != '\t')
            text += c;
    }
    return text;
}

static std::vector<std::string> CellsOf(std::string_view line)
{
    std::vector<std::string> cells;
    for (;;) {
        size_t end = line.find(',');
        cells.push_back(CellText(line.substr(0, end)));
        if (end == line.npos)
            return cells;
        line.remove_prefix(end + 1);
    }
}

struct Header {
    size_t firstValue; // column
    int dimensions;
};

static int DimensionsFrom(const std::string& cell)
{
    return cell == "2D" ? 2 : cell == "3D" ? 3 : cell == "4D" ? 4 : 0;
}

// Only cells that a comma ends count. The kind may stand anywhere behind the name; 0 dimensions mean none.
static std::optional<Header> FindHeader(const std::vector<std::string>& cells, const std::string& name)
{
    for (size_t column = 0; column + 1 < cells.size(); column++) {
        if (!SameIgnoringCase(cells[column], name))
            continue;
        Header header = { column + 2, 0 };
        for (size_t kind = column + 1; kind + 1 < cells.size() && !header.dimensions; kind++)
            header.dimensions = DimensionsFrom(cells[kind]);
        return header;
    }
    return std::nullopt;
}

// Writes rows of values into the array that LFIinit and LFIinit4D read, and keeps its counts right.
class Builder {
public:
    explicit Builder(int dimensions)
        : dimensions(dimensions)
        , values { dimensions == 2 ? 1.0f : 0.0f }
    {
        if (dimensions == 2)
            pointCount = AddCount();
    }

    // The cells w, z, x and y, as many of them as the table has dimensions.
    void AddRow(std::span<const std::string> cells)
    {
        if (dimensions == 4 && IsNew(cells[0], w)) {
            values[0]++;
            values.push_back(*w);
            curveCount = AddCount();
            z.reset();
        }
        if (dimensions >= 3 && IsNew(cells[dimensions - 3], z)) {
            values[curveCount]++;
            values.push_back(*z);
            pointCount = AddCount();
        }
        values[pointCount]++;
        values.push_back(LeadingNumber<double>(cells[dimensions - 2]));
        values.push_back(LeadingNumber<double>(cells[dimensions - 1]));
    }

    const std::vector<float>& Values() const { return values; }

private:
    size_t AddCount()
    {
        values.push_back(0);
        return values.size() - 1;
    }

    static bool IsNew(const std::string& cell, std::optional<float>& current)
    {
        float value = LeadingNumber<double>(cell);
        if (current && (cell.empty() || value == *current))
            return false;
        current = value;
        return true;
    }

    int dimensions;
    std::vector<float> values;
    std::optional<float> w, z;
    size_t curveCount = 0, pointCount = 0; // where in values the open block and curve keep theirs
};

struct Sheet {
    int dimensions;
    std::vector<float> values;
};

static std::optional<Sheet> ReadSheet(const std::string& name, const std::string& path)
{
    std::optional<std::string> content = ReadWholeFile(path);
    if (!content) {
        NoteWarning("LFI_TABLE : can not open file:%s", path.c_str());
        return std::nullopt;
    }
    *content = ProgramText(*content);
    std::string_view text = *content;
    std::optional<Header> header;
    while (!header && !text.empty())
        header = FindHeader(CellsOf(TakeLine(text)), name);
    if (!header)
        return std::nullopt;
    if (!header->dimensions)
        return Sheet {};

    Builder builder(header->dimensions);
    while (!text.empty()) {
        std::vector<std::string> cells = CellsOf(TakeLine(text));
        cells.resize(std::max(cells.size(), header->firstValue + 4));
        std::span row(cells.data() + header->firstValue, header->dimensions);
        if (std::ranges::all_of(row, &std::string::empty))
            break;
        builder.AddRow(row);
    }
    return Sheet { header->dimensions, builder.Values() };
}

static bool IsAbsolute(const std::string& path)
{
    return path.starts_with('/') || path.find(":\\") != path.npos || path.find(":/") != path.npos;
}

static std::string InFolder(const std::string& folder, const std::string& file)
{
    return folder.ends_with('\\') || folder.ends_with('/') ? folder + file : folder + '\\' + file;
}

static std::optional<Sheet> FindSheet(const std::string& name, const std::string& file)
{
    if (IsAbsolute(file))
        return ReadSheet(name, file);
    for (const std::string& folder : searchPath) {
        if (std::optional<Sheet> sheet = ReadSheet(name, InFolder(folder, file)))
            return sheet;
    }
    return std::nullopt;
}

bool LFI_TABLE::Load(const char* tableName, const char* fileName)
{
    Free();
    if (!IsAbsolute(fileName))
        name = std::string_view(tableName).substr(0, 75); // any limit would do
    std::optional<Sheet> sheet = FindSheet(tableName, fileName);
    if (!sheet || !sheet->dimensions)
        return false;
    if (sheet->dimensions == 3 && sheet->values[0] < 2) {
        ShowWarning("LFI_TABLE : A family needs two curves or more"); // a count of 1 marks a 2D table
        return false;
    }
    const bool isBuilt = sheet->dimensions == 4 ? LFIinit4D(sheet->values) : LFIinit(sheet->values);
    kind = Kind(sheet->dimensions - 1);
    return isBuilt;
}

bool LFI_TABLE::LFIinit(std::span<const float> source)
{
    Free();
    table = ::LFIinit(source, "LFI_TABLE");
    return table != nullptr;
}

bool LFI_TABLE::LFIinit4D(std::span<const float> source)
{
    Free();
    table4D = ::LFIinit4D(source, "LFI_TABLE");
    return table4D != nullptr;
}

void LFI_TABLE::Free()
{
    table.reset();
    table4D.reset();
    kind = noKind;
}

float LFI_TABLE::LFIgety(float x, float z, const LFI* other) const
{
    return ::LFIgety(other ? other : Table(), x, z);
}

float LFI_TABLE::LFIgetx(float y, float z, const LFI* other) const
{
    return ::LFIgetx(other ? other : Table(), y, z);
}

float LFI_TABLE::LFIgetx2(float y, float z, int occurrence) const
{
    return ::LFIgetx2(Table(), y, z, occurrence);
}

float LFI_TABLE::LFIgetz(float x, float y) const
{
    if (!table || table->curves.size() != 1)
        return ::LFIgetz(Table(), x, y);
    ShowWarning("LFIgetz Called for a 2D LFI_TABLE");
    return 0;
}

void LFI_TABLE::LFIbracketZ(float z, float* upper, float* lower, float* fraction) const
{
    ::LFIbracketZ(Table(), z, upper, lower, fraction);
}
