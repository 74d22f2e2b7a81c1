// A file of its own: the X library's names collide with the layer's.
#include "platform/desk/xerrors.h"

#include <X11/Xlib.h>
#include <csignal>

void Layer::CatchDisplayErrors(void (*lost)())
{
    static void (*onLoss)();
    onLoss = lost;
    // Writing to a lost connection would else end the program before it hears of the loss.
    signal(SIGPIPE, SIG_IGN);
    XSetErrorHandler([](Display*, XErrorEvent*) { return 0; });
    XSetIOErrorHandler([](Display*) {
        onLoss();
        return 0;
    });
}
