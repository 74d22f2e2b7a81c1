#include "platform/desk/keys.h"

#include <SDL2/SDL_keycode.h>
#include <algorithm>
#include <iterator>
#include <winuser.h>

#include "platform/base/codepage.h"

namespace Layer {

struct KeyEntry {
    const char* name;
    int key, sdl;
};

// Letters and digits aren't listed: KeyNamed and KeyOfCode work them out.
constexpr KeyEntry keys[] = {
    { "Return", VK_RETURN, SDLK_RETURN },
    { "Enter", VK_RETURN, SDLK_KP_ENTER },
    { "Escape", VK_ESCAPE, SDLK_ESCAPE },
    { "Backspace", VK_BACK, SDLK_BACKSPACE },
    { "Tab", VK_TAB, SDLK_TAB },
    { "Space", VK_SPACE, SDLK_SPACE },
    { "Left", VK_LEFT, SDLK_LEFT },
    { "Right", VK_RIGHT, SDLK_RIGHT },
    { "Up", VK_UP, SDLK_UP },
    { "Down", VK_DOWN, SDLK_DOWN },
    { "Home", VK_HOME, SDLK_HOME },
    { "End", VK_END, SDLK_END },
    { "PageUp", VK_PRIOR, SDLK_PAGEUP },
    { "PageDown", VK_NEXT, SDLK_PAGEDOWN },
    { "Insert", VK_INSERT, SDLK_INSERT },
    { "Delete", VK_DELETE, SDLK_DELETE },
    { "Pause", VK_PAUSE, SDLK_PAUSE },
    { "Print", VK_SNAPSHOT, SDLK_PRINTSCREEN },
    { "CapsLock", VK_CAPITAL, SDLK_CAPSLOCK },
    { "NumLock", VK_NUMLOCK, SDLK_NUMLOCKCLEAR },
    { "ScrollLock", VK_SCROLL, SDLK_SCROLLLOCK },
    { "Shift", VK_LSHIFT, SDLK_LSHIFT },
    { "RightShift", VK_RSHIFT, SDLK_RSHIFT },
    { "Ctrl", VK_LCONTROL, SDLK_LCTRL },
    { "RightCtrl", VK_RCONTROL, SDLK_RCTRL },
    { "Alt", VK_LMENU, SDLK_LALT },
    { "RightAlt", VK_RMENU, SDLK_RALT },
    { "LeftWindows", VK_LWIN, SDLK_LGUI },
    { "RightWindows", VK_RWIN, SDLK_RGUI },
    { "F1", VK_F1, SDLK_F1 },
    { "F2", VK_F2, SDLK_F2 },
    { "F3", VK_F3, SDLK_F3 },
    { "F4", VK_F4, SDLK_F4 },
    { "F5", VK_F5, SDLK_F5 },
    { "F6", VK_F6, SDLK_F6 },
    { "F7", VK_F7, SDLK_F7 },
    { "F8", VK_F8, SDLK_F8 },
    { "F9", VK_F9, SDLK_F9 },
    { "F10", VK_F10, SDLK_F10 },
    { "F11", VK_F11, SDLK_F11 },
    { "F12", VK_F12, SDLK_F12 },
    { "Num0", VK_NUMPAD0, SDLK_KP_0 },
    { "Num1", VK_NUMPAD0 + 1, SDLK_KP_1 },
    { "Num2", VK_NUMPAD0 + 2, SDLK_KP_2 },
    { "Num3", VK_NUMPAD0 + 3, SDLK_KP_3 },
    { "Num4", VK_NUMPAD0 + 4, SDLK_KP_4 },
    { "Num5", VK_NUMPAD0 + 5, SDLK_KP_5 },
    { "Num6", VK_NUMPAD0 + 6, SDLK_KP_6 },
    { "Num7", VK_NUMPAD0 + 7, SDLK_KP_7 },
    { "Num8", VK_NUMPAD0 + 8, SDLK_KP_8 },
    { "Num9", VK_NUMPAD9, SDLK_KP_9 },
    { "Num*", VK_MULTIPLY, SDLK_KP_MULTIPLY },
    { "Num+", VK_ADD, SDLK_KP_PLUS },
    { "Num-", VK_SUBTRACT, SDLK_KP_MINUS },
    { "Num.", VK_DECIMAL, SDLK_KP_PERIOD },
    { "Num/", VK_DIVIDE, SDLK_KP_DIVIDE },
    { ";", VK_OEM_1, SDLK_SEMICOLON },
    { "=", VK_OEM_PLUS, SDLK_EQUALS },
    { ",", VK_OEM_COMMA, SDLK_COMMA },
    { "-", VK_OEM_MINUS, SDLK_MINUS },
    { ".", VK_OEM_PERIOD, SDLK_PERIOD },
    { "/", VK_OEM_2, SDLK_SLASH },
    { "`", VK_OEM_3, SDLK_BACKQUOTE },
    { "[", VK_OEM_4, SDLK_LEFTBRACKET },
    { "\\", VK_OEM_5, SDLK_BACKSLASH },
    { "]", VK_OEM_6, SDLK_RIGHTBRACKET },
    { "'", VK_OEM_7, SDLK_QUOTE },
};

static int LetterOrDigit(int character)
{
    if (character >= 'a' && character <= 'z')
        return character - 'a' + 'A';
    return character >= '0' && character <= '9' ? character : 0;
}

int KeyNamed(std::string_view name)
{
    if (int key = name.size() == 1 ? LetterOrDigit(LowerCase(name[0])) : 0)
        return key;
    auto found
        = std::ranges::find_if(keys, [&](const KeyEntry& entry) { return SameText(entry.name, name); });
    return found == std::end(keys) ? 0 : found->key;
}

struct PadKey {
    int sdl, key;
};

// What the number pad's keys are while they type no numbers.
constexpr PadKey padKeys[] = {
    { SDLK_KP_0, VK_INSERT },
    { SDLK_KP_1, VK_END },
    { SDLK_KP_2, VK_DOWN },
    { SDLK_KP_3, VK_NEXT },
    { SDLK_KP_4, VK_LEFT },
    { SDLK_KP_5, VK_CLEAR },
    { SDLK_KP_6, VK_RIGHT },
    { SDLK_KP_7, VK_HOME },
    { SDLK_KP_8, VK_UP },
    { SDLK_KP_9, VK_PRIOR },
    { SDLK_KP_PERIOD, VK_DELETE },
};

// Shift turns Num Lock round.
static bool TypesNumbers(unsigned modifiers) { return !(modifiers & KMOD_NUM) != !(modifiers & KMOD_SHIFT); }

static int KeyOfCode(int keycode, unsigned modifiers)
{
    if (int key = LetterOrDigit(keycode))
        return key;
    const auto pad = std::ranges::find(padKeys, keycode, &PadKey::sdl);
    if (pad != std::end(padKeys) && !TypesNumbers(modifiers))
        return pad->key;
    const auto found = std::ranges::find(keys, keycode, &KeyEntry::sdl);
    return found == std::end(keys) ? 0 : found->key;
}

static bool HasLatinLetters()
{
    for (int place = SDL_SCANCODE_A; place <= SDL_SCANCODE_Z; place++) {
        if (LetterOrDigit(SDL_GetKeyFromScancode(SDL_Scancode(place))))
            return true;
    }
    return false;
}

// Commands are called by Latin letters. On a keyboard without any, such as a Greek one, a key counts as the
// letter at its place on an American one; on others, so does a key that programs don't know.
int KeyOfSdl(const SDL_Keysym& pressed)
{
    const bool isLetter = pressed.scancode >= SDL_SCANCODE_A && pressed.scancode <= SDL_SCANCODE_Z;
    const int letter = isLetter ? 'A' + pressed.scancode - SDL_SCANCODE_A : 0;
    if (letter && !LetterOrDigit(pressed.sym) && !HasLatinLetters())
        return letter;
    const int key = KeyOfCode(pressed.sym, pressed.mod);
    return key ? key : letter;
}

}
