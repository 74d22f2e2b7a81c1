// One record of a panel file. Its fields are taken one after another; how they are separated depends on the
// kind, and fields with nothing in them don't count.
#pragma once

#include "kest/main/windows/vare/core/places.h"

#include <string>
#include <string_view>
#include <vector>

class PanelRecord {
public:
    explicit PanelRecord(std::string_view line);

    // The next field; empty when the record has ended.
    std::string_view Next(const char* separators = ":,");

    // The same, but an empty field counts, too: those behind it keep their places.
    std::string_view NextInPlace() { return Take(rest.find_first_of(":,")); }

    // As Next for a field with texts in braces, which may hold separators.
    std::string_view NextWithBraces(const char* separators = ":,");

    bool IsAtEnd() const { return rest.find_first_not_of(":,") == rest.npos; }

    // A name in braces may stand before the other fields.
    bool HasName() const { return rest.starts_with('{'); }

    // These take the next field when there is one, and otherwise leave the value and answer false.
    bool Read(int& value, const char* separators = ":,");
    bool Read(float& value, const char* separators = ":,");
    bool Read(double& value, const char* separators = ":,");
    bool Read(std::string& value, size_t length, const char* separators = ":,"); // keeps length characters
    void Read(Box& box, const char* separators = ":,");

    std::string_view key; // "@HOTS_012"
    int number = 0; // behind the key's underscore

private:
    std::string_view Take(size_t length); // with the separator behind it

    std::string_view rest;
};

// {name}{second}{third}: up to three texts in braces that make one field.
struct BracedTexts {
    std::string_view first, second, third;
};
BracedTexts SplitBraces(std::string_view field);

// The number that the text begins with, at most a million: sums of such numbers can't overflow.
int ToNumber(std::string_view text);
double ToReal(std::string_view text);

inline std::string Cut(std::string_view text, size_t length) { return std::string(text.substr(0, length)); }

// The number in "@BMAP_012"; -1 when there is none.
int NumberInField(std::string_view field);

// What a field says beside its texts in braces: "@BMAP_012" of "@BMAP_012{Off}".
inline std::string_view BeforeBraces(std::string_view field) { return field.substr(0, field.find('{')); }

// The record that a field such as "@BMAP_012" names, or null.
template <typename Item> Item* ItemNamedBy(std::string_view field, std::vector<Item>& items)
{
    int number = NumberInField(field);
    return number >= 0 && number < int(items.size()) ? &items[number] : nullptr;
}

// The number under which a record of the same panel is written; 0 for none.
template <typename Item> int NumberOf(const Item* item, const std::vector<Item>& items)
{
    return item ? int(item - items.data()) : 0;
}
