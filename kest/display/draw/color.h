#pragma once

class Color {
public:
    constexpr Color() = default;
    constexpr Color(float r, float g, float b, float a = 1)
        : r(Clamp(r))
        , g(Clamp(g))
        , b(Clamp(b))
        , a(Clamp(a))
    {
    }

    static constexpr float Clamp(float value) { return value > 1 ? 1 : value >= 0 ? value : 0; }

    constexpr float GetRed() const { return r; }
    constexpr float GetGreen() const { return g; }
    constexpr float GetBlue() const { return b; }
    constexpr float GetAlpha() const { return a; }
    constexpr bool operator==(const Color&) const = default;

    static const Color Black, Red, Green, Blue, Cyan, Magenta, Yellow, White, Teal, Gray, Navy, SkyBlue,
        DarkGray, LightGray, Brown, Orange, MediumGray, DarkGreen, Amber, ClampedRed;

private:
    float r = 0, g = 0, b = 0, a = 1;
};

inline constexpr Color Color::Black { 0, 0, 0 };
inline constexpr Color Color::Red { 1, 0, 0 };
inline constexpr Color Color::Green { 0, 1, 0 };
inline constexpr Color Color::Blue { 0, 0, 1 };
inline constexpr Color Color::Cyan { 0, 1, 1 };
inline constexpr Color Color::Magenta { 1, 0, 1 };
inline constexpr Color Color::Yellow { 1, 1, 0 };
inline constexpr Color Color::White { 1, 1, 1 };
inline constexpr Color Color::Teal { 0, 0.6f, 0.6f };
inline constexpr Color Color::Gray { 0.65f, 0.65f, 0.65f };
inline constexpr Color Color::Navy { 0, 0, 0.65f };
inline constexpr Color Color::SkyBlue { 0.3f, 0.78f, 1 };
inline constexpr Color Color::DarkGray { 0.3f, 0.3f, 0.3f };
inline constexpr Color Color::LightGray { 0.8f, 0.8f, 0.8f };
inline constexpr Color Color::Brown { 144 / 255.0f, 72 / 255.0f, 0 };
inline constexpr Color Color::Orange { 0.996f, 0.353f, 0 };
inline constexpr Color Color::MediumGray { 0.7f, 0.7f, 0.7f };
inline constexpr Color Color::DarkGreen { 0, 0.8f, 0 };
inline constexpr Color Color::Amber { 0.98f, 0.843f, 0 };
inline constexpr Color Color::ClampedRed { 1.5f, -1.5f, -1.5f };
