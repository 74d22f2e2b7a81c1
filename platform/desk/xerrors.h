// What the X library would answer by ending the process.
#pragma once

namespace Layer {

// Requests that fail are let pass, and a lost connection calls `lost` on the thread that noticed it.
void CatchDisplayErrors(void (*lost)());

}
