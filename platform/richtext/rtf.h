// Formatted text as RTF: fonts, sizes, colours, effects, alignment, indents and tabs. No tables or pictures.
#pragma once

#include "platform/richtext/text.h"

namespace Layer::Rich {

inline bool IsRtf(std::string_view source) { return source.starts_with("{\\rtf"); }

struct ReadText {
    Text letters;
    Letter lastMark; // for a last paragraph that has none of its own
};

// Reads as much as makes sense of any bytes. The face is for text that names no font.
ReadText ReadRtf(std::string_view source, const std::string& face);

// Text of one format stands in one piece, so that callers can look for words in it.
std::string WriteRtf(const Text& text);

// The words for a font's family, by the upper half of its pitch and family.
constexpr std::string_view familyWords[] = { "fnil", "froman", "fswiss", "fmodern", "fscript", "fdecor" };

constexpr struct {
    std::string_view word;
    DWORD effect;
} effectWords[]
    = { { "b", CFE_BOLD }, { "i", CFE_ITALIC }, { "ul", CFE_UNDERLINE }, { "strike", CFE_STRIKEOUT } };

constexpr int twipsInHalfPoint = 10;

}
