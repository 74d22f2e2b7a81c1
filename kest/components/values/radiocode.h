// A radio frequency in hertz together with its digits: compared as a number, drawn digit by digit.
#pragma once

#include "kest/components/values/status.h"

#include <algorithm>

// How radio heads keep a frequency. NAV and COM begin with the tens of megahertz: the hundreds are always 1.

struct AdfDigits {
    std::array<int16_t, 4> digit {}; // from the thousands of kilohertz
    bool halfKhz = false;
    std::array<uint8_t, 2> further {};
    SignalStatus status = statusNoData;
};

struct NavDigits {
    std::array<int16_t, 3> digit {};
    bool fiftyKhz = false;
    std::array<uint8_t, 6> further {};
    SignalStatus status = statusNoData;
};

template <size_t digits, size_t furtherBytes> struct VhfDigits {
    std::array<int16_t, digits> digit {};
    std::array<uint8_t, furtherBytes> further {};
    SignalStatus status = statusNoData;
};
using NavDigits4 = VhfDigits<4, 2>;
using NavDigits4B = VhfDigits<4, 1>;
using ComDigits5 = VhfDigits<5, 0>;
using ComDigits6 = VhfDigits<6, 2>;
using ComDigits6B = VhfDigits<6, 0>;

struct RadioCode : StatusSetters<RadioCode> {
    int32_t key = 0; // Hz
    SignalStatus status = statusFailure;
    std::array<int16_t, 9> digit {}; // from the hundreds of megahertz

    RadioCode() = default;
    RadioCode(const AdfDigits& record);
    RadioCode(const NavDigits& record);
    template <size_t digits, size_t furtherBytes>
    RadioCode(const VhfDigits<digits, furtherBytes>& record)
        : status(record.status)
        , digit { 1 }
    {
        std::copy_n(record.digit.begin(), digits, &digit[1]);
        JoinDigits();
    }

    // A marker (see StatusOfRaw), or a number that is no frequency, changes only the status.
    SignalStatus SetFromRaw(int32_t raw, double marker1, double marker2, double marker3);
    void SetKey(int32_t hertz);
    void SplitDigits(); // a key of 0 or less leaves the digits as they are

    bool operator==(const RadioCode& other) const { return status == other.status && key == other.key; }

private:
    void JoinDigits();
};
