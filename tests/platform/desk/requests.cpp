// Apart from the others, for the X library's names collide with theirs.
#include "tests/platform/desk/requests.h"

#include <SDL2/SDL_syswm.h>

unsigned long RequestsOf(SDL_Window* window)
{
    SDL_SysWMinfo native;
    SDL_VERSION(&native.version);
    return SDL_GetWindowWMInfo(window, &native) ? NextRequest(native.info.x11.display) : 0;
}
