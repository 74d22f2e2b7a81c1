// What binds OpenGL to windows.
#pragma once

#include <windef.h>

#pragma GCC visibility push(default)

using HGLRC = struct HGLRC__*;

struct PIXELFORMATDESCRIPTOR {
    WORD nSize, nVersion;
    DWORD dwFlags;
    BYTE iPixelType, cColorBits;
    BYTE cRedBits, cRedShift, cGreenBits, cGreenShift, cBlueBits, cBlueShift, cAlphaBits, cAlphaShift;
    BYTE cAccumBits, cAccumRedBits, cAccumGreenBits, cAccumBlueBits, cAccumAlphaBits;
    BYTE cDepthBits, cStencilBits, cAuxBuffers, iLayerType, bReserved;
    DWORD dwLayerMask, dwVisibleMask, dwDamageMask;
};

enum : DWORD { PFD_DOUBLEBUFFER = 0x01, PFD_DRAW_TO_WINDOW = 0x04, PFD_SUPPORT_OPENGL = 0x20 };
enum : BYTE { PFD_TYPE_RGBA = 0, PFD_MAIN_PLANE = 0 };

// There is one format, and every window has it.
int ChoosePixelFormat(HDC dc, const PIXELFORMATDESCRIPTOR* wanted);
BOOL SetPixelFormat(HDC dc, int format, const PIXELFORMATDESCRIPTOR* description);

HGLRC wglCreateContext(HDC dc);
BOOL wglDeleteContext(HGLRC context);
// A context is current on one thread at a time. After a failure the calling thread has none.
BOOL wglMakeCurrent(HDC dc, HGLRC context);

// Shows in the window what the current context has drawn since the last swap.
BOOL SwapBuffers(HDC dc);

#pragma GCC visibility pop
