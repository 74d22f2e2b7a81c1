// What a participant writes into a snapshot, or reads back from one: its fields, one after the other.
#pragma once

#include <cmath>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <windef.h>

enum class NavRecordGone { fails, isNull }; // reading a record that the database no longer has

// The same code serves both directions, so a block always reads back as it was written:
//     fields(altitude, onGround, fixes);
//     fields.Text(name, 12);
class SnapFields {
public:
    SnapFields() = default; // writes
    explicit SnapFields(std::string_view saved, bool check = false)
        : source(saved)
        , reading(true)
        , checking(check)
    {
    }

    SnapFields(std::string&& saved, bool = false) = delete; // read in place: the bytes must outlive this

    // Each field takes the width of its type: numbers, flags (1 byte), enumerations, and arrays of these,
    // char arrays as they stand. Any other record goes to its own SnapRecord(fields, record).
    template <typename... T> void operator()(T&... fields) { (Field(fields), ...); }

    void Text(std::string& text, size_t width); // padded with zeros; at most width - 1 characters
    void Handle(HWND& window); // 4 bytes; may be of an earlier run: test it before use
    void Unused(size_t width); // keeps the place of fields that nobody has any more

    // A record of the navigation database, found again by its identity. The hint says its kind.
    template <typename Record>
    void NavRef(Record*& record, char hint, NavRecordGone gone = NavRecordGone::fails)
    {
        void* found = NavRecord(const_cast<void*>(static_cast<const void*>(record)), hint, gone);
        if (reading && !failed && !checking)
            record = static_cast<Record*>(found);
    }

    bool Reading() const { return reading; }
    bool Checking() const { return checking; } // a trial: SnapCheckFile restores the state of before
    bool Failed() const { return failed; }
    const std::string& Written() const { return written; }

    // Why reading failed: bytes that weren't there, or a database record that is gone.
    size_t bytesExpected = 0, bytesFound = 0;
    std::string missingRecords; // a line for each

private:
    template <typename T> void Field(T& field)
    {
        if constexpr (std::is_same_v<T, bool>) {
            uint8_t byte = field;
            Bytes(&byte, 1);
            if (reading)
                field = byte != 0;
        } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
            Bytes(&field, sizeof field);
            if constexpr (std::is_floating_point_v<T>) {
                if (reading && !std::isfinite(field))
                    field = 0; // a damaged file must not spread through the models
            }
        } else if constexpr (requires { std::begin(field); }) {
            for (auto& element : field)
                Field(element);
        } else {
            SnapRecord(*this, field);
        }
    }

    void Bytes(void* field, size_t width);
    void* NavRecord(void* record, char hint, NavRecordGone gone);

    std::string_view source;
    std::string written;
    bool reading = false, checking = false, failed = false;
};

// Set by the navigation database. An identity is 63 bytes, its first the kind of the record, never 0 or 0xFF.
constexpr size_t snapNavRefSize = 63;
extern std::string (*SnapDescribeNavRecord)(const void* record, char hint);
extern std::string (*SnapNameNavRecord)(std::string_view identity); // its kind and name, for the user
// Null when the record is gone; missing then gets its kind and name for the user.
extern void* (*SnapFindNavRecord)(std::string_view identity, std::string* missing);
