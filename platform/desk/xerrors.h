// Errors at which the X library would end the process.
#pragma once

namespace Layer {

// Failed requests are ignored, and a lost connection calls `lost` on the thread that noticed it.
void CatchDisplayErrors(void (*lost)());

}
