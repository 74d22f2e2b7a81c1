// The machine's own OpenGL, loaded on first use and bound to no window system.
#pragma once

#define EGL_NO_X11
#define GL_GLEXT_PROTOTYPES // for their types; nothing is linked
#include <EGL/egl.h>
#include <GL/glcorearb.h>

namespace Layer {

// clang-format off
#define MACHINE_GL_CALLS(CALL) \
    CALL(AttachShader) CALL(BindAttribLocation) CALL(BindTexture) CALL(BlendFunc) CALL(Clear) \
    CALL(CompileShader) CALL(CreateProgram) CALL(CreateShader) CALL(DeleteTextures) CALL(Disable) \
    CALL(DrawArrays) CALL(Enable) CALL(EnableVertexAttribArray) CALL(GenerateMipmap) CALL(GenTextures) \
    CALL(GetProgramiv) CALL(LinkProgram) CALL(ReadPixels) CALL(ShaderSource) CALL(TexImage2D) \
    CALL(TexParameteri) CALL(UseProgram) CALL(VertexAttribPointer) CALL(Viewport)
// clang-format on

class MachineGl {
public:
    static MachineGl* Load(); // null where the machine has none

    // Makes the context current on this thread, with a picture of that size to draw on.
    bool Enter(int width, int height);
    void Leave();

#define DECLARE(name) decltype(&::gl##name) name = nullptr;
    MACHINE_GL_CALLS(DECLARE)
#undef DECLARE

private:
    bool FindCalls(void* library);
    bool MakeContext();

    PFNEGLGETPLATFORMDISPLAYPROC getPlatformDisplay;
    PFNEGLINITIALIZEPROC initialize;
    PFNEGLBINDAPIPROC bindApi;
    PFNEGLCHOOSECONFIGPROC chooseConfig;
    PFNEGLCREATECONTEXTPROC createContext;
    PFNEGLCREATEPBUFFERSURFACEPROC createSurface;
    PFNEGLDESTROYSURFACEPROC destroySurface;
    PFNEGLMAKECURRENTPROC makeCurrent;
    PFNEGLRELEASETHREADPROC releaseThread;

    EGLDisplay display = EGL_NO_DISPLAY;
    EGLConfig config = nullptr;
    EGLContext context = EGL_NO_CONTEXT;
    EGLSurface surface = EGL_NO_SURFACE;
    int surfaceWidth = 0, surfaceHeight = 0;
};

}
