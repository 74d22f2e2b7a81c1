#include "kest/components/elements/morse.h"

constexpr const char* letters[]
    = { ".-", "-...", "-.-.", "-..", ".", "..-.", "--.", "....", "..", ".---", "-.-", ".-..", "--", "-.",
          "---", ".--.", "--.-", ".-.", "...", "-", "..-", "...-", ".--", "-..-", "-.--", "--.." };
constexpr const char* digits[]
    = { "-----", ".----", "..---", "...--", "....-", ".....", "-....", "--...", "---..", "----." };

const char* MorseKeyer::CodeFor(char character)
{
    if (character >= 'A' && character <= 'Z')
        return letters[character - 'A'];
    if (character >= 'a' && character <= 'z')
        return letters[character - 'a'];
    if (character >= '0' && character <= '9')
        return digits[character - '0'];
    return character == ' ' ? " " : "";
}

bool MorseKeyer::Update(const char* wanted)
{
    if (identifier != (wanted ? wanted : ""))
        Begin(wanted ? wanted : "");
    keyDown = false;
    if (code.empty())
        return false;
    const char element = code[position];
    if (position != gapDone && element != ' ') {
        if (HasLasted(1))
            gapDone = position;
    } else if (element) {
        keyDown = element != ' ';
        const bool isOver = HasLasted(element == '-' ? 3 : 1);
        position += isOver;
        if (isOver && !keyDown)
            gapDone = position; // silence needs no gap behind it
    }
    done = !element;
    return keyDown;
}

void MorseKeyer::Begin(const char* wanted)
{
    Init(dt, dotLength);
    identifier = wanted;
    for (char character : identifier)
        code.append(CodeFor(character)).append("   ");
}

bool MorseKeyer::HasLasted(int dots)
{
    timer += dt;
    if (timer < dots * dotLength)
        return false;
    timer = 0;
    return true;
}
