#include "kest/lessons/model/variables.h"

#include "kest/components/print.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/generic/include/text.h"

#include <cstring>

std::vector<YLPE_TrigCompList> triggerCatalogue;

// Calls the visitor with the variable itself.
template <typename Visitor> static auto Visit(const YLPE_TrigCompList& variable, const Visitor& visitor)
{
    switch (variable.type) {
    case VariableType::Char:
        return visitor(*static_cast<int8_t*>(variable.address));
    case VariableType::Short:
        return visitor(*static_cast<int16_t*>(variable.address));
    case VariableType::Long:
    case VariableType::Int:
        return visitor(*static_cast<int32_t*>(variable.address));
    case VariableType::Float:
        return visitor(*static_cast<float*>(variable.address));
    case VariableType::Bool:
        return visitor(*static_cast<bool*>(variable.address));
    case VariableType::Double:
        break;
    }
    return visitor(*static_cast<double*>(variable.address));
}

double YLPE_TrigCompList::Number() const
{
    return address ? Visit(*this, [](auto value) { return double(value); }) : 0;
}

std::string_view YLPE_TrigCompList::Text() const
{
    const char* characters = static_cast<const char*>(address);
    return { characters, strnlen(characters, count) };
}

std::string YLPE_TrigCompList::ValueText() const
{
    if (IsText())
        return std::string(Text());
    const bool isReal = type == VariableType::Float || type == VariableType::Double;
    return Printed(isReal ? "%f" : "%.0f", Number());
}

void YLPE_TrigCompList::Write(std::string_view valueText) const
{
    if (!address || !isSettable)
        return;
    if (IsText()) {
        memset(address, 0, count);
        valueText.copy(static_cast<char*>(address), count);
        return;
    }
    Visit(*this, [&]<typename Type>(Type& value) {
        if constexpr (std::is_floating_point_v<Type>)
            value = DecimalNumber<Type>(valueText);
        else
            value = Type(LeadingNumber<int32_t>(valueText));
    });
}

static std::string_view TakeField(std::string_view& line)
{
    const std::string_view field = line.substr(0, line.find(','));
    line.remove_prefix(std::min(field.size() + 1, line.size()));
    return WithoutBlanks(field);
}

void ReadTriggerCatalogue(std::string_view file, std::span<const SimulationVariable> offered)
{
    triggerCatalogue.clear();
    while (!file.empty()) {
        std::string_view line = TakeLine(file);
        line = WithoutBlanks(line.substr(0, line.find(';')));
        if (line.empty())
            continue;
        YLPE_TrigCompList& entry = triggerCatalogue.emplace_back();
        entry.symbol = TakeField(line);
        entry.displayName = TakeField(line);
        entry.isSettable = LeadingNumber<int>(TakeField(line)) != 0;
        const auto found = std::ranges::find(offered, entry.symbol, &SimulationVariable::symbol);
        if (found == offered.end())
            continue;
        entry.address = found->address;
        entry.type = found->type;
        entry.count = found->count;
    }
}

int FindVariable(std::string_view symbol)
{
    const auto found = std::ranges::find(triggerCatalogue, symbol, &YLPE_TrigCompList::symbol);
    return found == triggerCatalogue.end() ? -1 : int(found - triggerCatalogue.begin());
}
