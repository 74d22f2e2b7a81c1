// The variables of the simulation that a lesson may watch, and in part set.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

enum class VariableType : uint8_t { Char, Short, Long, Float, Double, Int, Bool };

// A variable that the program offers to lessons.
struct SimulationVariable {
    const char* symbol;
    void* address;
    VariableType type;
    uint8_t count = 1; // of elements: more than one only for a text
};

inline SimulationVariable Variable(const char* symbol, double& value)
{
    return { symbol, &value, VariableType::Double };
}
inline SimulationVariable Variable(const char* symbol, float& value)
{
    return { symbol, &value, VariableType::Float };
}
inline SimulationVariable Variable(const char* symbol, int32_t& value)
{
    return { symbol, &value, VariableType::Int };
}
inline SimulationVariable Variable(const char* symbol, bool& value)
{
    return { symbol, &value, VariableType::Bool };
}

// A line of the catalogue. Only the simulation thread reads and writes through it.
struct YLPE_TrigCompList {
    bool IsText() const { return type == VariableType::Char && count > 1; }
    double Number() const;
    std::string_view Text() const;

    std::string ValueText() const;
    void Write(std::string_view valueText) const; // nothing unless it is settable

    std::string symbol, displayName;
    void* address = nullptr; // null for a symbol that the program doesn't know
    uint8_t count = 1;
    VariableType type = VariableType::Double;
    bool isSettable = false;
};

// Stays as it is from the engine's start to its end, so every thread may look at it.
extern std::vector<YLPE_TrigCompList> triggerCatalogue;

// Lines of "symbol, display name, settable flag"; ';' begins a comment. .lpn files hold a line's place.
void ReadTriggerCatalogue(std::string_view file, std::span<const SimulationVariable> offered);
int FindVariable(std::string_view symbol); // -1 when the catalogue doesn't have it
