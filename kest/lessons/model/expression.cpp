#include "kest/lessons/model/expression.h"

#include "kest/components/print.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/lessons/model/variables.h"

#include <cstring>

std::string ExpressionValue::AsText() const
{
    return (isText ? text : Printed("%f", number)).substr(0, longestName);
}

static bool IsDigit(char c) { return c >= '0' && c <= '9'; }

bool IsInName(char c)
{
    return IsDigit(c) || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '_' || c == '.' || c & 0x80;
}

// A recursive descent parser. Each function that reads an operand returns whether that is a text.
class ExpressionParser {
public:
    ExpressionParser(Expression& expression, std::string_view text)
        : expression(expression)
        , rest(text)
    {
    }

    std::string Parse()
    {
        Operation(0);
        if (Next() == ')')
            Fail("A closing bracket has no opening one");
        else if (Next())
            FailAtLeftOver();
        return error;
    }

private:
    using Step = Expression::Step;

    static constexpr const char* levels[] = { "|", "&", "=<>", "+-", "*/" }; // from loose to tight
    static constexpr int deepest = 100;

    char Next()
    {
        rest.remove_prefix(std::min(rest.find_first_not_of(" \t\r\n"), rest.size()));
        return rest.empty() ? '\0' : rest[0];
    }

    std::string_view Take(size_t length)
    {
        const std::string_view taken = rest.substr(0, length);
        rest.remove_prefix(taken.size());
        return taken;
    }

    bool Fail(const std::string& text)
    {
        if (error.empty())
            error = text;
        rest = {};
        return false;
    }

    void FailAtLeftOver()
    {
        if (IsInName(Next()) || strchr("\"(!", Next()))
            Fail("Two operands stand in a row, without an operator between them");
        else
            Fail(Printed("'%c' is no operator", Next()));
    }

    bool Operation(size_t level)
    {
        if (level == std::size(levels))
            return Operand();
        bool isText = Operation(level + 1);
        while (Next() && strchr(levels[level], Next())) {
            const char operation = Take(1)[0];
            if (Operation(level + 1) != isText)
                return Fail("Text and numbers can't be mixed");
            if (isText && !strchr("+=<>", operation))
                return Fail(Printed("'%c' can't be used on text", operation));
            const Step& last = expression.steps.back();
            if (operation == '/' && last.kind == Step::constant && last.value.number == 0)
                return Fail("Division by zero");
            expression.steps.push_back({ operation });
            isText = isText && operation == '+';
        }
        return isText;
    }

    bool Operand()
    {
        const char first = Next();
        if (first == '"')
            return Quoted();
        if (IsDigit(first) || first == '.')
            return Number();
        if (IsInName(first))
            return Name();
        if (!first || !strchr("(!+-", first))
            return Fail("An operand is missing");
        if (++depth > deepest)
            return Fail("The expression is nested too deeply");
        Take(1);
        const bool isText = first == '(' ? Bracket() : Prefixed(first);
        depth--;
        return isText;
    }

    bool Bracket()
    {
        const bool isText = Operation(0);
        if (!Next())
            return Fail("A bracket is still open");
        if (Next() != ')')
            FailAtLeftOver();
        Take(1);
        return isText;
    }

    bool Prefixed(char prefix)
    {
        if (Operand())
            return Fail(Printed("'%c' can't be used on text", prefix));
        if (prefix != '+')
            expression.steps.push_back({ prefix == '-' ? Step::negate : Step::not_ });
        return false;
    }

    bool Quoted()
    {
        const size_t end = rest.find('"', 1);
        if (end == rest.npos)
            return Fail("A quotation mark is still open");
        const std::string text(Take(end + 1).substr(1, end - 1));
        expression.steps.push_back({ .kind = Step::constant, .value = { true, 0, text } });
        return true;
    }

    bool Number()
    {
        double number = 0;
        const auto [end, failure] = std::from_chars(rest.data(), rest.data() + rest.size(), number);
        if (failure != std::errc())
            return Fail("A number can't be read");
        Take(end - rest.data());
        expression.steps.push_back({ .kind = Step::constant, .value = { false, number } });
        return false;
    }

    bool Name()
    {
        const std::string name(Take(std::ranges::find_if_not(rest, IsInName) - rest.begin()));
        for (size_t index = 0; index < expression.components.size(); index++) {
            if (YLPE_TrigCompLabel(index) == name)
                return Component(index);
        }
        const int index = Parameter(name);
        if (index < 0)
            return false;
        expression.steps.push_back({ Step::parameter, size_t(index) });
        return IsTextParameter(index);
    }

    int Parameter(const std::string& name)
    {
        const int index = YLPE_ParamFind(*expression.lesson, name);
        if (index < 0)
            Fail(Printed("The name %s is unknown", name.c_str()));
        return index;
    }

    bool IsTextParameter(int index) const
    {
        return index >= 0 && expression.lesson->parameters[index].type == YLPE_LessonParam::text;
    }

    bool Component(size_t index)
    {
        const YLPE_TrigComp& component = expression.components[index];
        Step step
            = { Step::component, index, { false, DecimalNumber<double>(component.value), component.value } };
        if (component.variable >= 0) {
            const YLPE_TrigCompList& variable = triggerCatalogue[component.variable];
            if (!variable.address)
                return Fail(Printed("The variable %s is unknown", variable.symbol.c_str()));
            step.value.isText = variable.IsText();
        } else if (!component.IsTimeOut()) {
            step.comparedParameter = Parameter(component.parameter);
            step.value.isText = IsTextParameter(step.comparedParameter);
        }
        expression.steps.push_back(step);
        return false;
    }

    Expression& expression;
    std::string_view rest;
    std::string error;
    int depth = 0;
};

std::string Expression::Parse(
    std::string_view text, const YLPE_Lesson& parameters, std::span<const YLPE_TrigComp> labelled)
{
    lesson = &parameters;
    components = labelled;
    steps.clear();
    const std::string error = ExpressionParser(*this, text).Parse();
    if (!error.empty())
        steps.clear();
    stack.assign(steps.size() + 1, {});
    return error;
}

bool Expression::Holds(const Step& step, double secondsWaited) const
{
    const YLPE_TrigComp& component = components[step.index];
    if (component.IsTimeOut())
        return secondsWaited >= step.value.number;

    double excess;
    if (component.variable >= 0) {
        const YLPE_TrigCompList& variable = triggerCatalogue[component.variable];
        // A value text such as 110.10 means the nearest number that the variable can hold.
        const double wanted
            = variable.type == VariableType::Float ? float(step.value.number) : step.value.number;
        excess = step.value.isText ? variable.Text().compare(step.value.text) : variable.Number() - wanted;
    } else {
        const std::string& value = lesson->parameters[step.comparedParameter].value;
        excess = step.value.isText ? value.compare(step.value.text)
                                   : DecimalNumber<double>(value) - step.value.number;
    }
    if (component.relation == YLPE_TrigComp::equal)
        return std::abs(excess) <= (step.value.isText ? 0 : std::abs(component.tolerance));
    return component.relation == YLPE_TrigComp::greater ? excess > 0 : excess < 0;
}

static double Calculate(double left, char operation, double right)
{
    switch (operation) {
    case '+':
        return left + right;
    case '-':
        return left - right;
    case '*':
        return left * right;
    case '/':
        return left / right;
    case '=':
        return left == right;
    case '<':
        return left < right;
    case '>':
        return left > right;
    case '&':
        return left != 0 && right != 0;
    }
    return left != 0 || right != 0;
}

static void Apply(ExpressionValue& left, char operation, const ExpressionValue& right)
{
    if (!left.isText) {
        left.number = Calculate(left.number, operation, right.number);
    } else if (operation == '+') {
        left.text += right.text;
    } else {
        left.number = Calculate(left.text.compare(right.text), operation, 0);
        left.isText = false;
    }
}

std::string Expression::Evaluate(double secondsWaited)
{
    size_t count = 0;
    auto push = [&](bool isText, double number, std::string_view text) {
        ExpressionValue& value = stack[count++];
        value.isText = isText;
        value.number = isText ? 0 : number;
        value.text = isText ? text : "";
    };
    for (const Step& step : steps) {
        switch (step.kind) {
        case Step::constant:
            push(step.value.isText, step.value.number, step.value.text);
            break;
        case Step::parameter: {
            const YLPE_LessonParam& named = lesson->parameters[step.index];
            const bool isText = named.type == YLPE_LessonParam::text;
            push(isText, isText ? 0 : DecimalNumber<double>(named.value), named.value);
            break;
        }
        case Step::component:
            push(false, Holds(step, secondsWaited), "");
            break;
        case Step::negate:
            stack[count - 1].number = 0 - stack[count - 1].number;
            break;
        case Step::not_:
            stack[count - 1].number = stack[count - 1].number == 0;
            break;
        default:
            count--;
            if (step.kind == '/' && stack[count].number == 0)
                return "Division by zero";
            Apply(stack[count - 1], step.kind, stack[count]);
        }
    }
    return "";
}
