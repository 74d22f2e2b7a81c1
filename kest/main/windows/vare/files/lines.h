// The lines of panel and configuration files.
#pragma once

#include <string>
#include <string_view>

std::string IBISdecodeText(std::string_view stored); // undoes the byte substitution, as in option files

// Without blanks and tabs before the text and without the line's end.
std::string_view IBIStrimLine(std::string_view line);

class PanelLines {
public:
    explicit PanelLines(std::string_view text)
        : rest(text)
    {
    }

    bool Next(std::string_view& line);

    // A record may run over several lines, each but the last ending with a backslash. Comments and lines too
    // short for a record are passed over.
    bool NextRecord(std::string& record);
    // The line of counts: here a comment ends the record.
    bool CountLine(std::string& record);

private:
    void Continue(std::string& record, bool endsAtComment);

    std::string_view rest;
};
