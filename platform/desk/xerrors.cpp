// A file of its own: the X library's names collide with the layer's.
#include "platform/desk/xerrors.h"

#include <X11/Xlib.h>

void Layer::CatchDisplayErrors(void (*lost)())
{
    static void (*onLoss)();
    onLoss = lost;
    XSetErrorHandler([](Display*, XErrorEvent*) { return 0; });
    XSetIOErrorHandler([](Display*) {
        onLoss();
        return 0;
    });
}
