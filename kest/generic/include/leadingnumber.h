// Numbers in texts.
#pragma once

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <string>
#include <string_view>
#include <type_traits>

// The number that a text begins with, behind blanks and a sign; 0 when there is none. An integer out of range
// becomes the nearest one that fits, a real number 0.
template <typename Number> Number LeadingNumber(std::string_view text)
{
    text.remove_prefix(std::min(text.find_first_not_of(" \t"), text.size()));
    if (text.starts_with('+')) // from_chars doesn't accept it
        text.remove_prefix(1);
    Number number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if constexpr (std::is_floating_point_v<Number>) {
        return std::isfinite(number) ? number : 0;
    } else {
        using Limits = std::numeric_limits<Number>;
        if (error == std::errc::result_out_of_range)
            return text.starts_with('-') ? Limits::min() : Limits::max();
        return number;
    }
}

// The same, but a comma may stand for the decimal point: people who write such files are used to 29,92.
template <typename Real> Real DecimalNumber(std::string_view text)
{
    if (std::ranges::count(text, ',') != 1)
        return LeadingNumber<Real>(text);
    std::string number(text);
    std::ranges::replace(number, ',', '.');
    return LeadingNumber<Real>(number);
}
