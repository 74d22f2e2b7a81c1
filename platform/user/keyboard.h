// Keys and the characters that they type.
#pragma once

#include <winuser.h>

namespace Layer {

// What an American keyboard types, 0 for nothing. The other way round: the key, with 0x100 for Shift.
char CharacterFor(int key, bool shift, bool control, bool capitals);
int KeyFor(char character);

// What the key of a message types, in the state that the keys had when the message was taken.
char CharacterOf(const MSG& message);

}
