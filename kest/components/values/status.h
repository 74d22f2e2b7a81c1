// Values that travel with a status, in the manner of a data bus: they count only in normal operation.
#pragma once

#include "kest/generic/include/toint32.h"

#include <array>
#include <concepts>
#include <cstddef>
#include <cstdint>

enum SignalStatus : int16_t { // kept by snapshots: don't reorder
    statusFailure,
    statusNoComputedData,
    statusFunctionalTest,
    statusNormal,
    statusNoData, // not received, or not sent
};

// For a record with a field "status".
template <typename Record> struct StatusSetters {
    Record& SetStatusFailure() { return With(statusFailure); }
    Record& SetStatusNoComputedData() { return With(statusNoComputedData); }
    Record& SetStatusFunctionalTest() { return With(statusFunctionalTest); }
    Record& SetStatusNormal() { return With(statusNormal); }
    Record& SetStatusNoData() { return With(statusNoData); }

private:
    Record& With(SignalStatus status)
    {
        Record& record = static_cast<Record&>(*this);
        record.status = status;
        return record;
    }
};

template <typename Record, typename Value> struct StatusRecord : StatusSetters<Record> {
    Value value {};
    SignalStatus status = statusNoData;
};

// A raw number that equals a marker has no value: 1 means failure, 2 no computed data, 3 a test.
constexpr SignalStatus StatusOfRaw(double raw, double marker1, double marker2, double marker3)
{
    return raw == marker1 ? statusFailure
        : raw == marker2  ? statusNoComputedData
        : raw == marker3  ? statusFunctionalTest
                          : statusNormal;
}

template <typename T>
concept PlainNumber = (std::integral<T> && !std::same_as<T, bool>) || std::floating_point<T>;

template <typename T>
concept NumberWithStatus = PlainNumber<decltype(T::value)> && std::same_as<decltype(T::status), SignalStatus>;

struct StatusScaledDouble : StatusRecord<StatusScaledDouble, double> {
    bool inHundreds = false;
};

// Numbers with further bytes that nothing here reads.
template <typename Value, size_t count>
struct StatusWithBytes : StatusRecord<StatusWithBytes<Value, count>, Value> {
    std::array<uint8_t, count> further {};
};
using StatusDoubleFlag = StatusWithBytes<double, 1>;
using StatusDoubleWord = StatusWithBytes<double, 2>;
using StatusDoubleLong = StatusWithBytes<double, 4>;
using StatusDoubleWide = StatusWithBytes<double, 6>;
using StatusIntWord = StatusWithBytes<int32_t, 2>;
using StatusIntLong = StatusWithBytes<int32_t, 4>;

template <size_t count> struct StatusBytes : StatusRecord<StatusBytes<count>, std::array<uint8_t, count>> {
};
using StatusWord = StatusBytes<2>;
using StatusBytes3 = StatusBytes<3>;
using StatusBytes7 = StatusBytes<7>;

template <NumberWithStatus Record> double NumberOf(const Record& record) { return record.value; }
inline double NumberOf(const StatusScaledDouble& record)
{
    return record.inHundreds ? record.value * 100 : record.value;
}

// From another kind of record, or from a double, a StatusNumber takes only the whole part.
template <NumberWithStatus Record> int32_t WholeNumberOf(const Record& record)
{
    return ToInt32(record.value);
}
inline int32_t WholeNumberOf(const StatusScaledDouble& record)
{
    return ToInt32(ToInt32(record.value) * (record.inHundreds ? 100.0 : 1.0));
}

template <typename Value> struct StatusNumber : StatusRecord<StatusNumber<Value>, Value> {
    StatusNumber() = default;
    StatusNumber(Value value, SignalStatus status) { Set(value, status); }
    template <NumberWithStatus Record> StatusNumber(const Record& other)
    {
        this->value = WholeNumberOf(other);
        this->status = other.status;
    }

    SignalStatus Set(Value value, SignalStatus status)
    {
        this->value = status == statusFailure || status == statusNoData ? 0 : value;
        return this->status = status;
    }
    SignalStatus SetFromRaw(Value raw, double marker1, double marker2, double marker3)
    {
        const bool secondGoesFirst = std::same_as<Value, double>; // where two markers are the same
        const SignalStatus found = secondGoesFirst && raw == marker2
            ? statusNoComputedData
            : StatusOfRaw(raw, marker1, marker2, marker3);
        return Set(found == statusNormal ? raw : 0, found);
    }
    // These four take no notice of the status.
    void SetValue(Value number) { this->value = number; }
    void SetValueFromFloat(float number) { *this = number; }
    Value GetValue() const { return this->value; }
    template <PlainNumber Number> StatusNumber& operator=(Number number)
    {
        this->value = std::same_as<Number, float> && std::same_as<Value, double> ? number : ToInt32(number);
        return *this;
    }
    operator Value() const { return this->status == statusNormal ? this->value : 0; }
};
using StatusInt = StatusNumber<int32_t>;
using StatusDouble = StatusNumber<double>;

template <NumberWithStatus A, NumberWithStatus B> bool operator==(const A& a, const B& b)
{
    return a.status == b.status && NumberOf(a) == NumberOf(b);
}
template <NumberWithStatus Record, PlainNumber Number> bool operator==(const Record& record, Number number)
{
    return record.status == statusNormal && NumberOf(record) == number;
}

// A bool that counts during a functional test as well.
struct StatusBool : StatusRecord<StatusBool, bool> {
    StatusBool()
        : StatusRecord { {}, false, statusFailure }
    {
    }
    StatusBool(bool value, SignalStatus status)
        : StatusRecord { {}, value, status }
    {
    }

    SignalStatus Set(bool newValue, SignalStatus newStatus);
    void SetValue(bool newValue) { value = newValue; }
    StatusBool& operator=(bool newValue) { return value = newValue, *this; }
    bool Counts() const { return status == statusFunctionalTest || status == statusNormal; }
    operator bool() const { return value && Counts(); }
    bool operator==(const StatusBool& other) const { return status == other.status && value == other.value; }
    bool operator==(bool other) const { return Counts() && value == other; }
};

// And: the worse status of the two wins. Or, and exclusive or: the better one.
StatusBool operator&(const StatusBool& a, const StatusBool& b);
StatusBool operator|(const StatusBool& a, const StatusBool& b);
StatusBool operator^(const StatusBool& a, const StatusBool& b);
StatusBool& operator&=(StatusBool& a, const StatusBool& b);
StatusBool& operator|=(StatusBool& a, const StatusBool& b);
StatusBool& operator^=(StatusBool& a, const StatusBool& b); // here too the worse status wins

// With a plain bool the status stays.
inline StatusBool operator&(const StatusBool& a, bool b) { return { a.Counts() && a.value && b, a.status }; }
inline StatusBool operator|(const StatusBool& a, bool b)
{
    return { a.Counts() && (a.value || b), a.status };
}
inline StatusBool operator^(const StatusBool& a, bool b) { return { a.Counts() && a.value != b, a.status }; }
inline StatusBool& operator&=(StatusBool& a, bool b) { return a = a & b; }
inline StatusBool& operator|=(StatusBool& a, bool b) { return a = a | b; }
inline StatusBool& operator^=(StatusBool& a, bool b) { return a = a ^ b; }

struct StatusDoublePair {
    StatusDouble first, second;

    bool operator==(const StatusDoublePair& other) const
    {
        return first == other.first && second == other.second;
    }
};

struct StatusTime : StatusSetters<StatusTime> {
    int16_t hours = 0, minutes = 0, seconds = 0;
    SignalStatus status = statusFailure;

    void Set(int16_t h, int16_t m, int16_t s) { hours = h, minutes = m, seconds = s; }
    void SetFromSeconds(double total);
};

struct StatusDate {
    int16_t day = 0, month = 0, year = 0;
    SignalStatus status = statusFailure;
};

// The data bits of a discrete word, 11 to 29.
struct StatusBits {
    static constexpr int firstBit = 11;

    SignalStatus status = statusNoData;
    std::array<bool, 19> bits {};
};

struct StatusCode3 : StatusRecord<StatusCode3, std::array<char, 3>> {
    SignalStatus Set(const char* three, SignalStatus newStatus)
    {
        value = { three[0], three[1], three[2] };
        return status = newStatus;
    }
};
