#include "kest/components/values/radiocode.h"

RadioCode::RadioCode(const AdfDigits& record)
    : status(record.status)
{
    std::ranges::copy(record.digit, &digit[2]);
    digit[6] = record.halfKhz ? 5 : 0;
    JoinDigits();
}

RadioCode::RadioCode(const NavDigits& record)
    : status(record.status)
    , digit { 1 }
{
    std::ranges::copy(record.digit, &digit[1]);
    digit[4] = record.fiftyKhz ? 5 : 0;
    JoinDigits();
}

SignalStatus RadioCode::SetFromRaw(int32_t raw, double marker1, double marker2, double marker3)
{
    status = StatusOfRaw(raw, marker1, marker2, marker3);
    if (status == statusNormal && raw <= 0)
        status = statusFailure;
    if (status == statusNormal)
        SetKey(raw);
    return status;
}

void RadioCode::SetKey(int32_t hertz)
{
    key = hertz;
    SplitDigits();
}

void RadioCode::SplitDigits()
{
    if (key <= 0)
        return;
    int32_t rest = key;
    for (size_t place = digit.size(); place-- > 0; rest /= 10)
        digit[place] = int16_t(rest % 10);
}

void RadioCode::JoinDigits()
{
    double sum = 0;
    for (int16_t next : digit)
        sum = sum * 10 + next;
    key = ToInt32(sum);
}
