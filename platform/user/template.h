// A dialog as it is described, before any window of it exists.
#pragma once

#include <span>
#include <string>
#include <vector>
#include <winuser.h>

namespace Layer {

// A text or a number, as resources and classes are named.
struct NameOrNumber {
    std::string name;
    WORD number = 0;

    bool IsEmpty() const { return !number && name.empty(); }
    LPCSTR AsName() const { return number ? MAKEINTRESOURCEA(number) : name.c_str(); }
};

struct DialogItem {
    DWORD style, exStyle;
    RECT place; // in the client area
    int id;
    NameOrNumber windowClass, title;
    std::vector<BYTE> data; // for the control's creation
};

struct DialogTemplate {
    DWORD style = 0, exStyle = 0;
    RECT place = {}; // the client area
    NameOrNumber menu, windowClass;
    std::string title;
    int pointSize = 0; // 0: the system's font
    std::string face;
    bool isInPixels = false; // else in dialog units: a quarter of a character, an eighth of a line
    bool keepsOwnerEnabled = false;
    std::vector<DialogItem> items;
};

// False, with the last error set, when the bytes are no whole template in the standard form.
bool ReadTemplate(std::span<const BYTE> bytes, DialogTemplate* dialog);

}
