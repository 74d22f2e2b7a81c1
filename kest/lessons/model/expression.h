// Expressions over numbers, quoted texts, lesson parameters and the labels of trigger components.
// From tight to loose: ! and sign; * /; + -; = < >; &; |. What isn't zero is true.
#pragma once

#include "kest/lessons/model/trigger.h"

bool IsInName(char c);

struct ExpressionValue {
    bool IsTrue() const { return isText ? !text.empty() : number != 0; }
    std::string AsText() const; // a number as "%f"; cut to what a parameter holds

    bool isText = false;
    double number = 0;
    std::string text;
};

// Parsed once and evaluated often, without taking memory. Lesson and components must outlive it.
class Expression {
public:
    // Both give an error text, or an empty one.
    std::string Parse(
        std::string_view text, const YLPE_Lesson& lesson, std::span<const YLPE_TrigComp> components = {});
    std::string Evaluate(double secondsWaited = 0); // for "Time Out"

    const ExpressionValue& Value() const { return stack[0]; } // of the last evaluation

private:
    friend class ExpressionParser;

    struct Step {
        enum Kind : char {
            constant = 'c',
            parameter = 'p',
            component = 'k',
            negate = 'n',
            not_ = '!',
            // All others are operators with two operands, under their own characters.
        };

        char kind;
        size_t index = 0; // of the parameter or the component
        ExpressionValue value {}; // a constant, or what a component compares with
        int comparedParameter = -1;
    };

    bool Holds(const Step& step, double secondsWaited) const;

    const YLPE_Lesson* lesson = nullptr;
    std::span<const YLPE_TrigComp> components;
    std::vector<Step> steps; // operands before their operator
    std::vector<ExpressionValue> stack { 1 };
};
