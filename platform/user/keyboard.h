// Keys and the characters that they type.
#pragma once

#include <winuser.h>

namespace Layer {

// What an American keyboard types, 0 for nothing.
char CharacterFor(int key, bool shift, bool control, bool capitals);
int KeyFor(char character); // with or without Shift; VK_PACKET where no key types it

// What the key of a message types, in the state that the keys had when the message was taken.
char CharacterOf(const MSG& message);

}
