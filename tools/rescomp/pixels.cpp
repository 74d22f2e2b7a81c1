#include "pixels.h"

#include <map>
#include <windows.h>

template <typename Record> static std::string BytesOf(const Record& record)
{
    return std::string(reinterpret_cast<const char*>(&record), sizeof record);
}

static std::string BitmapFile(const std::vector<std::string>& rows)
{
    constexpr DWORD start = sizeof(BITMAPFILEHEADER) + sizeof(BITMAPINFOHEADER);
    std::string pixels;
    for (const std::string& row : rows)
        pixels.insert(0, row);
    const BITMAPINFOHEADER header = { sizeof header, LONG(rows[0].size() / 4), LONG(rows.size()), 1, 32 };
    return "BM" + BytesOf(DWORD(start + pixels.size())) + BytesOf(DWORD(0)) + BytesOf(start) + BytesOf(header)
        + pixels;
}

std::string CompilePixels(const std::vector<Line>& lines)
{
    std::map<char, DWORD> colours;
    std::vector<std::string> rows;
    size_t row = 0;
    for (const Line& line : lines) {
        const std::string& word = line.words[0];
        if (word == "colour") {
            colours[WordIn(line, 1)[0]] = DWORD(strtoul(WordIn(line, 2).c_str(), nullptr, 16));
        } else if (word == "picture") {
            row = 0;
        } else {
            rows.resize(std::max(rows.size(), ++row));
            for (char letter : word) {
                if (!colours.contains(letter))
                    throw ScriptError(line, std::string("'") + letter + "' is no colour");
                rows[row - 1] += BytesOf(colours[letter]);
            }
            if (rows[row - 1].size() != rows[0].size())
                throw ScriptError(line, "the pictures differ in size");
        }
    }
    if (rows.empty() || row != rows.size())
        throw std::runtime_error(" the last picture isn't whole");
    return BitmapFile(rows);
}
