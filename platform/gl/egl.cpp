#include "platform/gl/egl.h"

#include <EGL/eglext.h>
#include <cstdlib>
#include <dlfcn.h>
#include <malloc.h>

namespace Layer {

// The software renderer would start a thread for each core, which costs more than pictures this small gain:
// it draws in the caller's. Set while the program still has one thread.
[[maybe_unused]] static const int rendererThreads = setenv("LP_NUM_THREADS", "0", false);

// The renderer takes and frees megabytes with every picture: the heap must not shrink and grow along.
static void SteadyTheHeap()
{
    mallopt(M_TRIM_THRESHOLD, 8 << 20);
    mallopt(M_MMAP_THRESHOLD, 8 << 20); // from here on in place of what base/heap.cpp has set
}

bool MachineGl::FindCalls(void* library)
{
    const auto addressOf = reinterpret_cast<PFNEGLGETPROCADDRESSPROC>(dlsym(library, "eglGetProcAddress"));
    if (!addressOf)
        return false;
    bool isComplete = true;
    auto find = [&]<typename Call>(Call& call, const char* name) {
        call = reinterpret_cast<Call>(addressOf(name));
        isComplete = isComplete && call;
    };
    find(getPlatformDisplay, "eglGetPlatformDisplay");
    find(initialize, "eglInitialize");
    find(bindApi, "eglBindAPI");
    find(chooseConfig, "eglChooseConfig");
    find(createContext, "eglCreateContext");
    find(createSurface, "eglCreatePbufferSurface");
    find(destroySurface, "eglDestroySurface");
    find(makeCurrent, "eglMakeCurrent");
    find(releaseThread, "eglReleaseThread");
#define FIND(name) find(name, "gl" #name);
    MACHINE_GL_CALLS(FIND)
#undef FIND
    return isComplete;
}

bool MachineGl::MakeContext()
{
    constexpr EGLint wanted[] = { EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_BIT,
        EGL_RED_SIZE, 8, EGL_GREEN_SIZE, 8, EGL_BLUE_SIZE, 8, EGL_ALPHA_SIZE, 8, EGL_NONE };
    EGLint found = 0;
    display = getPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, nullptr, nullptr);
    if (!display || !initialize(display, nullptr, nullptr) || !bindApi(EGL_OPENGL_API)
        || !chooseConfig(display, wanted, &config, 1, &found) || found == 0)
        return false;
    context = createContext(display, config, EGL_NO_CONTEXT, nullptr);
    return context != EGL_NO_CONTEXT;
}

MachineGl* MachineGl::Load()
{
    static MachineGl gl;
    void* library = dlopen("libEGL.so.1", RTLD_NOW | RTLD_LOCAL);
    const bool isUsable = library && gl.FindCalls(library) && gl.MakeContext();
    if (gl.releaseThread)
        gl.Leave();
    if (!isUsable)
        return nullptr;
    SteadyTheHeap();
    return &gl;
}

bool MachineGl::Enter(int width, int height)
{
    if (!surface || width != surfaceWidth || height != surfaceHeight) {
        if (surface)
            destroySurface(display, surface);
        const EGLint size[] = { EGL_WIDTH, width, EGL_HEIGHT, height, EGL_NONE };
        surface = createSurface(display, config, size);
        surfaceWidth = width;
        surfaceHeight = height;
    }
    if (surface && bindApi(EGL_OPENGL_API) && makeCurrent(display, surface, surface, context))
        return true;
    Leave();
    return false;
}

// What EGL keeps for a thread would be freed twice where the thread and the program end at the same time.
void MachineGl::Leave() { releaseThread(); }

}
