// Values that travel with a status, in the manner of a data bus: they count only in normal operation.
#pragma once

#include "kest/generic/include/toint32.h"

#include <array>
#include <concepts>
#include <cstdint>

enum SignalStatus : int16_t {
    statusFailure,
    statusNoComputedData,
    statusFunctionalTest,
    statusNormal,
    statusNoData, // not received, or not sent
};

template <typename Value> struct StatusRecord {
    Value value {};
    SignalStatus status = statusNoData;

    void SetStatusFailure() { status = statusFailure; }
    void SetStatusNoComputedData() { status = statusNoComputedData; }
    void SetStatusFunctionalTest() { status = statusFunctionalTest; }
    void SetStatusNormal() { status = statusNormal; }
    void SetStatusNoData() { status = statusNoData; }
};

template <typename T>
concept PlainNumber = (std::integral<T> && !std::same_as<T, bool>) || std::floating_point<T>;

template <typename T>
concept NumberWithStatus = PlainNumber<decltype(T::value)> && std::same_as<decltype(T::status), SignalStatus>;

struct StatusScaledDouble : StatusRecord<double> {
    bool inHundreds = false;
};

template <NumberWithStatus Record> double NumberOf(const Record& record) { return record.value; }
inline double NumberOf(const StatusScaledDouble& record)
{
    return record.inHundreds ? record.value * 100 : record.value;
}

// What comes from another kind of record, or from a double, loses its fraction.
template <NumberWithStatus Record> int32_t WholeNumberOf(const Record& record)
{
    return ToInt32(record.value);
}
inline int32_t WholeNumberOf(const StatusScaledDouble& record)
{
    return ToInt32(ToInt32(record.value) * (record.inHundreds ? 100.0 : 1.0));
}

template <typename Value> struct StatusNumber : StatusRecord<Value> {
    StatusNumber() = default;
    StatusNumber(Value value, SignalStatus status) { Set(value, status); }
    template <NumberWithStatus Record>
    StatusNumber(const Record& other)
        : StatusRecord<Value> { Value(WholeNumberOf(other)), other.status }
    {
    }

    SignalStatus Set(Value value, SignalStatus status)
    {
        this->value = status == statusFailure || status == statusNoData ? 0 : value;
        return this->status = status;
    }
    // A raw number that equals a marker has no value: 1 means failure, 2 no computed data, 3 a test.
    SignalStatus SetFromRaw(Value raw, double marker1, double marker2, double marker3)
    {
        SignalStatus found = raw == marker1 ? statusFailure
            : raw == marker2                ? statusNoComputedData
            : raw == marker3                ? statusFunctionalTest
                                            : statusNormal;
        return Set(found == statusNormal ? raw : 0, found);
    }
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

// Counts during a functional test as well.
struct StatusBool : StatusRecord<bool> {
    StatusBool()
        : StatusRecord { false, statusFailure }
    {
    }
    StatusBool(bool value, SignalStatus status)
        : StatusRecord { value, status }
    {
    }

    SignalStatus Set(bool newValue, SignalStatus newStatus);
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

struct StatusTime {
    int16_t hours = 0, minutes = 0, seconds = 0;
    SignalStatus status = statusFailure;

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

using StatusCode3 = StatusRecord<std::array<char, 3>>;
