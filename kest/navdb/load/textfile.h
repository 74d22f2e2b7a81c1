#pragma once

#include "kest/generic/include/text.h"
#include "kest/navdb/load/input.h"
#include "kest/navdb/load/reference.h"
#include "kest/navdb/text.h"

// Lines of fields. A run of commas is one separator, so every field holds something: '_' stands for "no
// value". In older files (before v3.0) Text, Number and Length take the '_' as it stands.
class NdbTextFile : public NdbInput {
public:
    using NdbInput::NdbInput;

    // The next line that isn't blank and doesn't belong below another one.
    bool NextRecord();
    // The next line, if it belongs below the parent: it then begins with '@' and, in some files, its name.
    bool NextLineBelow(std::string_view parent = "");
    bool NextLineBelow(std::string_view parent, const NdbMessage& missingLines, const NdbMessage& endedEarly);
    void PassLinesBelow();

    bool IsEmpty() const { return line.empty(); }
    bool HasTwoFieldsLeft() const { return line.find_first_not_of(',', line.find(',')) != line.npos; }
    bool HasCountAt(int place); // takes the fields up to it
    char First() const { return line.empty() ? 0 : line[0]; }
    int BucketCount();

    std::string_view Field(); // as it stands; empty behind the last
    char Letter(char missing = 0); // as it stands
    char OptionalLetter(char absent);
    int Integer(int absent = 0);
    float Number();
    float MarkedNumber(float absent = noValue); // in older files any single character marks it as absent
    float OptionalNumber(float absent = noValue); // in older files an absent one ends the line
    float Length(); // "T1.5": minutes, given below zero
    template <size_t size> void Text(char (&target)[size], size_t longest = size - 1);
    void Region(char (&region)[4]);
    void Position(float& latitude, float& longitude); // half a position is none
    NdbReference Name(); // without an index
    NdbReference Reference();

private:
    void NextLine();
    void PassDamagedLines();
    static bool IsAbsent(std::string_view field) { return field.empty() || field[0] == '_'; }

    std::string_view line;
    int lines = 0, damaged = 0; // outside the groups; lines includes blank ones, which the header may count
};

template <size_t size> void NdbTextFile::Text(char (&target)[size], size_t longest)
{
    std::string_view field = Field();
    SetText(target, newer && IsAbsent(field) ? "" : field.substr(0, longest));
    if (newer)
        std::replace(target, target + size, ';', ',');
}
