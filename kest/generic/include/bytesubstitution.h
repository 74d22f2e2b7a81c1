// Option files and panel texts may be stored with control bytes in place of their punctuation, so that they
// don't read as plain text. Plain text passes through unchanged.
#pragma once

#include <string>
#include <string_view>

struct ByteSubstitution {
    char code;
    const char* text;
};

constexpr ByteSubstitution byteSubstitutions[] = {
    { '\x01', "_" },
    { '\x02', "/" },
    { '\x03', "." },
    { '\x04', "=" },
    { '\x05', " " },
    { '\x06', "\t" },
    { '\x07', "\r\n" },
    { '\x08', "" },
};

inline std::string UndoByteSubstitution(std::string_view stored)
{
    std::string text;
    text.reserve(stored.size());
    for (char byte : stored) {
        const ByteSubstitution* found = nullptr;
        for (const ByteSubstitution& entry : byteSubstitutions) {
            if (entry.code == byte)
                found = &entry;
        }
        if (found)
            text += found->text;
        else
            text += byte;
    }
    return text;
}
