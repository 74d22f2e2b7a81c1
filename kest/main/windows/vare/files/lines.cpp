#include "kest/main/windows/vare/files/lines.h"

#include "kest/generic/include/bytesubstitution.h"
#include "kest/generic/include/text.h"

#include <programtext.h>

std::string IBISdecodeText(std::string_view stored) { return UndoByteSubstitution(ProgramText(stored)); }

std::string_view IBIStrimLine(std::string_view line)
{
    line.remove_prefix(std::min(line.find_first_not_of(" \t"), line.size()));
    return line.substr(0, line.find_first_of("\r\n"));
}

bool PanelLines::Next(std::string_view& line)
{
    if (rest.empty())
        return false;
    line = IBIStrimLine(TakeLine(rest));
    return true;
}

static bool IsComment(std::string_view line) { return line.starts_with('/'); }

void PanelLines::Continue(std::string& record, bool endsAtComment)
{
    std::string_view line;
    while (record.ends_with('\\')) {
        record.pop_back();
        do {
            if (!Next(line) || (endsAtComment && IsComment(line) && !line.ends_with('\\')))
                return;
        } while (IsComment(line));
        record += line;
    }
}

bool PanelLines::NextRecord(std::string& record)
{
    constexpr size_t shortest = 7;
    std::string_view line;
    do {
        if (!Next(line))
            return false;
    } while (IsComment(line) || line.size() < shortest);
    record = line;
    Continue(record, false);
    return true;
}

bool PanelLines::CountLine(std::string& record)
{
    std::string_view line;
    do {
        if (!Next(line))
            return false;
    } while (!line.starts_with('@'));
    record = line;
    Continue(record, true);
    return true;
}
