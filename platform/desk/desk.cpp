#include "platform/desk/desk.h"

namespace Layer {

// Without a display there is nobody to tell: pictures are put together when somebody asks for one.
void DesktopChanged() { }

SIZE DesktopSize() { return { 1280, 1024 }; }

}
