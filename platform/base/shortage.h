// Too little memory makes the oddest things fail, each with a message that leads astray.
#pragma once

namespace Layer {

bool IsMemoryShort(); // for another large library
void SayThatMemoryIsShort(); // on the terminal, once

}
